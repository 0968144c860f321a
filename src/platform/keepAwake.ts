import { useKeepAwake as useScreenLight } from 'expo-keep-awake';

/** Keeps the screen on while a component is there. Where a browser refuses that, there is nothing to switch off again. */
export const useKeepAwake = () => useScreenLight(undefined, { suppressDeactivateWarnings: true });

import { Linking } from 'react-native';

/** Leads to where the person can allow what was refused. Browsers have no address for that. */
export const openSettings: (() => void) | null = () => void Linking.openSettings();

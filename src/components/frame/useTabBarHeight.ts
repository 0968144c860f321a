import { useWindowDimensions } from 'react-native';

/** Without the system's bar below it. Large texts need the room that they grow by. */
export function useTabBarHeight(): number {
  const { fontScale } = useWindowDimensions();
  return 60 + Math.max(0, fontScale - 1) * 18;
}

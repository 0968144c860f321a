import { LinearGradient } from 'expo-linear-gradient';
import type { ViewProps } from 'react-native';

import { useTheme } from './theme';

/** The app's own colours, one running into the other, for a card with white letters. */
export function ColorGround(props: ViewProps) {
  const { colors } = useTheme();
  return (
    <LinearGradient
      {...props}
      colors={[colors.primary, colors.secondary]}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
    />
  );
}

/*
 * Shows a spinner and a text in the middle of a dimmed window.
 */
import { ActivityIndicator, StyleSheet } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';

import { Overlay } from './Overlay';

/** Lies over the app while something runs that can't be interrupted. */
export function BusyOverlay({ text }: { text: string | null }) {
  const { colors } = useTheme();
  // Only null hides it; an empty text still covers the app. `onClose` does nothing, so the back
  // button and Escape leave it open until the caller passes null.
  return (
    <Overlay visible={text !== null} onClose={() => undefined} label={text ?? undefined} place="center">
      <Card style={styles.card}>
        <ActivityIndicator size="large" color={colors.primary} />
        <Text centered>{text}</Text>
      </Card>
    </Overlay>
  );
}

const styles = StyleSheet.create({ card: { minWidth: 200, padding: spacing.xl } });

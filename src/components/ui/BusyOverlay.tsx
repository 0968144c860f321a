import { ActivityIndicator, StyleSheet } from 'react-native';

import { Card } from './Card';
import { Overlay } from './Overlay';
import { Text } from './Text';
import { spacing, useTheme } from './theme';

/** Lies over the app while something runs that can't be interrupted. */
export function BusyOverlay({ text }: { text: string | null }) {
  const { colors } = useTheme();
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

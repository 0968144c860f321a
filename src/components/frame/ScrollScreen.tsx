import type { ComponentProps } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AboveKeyboard } from '@/components/ui/AboveKeyboard';
import { spacing } from '@/components/ui/theme';

import { Screen } from './Screen';

/** A screen of cards, which scrolls. The keyboard covers no field. */
export function ScrollScreen({ children, ...screen }: ComponentProps<typeof Screen>) {
  const insets = useSafeAreaInsets();
  return (
    <Screen {...screen}>
      <AboveKeyboard style={styles.fill}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + spacing.xl }]}
        >
          {children}
        </ScrollView>
      </AboveKeyboard>
    </Screen>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: {
    flexGrow: 1,
    width: '100%',
    maxWidth: 640,
    alignSelf: 'center',
    gap: spacing.base,
    padding: spacing.base,
  },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { readableWidth, spacing, useTheme } from '@/components/ui/theme';

/** What stays at the lower end of a screen, below what scrolls. */
export function Footer({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  return (
    <View
      style={[
        styles.bar,
        { backgroundColor: colors.surface, borderColor: colors.borderStrong },
        { paddingBottom: insets.bottom + spacing.md },
      ]}
    >
      <View style={styles.content}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { paddingTop: spacing.sm, borderTopWidth: 1 },
  content: { ...readableWidth, gap: spacing.sm, paddingHorizontal: spacing.base },
});

import type { ComponentProps, ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { readableWidth, spacing } from '@/components/ui/theme';

import { Footer } from './Footer';
import { Screen } from './Screen';
import { useRefreshControl, type Refresh } from './useRefreshControl';

interface ScrollScreenProps extends ComponentProps<typeof Screen> {
  /** For content that can be pulled to load anew. */
  onRefresh?: Refresh;
  /** Stays below the cards while they scroll. */
  footer?: ReactNode;
}

/** A screen of cards, which scrolls. */
export function ScrollScreen({ children, onRefresh, footer, ...screen }: ScrollScreenProps) {
  return (
    <Screen {...screen}>
      <Cards onRefresh={onRefresh}>{children}</Cards>
      {footer && <Footer>{footer}</Footer>}
    </Screen>
  );
}

function Cards({ children, onRefresh }: { children: ReactNode; onRefresh?: Refresh }) {
  const insets = useSafeAreaInsets();
  return (
    <ScrollView
      refreshControl={useRefreshControl(onRefresh)}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + spacing.xl }]}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  content: {
    flexGrow: 1,
    ...readableWidth,
    gap: spacing.base,
    padding: spacing.base,
  },
});

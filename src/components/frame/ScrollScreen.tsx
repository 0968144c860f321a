import { useEffect, useRef, type ComponentProps, type ReactNode } from 'react';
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
  /** Why something went wrong, where the first card says it: each new one leads there. */
  failure?: Error | null;
}

/** A screen of cards, which scrolls. */
export function ScrollScreen({ children, onRefresh, footer, failure, ...screen }: ScrollScreenProps) {
  return (
    <Screen {...screen}>
      <Cards onRefresh={onRefresh} failure={failure}>
        {children}
      </Cards>
      {footer && <Footer>{footer}</Footer>}
    </Screen>
  );
}

function Cards({
  children,
  onRefresh,
  failure,
}: Pick<ScrollScreenProps, 'children' | 'onRefresh' | 'failure'>) {
  const insets = useSafeAreaInsets();
  const view = useRef<ScrollView>(null);
  useEffect(() => {
    if (failure) view.current?.scrollTo({ y: 0 });
  }, [failure]);
  return (
    <ScrollView
      ref={view}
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

import type { ReactElement } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { readableWidth, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { FailureLine, NotLoaded, ReloadFailure, type Loading } from './Loaded';
import { useRefreshControl } from './useRefreshControl';

interface NextPage {
  loadMore: () => void;
  isLoadingMore: boolean;
  moreError: Error | null;
}

interface ListProps<Item> {
  /** Where the rows come from. One that loads page by page goes on when their end comes near. */
  query: Loading & Partial<NextPage> & { isPlaceholderData?: boolean };
  /** What is shown of it. */
  items: readonly Item[] | undefined;
  keyOf: (item: Item) => string | number;
  renderItem: (item: Item, index: number) => ReactElement;
  /** Stands in place of the rows when the server has none. */
  empty: ReactElement | null;
  /** Scrolls with the rows, above them. */
  header?: ReactElement | null;
  /** The same below them, once they are known. */
  footer?: ReactElement | null;
  loadingText?: string;
  /** Says what failed, in place of the reason. */
  failure?: string;
  /** Tells the reason, where a feature has words of its own for it. */
  explain?: (error: Error) => string;
  /** Off for lists that are not pulled to load anew. */
  pulls?: boolean;
  onEndReached?: () => void;
  /** How many are drawn in one go: few where a row is a large card, so that the list scrolls on meanwhile. */
  rowsAtOnce?: number;
}

/** The rows of a screen, in a width that reads well, which can be pulled to load anew. */
export function List<Item>({
  query,
  items,
  keyOf,
  renderItem,
  empty,
  header,
  footer,
  loadingText,
  failure,
  explain,
  pulls = true,
  onEndReached,
  rowsAtOnce,
}: ListProps<Item>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const refreshControl = useRefreshControl(pulls ? query.refetch : undefined);
  const isMissing = query.data === undefined;
  const failed = query.error && !isMissing ? <ReloadFailure query={query} explain={explain} /> : null;
  const { loadMore, isLoadingMore, moreError } = query;
  const foot = footOf();

  function footOf() {
    if (isLoadingMore) return <ActivityIndicator color={colors.primary} aria-label={t('common.loading')} />;
    if (moreError && loadMore) return <FailureLine error={moreError} explain={explain} onRetry={loadMore} />;
    return isMissing ? null : footer;
  }

  return (
    <FlatList
      data={items ?? []}
      keyExtractor={(item) => String(keyOf(item))}
      renderItem={({ item, index }) => renderItem(item, index)}
      ListHeaderComponent={
        header || failed ? (
          <View style={styles.header}>
            {header}
            {failed}
          </View>
        ) : null
      }
      ListEmptyComponent={
        isMissing ? (
          <NotLoaded query={query} message={loadingText} failure={failure} explain={explain} />
        ) : (
          empty
        )
      }
      ListFooterComponent={foot && <View style={styles.footer}>{foot}</View>}
      // Part of each row's height, from which the list works out what to draw. A gap would mislead it.
      ItemSeparatorComponent={Space}
      refreshControl={refreshControl}
      keyboardShouldPersistTaps="handled"
      initialNumToRender={rowsAtOnce}
      maxToRenderPerBatch={rowsAtOnce}
      // How many screens of rows are kept.
      windowSize={rowsAtOnce && 11}
      // What has failed waits for the person, or it would be tried again and again while its end is in sight.
      onEndReached={onEndReached ?? (moreError ? undefined : loadMore)}
      onEndReachedThreshold={0.4}
      contentContainerStyle={[
        styles.content,
        { paddingBottom: insets.bottom + spacing.xl },
        query.isPlaceholderData && styles.old,
      ]}
    />
  );
}

const Space = () => <View style={styles.space} />;

const styles = StyleSheet.create({
  content: {
    flexGrow: 1,
    ...readableWidth,
    padding: spacing.base,
  },
  header: { gap: spacing.md, paddingBottom: spacing.md },
  space: { height: spacing.sm },
  footer: { paddingTop: spacing.sm },
  // Rows of another filter, until those of the new one are there.
  old: { opacity: 0.6 },
});

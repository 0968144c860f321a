/*
 * Shows a titled list in whichever state its query is in: the rows, a text for an empty list, a
 * notice with retry, or a loading notice. Data is tested first, so rows already there stay on
 * screen when a later fetch fails. Item is generic, so lists of different things can use it, with
 * the caller drawing each row.
 */
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';

import type { Loading } from '@/components/frame/Loaded';
import { Card } from '@/components/ui/Card';
import { ListNotice } from '@/components/ui/ListNotice';
import { MenuSection } from '@/components/ui/Menu';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface BoardSectionProps<Item> {
  title: string;
  query: Loading<Item[]>;
  /** Stands in place of the rows when there are none. */
  empty: string;
  /**
   * The elements go into an array as they are, so each must carry its own React key.
   */
  renderItem: (item: Item) => ReactElement;
}

/** One of the lists on the board, with how many there are. Each loads and fails by itself. */
export function BoardSection<Item>({ title, query, empty, renderItem }: BoardSectionProps<Item>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { data, error, isFetching, refetch } = query;
  // A failure counts only without data and with no fetch running. After a press on retry the
  // loading notice therefore comes back, even if the old error is still set.
  const hasFailed = data === undefined && error !== null && !isFetching;

  // An empty array is truthy but its length is not: it shows a count of 0 and the empty text,
  // while undefined shows no count and one of the two notices.
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <Text role="heading" aria-level={2} size={16} strong style={styles.title}>
          {title}
        </Text>
        {data && (
          <View style={[styles.count, { backgroundColor: colors.infoSoft }]}>
            <Text kind="caption" strong color="infoText">
              {data.length}
            </Text>
          </View>
        )}
      </View>
      {data?.length ? (
        <MenuSection>{data.map(renderItem)}</MenuSection>
      ) : (
        <Card>
          {data ? (
            <Text kind="note" color="textSecondary" centered style={styles.empty}>
              {empty}
            </Text>
          ) : hasFailed ? (
            <ListNotice text={t('common.load_failed')} onRetry={() => void refetch()} />
          ) : (
            <ListNotice />
          )}
        </Card>
      )}
    </View>
  );
}

/**
 * The minimum width keeps the count from getting too narrow with one digit; the title shrinks
 * first when space is short.
 */
const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { flexShrink: 1 },
  count: {
    minWidth: 24,
    alignItems: 'center',
    paddingHorizontal: spacing.sm,
    paddingVertical: 2,
    borderRadius: borderRadius.full,
  },
  empty: { paddingVertical: spacing.md },
});

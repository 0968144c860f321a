/*
 * Shows the reviews of a path that are marked due, as rows to press. The list is filtered first
 * and cut afterwards, so the rest that is counted below the rows holds due reviews alone. A press
 * hands the choice to the caller and changes nothing here.
 */
import { StyleSheet } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Badge } from '@/components/ui/figures/Badge';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { MasteryTopic } from '@/lib/learning/client';

/**
 * With seven due reviews, five rows are drawn and the line below reads "+2 …"; with exactly five
 * there is no such line.
 */
const mostShown = 5;

interface DueReviewsProps extends Pick<MasteryTopic, 'reviews'> {
  /**
   * Gets the name of the knowledge point, not the id of the review.
   */
  onReview: (pointName: string) => void;
}

/** What is to be reviewed now; nothing where there is none. */
export function DueReviews({ reviews, onReview }: DueReviewsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Keeps the order in which the reviews came, so that order decides which ones fall behind the
  // limit.
  const due = reviews.filter((review) => review.due);
  if (due.length === 0) return null;
  return (
    <Card title={t('dom_ws.due_reviews')} style={styles.card}>
      {due.slice(0, mostShown).map(({ id, knowledge_point_name: name }) => (
        <Pressable key={id} role="button" onPress={() => onReview(name)} style={styles.row}>
          <Icon name="refresh" size={18} color={colors.warningText} />
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <Badge label={t('dom_ws.due_short')} tone="warning" />
          <Icon name="chevronRight" size={18} color={colors.textMuted} />
        </Pressable>
      ))}
      {due.length > mostShown && (
        <Text kind="note" color="textSecondary" centered>{`+${due.length - mostShown} …`}</Text>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.xs },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  name: { flex: 1 },
});

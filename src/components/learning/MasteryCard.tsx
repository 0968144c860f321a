/*
 * Sums up a learning path in one card: a ring with the average mastery, and beside it how many
 * points are mastered, being learned or new. The average is worked out here from the points of the
 * modules, while the three numbers are taken as they come in `counts`. The ring and its percentage
 * form one image with a spoken label.
 */
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Ring } from '@/components/ui/figures/Ring';
import { Span, Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { MasteryTopic } from '@/lib/learning/client';

/** How far a learning path has come, as a whole and by its knowledge points. */
export function MasteryCard({ map: { modules, counts } }: Pick<MasteryTopic, 'map'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Flattening the modules first makes each point weigh the same, so a module with many points
  // moves the average more than a small one.
  const points = modules.flatMap(({ knowledge_points }) => knowledge_points);
  const sum = points.reduce((total, { mastery }) => total + mastery, 0);
  // Mastery is a share from 0 to 1. Points at 1, 0.5 and 0 add up to 1.5, and 1.5 / 3 gives 50%.
  // Without any points the division would give NaN, so the result is set to 0.
  const percent = points.length ? Math.round((sum / points.length) * 100) : 0;

  return (
    <Card style={styles.row}>
      <View
        accessible
        role="img"
        aria-label={`${t('learning.total_mastery')}: ${percent}%`}
        style={styles.row}
      >
        <Ring percent={percent} color={colors.primary} size={30} thickness={4} />
        <Text kind="heading" color="primary">{`${percent}%`}</Text>
      </View>
      <View style={styles.counts}>
        <Text kind="note" color="textSecondary">
          <Span color="successText">{`${counts.mastered} ${t('learning.mastered')}`}</Span>
          {' ·'}
        </Text>
        <Text kind="note" color="textSecondary">
          <Span color="primary">{`${counts.learning} ${t('learning.learning')}`}</Span>
          {' ·'}
        </Text>
        <Text kind="note" color="textSecondary">
          {`${counts.new} ${t('learning.not_started')}`}
        </Text>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  // Lines end between these, never inside one.
  counts: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    columnGap: spacing.xs,
  },
});

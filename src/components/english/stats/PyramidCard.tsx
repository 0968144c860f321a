import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Meter } from '@/components/ui/figures/Meter';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

const bars = [
  { stage: 'learning', color: '#FF9F0A' },
  { stage: 'short_term', color: '#4A7DE0' },
  { stage: 'stable', color: '#10B981' },
] as const;

interface PyramidCardProps {
  /** How much is at which stage. */
  stages: Record<string, number>;
  /** When something counts as solid. */
  rule: string;
}

/** How firmly someone knows what they have learned. */
export function PyramidCard({ stages, rule }: PyramidCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const total = Object.values(stages).reduce((sum, count) => sum + count, 0);
  const shareOf = (count: number) => (total > 0 ? (count / total) * 100 : 0);
  return (
    <Card title={t('english.stats.pyramid')}>
      {bars.map(({ stage, color }) => {
        const count = stages[stage] ?? 0;
        return (
          <View key={stage} accessible style={styles.row}>
            <Text kind="note" style={styles.label}>
              {t(`english.stats.${stage}`)}
            </Text>
            {/* A sliver stays to be seen of what is rare. */}
            <Meter
              percent={total > 0 ? Math.max(4, shareOf(count)) : 0}
              color={color}
              height={12}
              style={styles.grow}
            />
            <Text kind="note" strong style={styles.count}>
              {count}
            </Text>
          </View>
        );
      })}
      <View style={[styles.rate, { backgroundColor: colors.inputBg }]}>
        <View accessible style={styles.row}>
          <Text strong style={styles.grow}>
            {t('english.stats.mastery_rate')}
          </Text>
          <Text kind="heading" color="successText">
            {`${Math.round(shareOf(stages.stable ?? 0))}%`}
          </Text>
        </View>
        <Text kind="caption" color="textSecondary">
          {rule}
        </Text>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  label: { width: 76 },
  grow: { flex: 1 },
  count: { minWidth: 28, textAlign: 'right' },
  rate: { gap: spacing.xs, padding: spacing.md, borderRadius: borderRadius.md },
});

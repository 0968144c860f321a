import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { computeRailFlags, lastActiveText, type OverviewRow } from '@/lib/teacher/reports/overview';

import { FlagBadge } from './FlagBadge';

interface OverviewCardProps {
  student: OverviewRow;
  /** How far the overview looks back. */
  days: number;
  now: number;
  onPress: () => void;
}

/** How a student learned in the last days, and what their teacher should look at first. */
export function OverviewCard({ student, days, now, onPress }: OverviewCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { display_name, active_days, turns, plans } = student;
  const flags = computeRailFlags(student, now).slice(0, 2);
  return (
    <View style={!active_days && styles.quiet}>
      <ListCard
        title={display_name}
        right={<Icon name="chevronRight" size={18} color={colors.textMuted} />}
        onPress={onPress}
      >
        {flags.length > 0 && (
          <View style={styles.flags}>
            {flags.map((flag) => (
              <FlagBadge key={flag.key} flag={flag} />
            ))}
          </View>
        )}
        {active_days > 0 ? (
          <View style={styles.activity}>
            <Dots filled={active_days} />
            <Text kind="note" color="successText" style={styles.shrinks}>
              {t('teacher.active_ndays', { n: active_days, days }) +
                t('teacher.rail_turns', { turns, count: turns })}
            </Text>
          </View>
        ) : (
          <Text kind="note" color="textSecondary">
            {lastActiveText(t, student, now)}
          </Text>
        )}
        <Text numberOfLines={1} kind="note" color="textSecondary">
          {plansLine(plans) || t('teacher.rail_no_plan')}
        </Text>
      </ListCard>
    </View>
  );
}

function Dots({ filled }: { filled: number }) {
  const { colors } = useTheme();
  return (
    <View aria-hidden style={styles.dots}>
      {Array.from({ length: 7 }, (_, index) => (
        <View
          key={index}
          style={[styles.dot, { backgroundColor: index < filled ? colors.success : colors.borderStrong }]}
        />
      ))}
    </View>
  );
}

/** The first two, and how many more there are. */
function plansLine(plans: OverviewRow['plans']): string {
  const shown = plans.slice(0, 2).map(({ title, pct }) => `${title} · ${pct}%`);
  return shown.join(' ｜ ') + (plans.length > 2 ? ` +${plans.length - 2}` : '');
}

const styles = StyleSheet.create({
  quiet: { opacity: 0.72 },
  flags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs, marginVertical: 2 },
  activity: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  shrinks: { flexShrink: 1 },
  dots: { flexDirection: 'row', gap: 3 },
  dot: { width: 7, height: 7, borderRadius: borderRadius.full },
});

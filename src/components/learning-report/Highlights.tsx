/*
 * Lists a report's insights as rows of icon and sentence. Each insight passes through `lookOf`,
 * which turns its kind into an entry of the `looks` table; the sentence is then translated with
 * the insight's own params. Kinds that the table lacks still get a row, with a neutral icon and
 * the label from their params. To give a new kind its own look, add an entry under its name.
 */
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme, type ColorName } from '@/components/ui/theme';
import { useTranslation, type TextKey } from '@/i18n';
import type { ReportInsight } from '@/lib/learning-report/client';

interface Look {
  icon: IconName;
  color: ColorName;
  /**
   * Left out in the fallback look, which makes the row show `params.label` untranslated.
   */
  text?: TextKey;
}

/**
 * `Partial` makes a lookup possibly undefined, so the compiler insists on the fallback in
 * `lookOf`.
 */
const looks: Partial<Record<string, Look>> = {
  streak: { icon: 'zap', color: 'success', text: 'learning_report.insights.streak' },
  peak_day: { icon: 'calendar', color: 'primary', text: 'learning_report.insights.peak_day' },
  minutes_up: { icon: 'arrowUp', color: 'success', text: 'learning_report.insights.minutes_up' },
  minutes_down: { icon: 'arrowDown', color: 'error', text: 'learning_report.insights.minutes_down' },
  first_active_month: { icon: 'sparkles', color: 'primary', text: 'learning_report.insights.first_active' },
  accuracy_up: { icon: 'arrowUp', color: 'success', text: 'learning_report.insights.accuracy_up' },
  accuracy_down: { icon: 'arrowDown', color: 'error', text: 'learning_report.insights.accuracy_down' },
  weak_top: { icon: 'fileText', color: 'textMuted', text: 'learning_report.insights.weak_top' },
  unresolved: { icon: 'clipboard', color: 'textMuted', text: 'learning_report.insights.unresolved' },
  plans: { icon: 'presentation', color: 'primary', text: 'learning_report.insights.plans' },
};

function lookOf({ kind, params }: ReportInsight): Look {
  // One kind covers both directions and is split here into two table names. Any direction other
  // than "up" counts as down, so a missing one does too.
  const name =
    kind === 'minutes_vs_prev' ? (params.direction === 'up' ? 'minutes_up' : 'minutes_down') : kind;
  return looks[name] ?? { icon: 'sparkles', color: 'textMuted' };
}

/** What stands out in a month. */
export function Highlights({ insights }: { insights: ReportInsight[] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  if (!insights.length) return null;
  return (
    <Card title={t('learning_report.insights_title')}>
      {insights.map((insight, index) => {
        // The row's key is its index, as two insights may be of the same kind; the rows keep no
        // state that a change of order could mix up.
        const { icon, color, text } = lookOf(insight);
        return (
          <View key={index} style={styles.row}>
            <Icon name={icon} size={15} color={colors[color]} style={styles.icon} />
            <Text numberOfLines={2} style={styles.text}>
              {text ? t(text, insight.params) : insight.params.label}
            </Text>
          </View>
        );
      })}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm },
  // In the middle of the first line.
  icon: { marginTop: 3 },
  text: { flex: 1 },
});

/*
 * Draws the number cards of a monthly learning report: totals, minutes by day, practice, plans and
 * weak points. Each component takes just the field of the report it shows, under the field's own
 * name, and holds no state. The values arrive reckoned; here they are rounded, shortened or given
 * a sign in words. Plans and weak points vanish when their lists are empty, while the other cards
 * are drawn regardless.
 */
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Meter } from '@/components/ui/figures/Meter';
import { MiniBars } from '@/components/ui/figures/MiniBars';
import { Stat } from '@/components/ui/figures/Stat';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { MonthlyLearningReport } from '@/lib/learning-report/client';

/**
 * Picks fields by name from the report type, so a field renamed there fails to compile here
 * instead of showing nothing.
 */
type Part<Name extends keyof MonthlyLearningReport> = Pick<MonthlyLearningReport, Name>;

export function Overview({ summary }: Part<'summary'>) {
  const { t } = useTranslation();
  const { study_days, total_minutes, total_turns, accuracy_pct } = summary;
  // Null means there is no accuracy to show and becomes two dashes. An accuracy of 0 is a real
  // result and still reads "0%", which a plain truthiness test would lose.
  const accuracy = accuracy_pct === null ? '--' : `${accuracy_pct}%`;
  return (
    <View style={styles.tiles}>
      <View style={styles.row}>
        <Stat raised color="primary" value={study_days} label={t('learning_report.stat_days')} />
        <Stat
          raised
          color="primary"
          value={Math.round(total_minutes)}
          label={t('learning_report.stat_minutes')}
        />
      </View>
      <View style={styles.row}>
        <Stat raised color="primary" value={total_turns} label={t('learning_report.stat_turns')} />
        <Stat raised color="primary" value={accuracy} label={t('learning_report.stat_accuracy')} />
      </View>
    </View>
  );
}

/**
 * The labels drop the first five characters of the date. With a four-digit year and a dash in
 * front, that leaves month and day, which keeps the labels short.
 */
export function DailyMinutes({ days }: Part<'days'>) {
  const { t } = useTranslation();
  return (
    <Card title={t('learning_report.daily_minutes')}>
      <MiniBars data={days.map(({ date, minutes }) => ({ label: date.slice(5), value: minutes }))} />
    </Card>
  );
}

export function Practice({ summary }: Part<'summary'>) {
  const { t } = useTranslation();
  // A null difference leaves the comparison out. Otherwise the sign picks the sentence and the
  // number goes in without it: -4 gives the "down" text with 4, and 0 counts as "up" with 0.
  const { questions, new_mistakes, reviews, accuracy_delta_pp: delta } = summary;
  return (
    <Card title={t('learning_report.practice_title')}>
      <View style={styles.row}>
        <Stat value={questions} label={t('learning_report.practice_questions')} />
        <Stat value={new_mistakes} label={t('learning_report.practice_mistakes')} />
        <Stat value={reviews} label={t('learning_report.practice_reviews')} />
      </View>
      {delta !== null && (
        <Text kind="note" color="textSecondary">
          {t(delta < 0 ? 'learning_report.accuracy_vs_prev_down' : 'learning_report.accuracy_vs_prev_up', {
            pct: Math.abs(delta),
          })}
        </Text>
      )}
    </Card>
  );
}

export function Plans({ plans }: Part<'plans'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Returning before the card keeps a title from standing over nothing. The hooks come first,
  // since React needs them to run in the same order on each render.
  if (!plans.length) return null;
  return (
    <Card title={t('learning_report.plans_title')}>
      {plans.map(({ path_id, title, pct, done, total }) => (
        <View key={path_id} style={styles.plan}>
          <View style={styles.row}>
            <Text numberOfLines={1} style={styles.grow}>
              {title}
            </Text>
            <Text color="textSecondary">{`${done}/${total}`}</Text>
          </View>
          <Meter percent={pct} color={colors.primary} />
        </View>
      ))}
    </Card>
  );
}

/**
 * The label doubles as the row's key, so two weak points in one report must not share a label.
 */
export function WeakPoints({ weak }: Part<'weak'>) {
  const { t } = useTranslation();
  if (!weak.length) return null;
  return (
    <Card title={t('learning_report.weak_title')}>
      {weak.map(({ label, err, total }) => (
        <View key={label} style={styles.row}>
          <Text numberOfLines={1} style={styles.grow}>
            {label}
          </Text>
          <Text color="error">{t('learning_report.weak_err', { err, total })}</Text>
        </View>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  tiles: { gap: spacing.md },
  row: { flexDirection: 'row', gap: spacing.md },
  grow: { flex: 1 },
  plan: { gap: spacing.xs },
});

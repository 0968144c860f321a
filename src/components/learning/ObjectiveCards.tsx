/*
 * Draws the cards that report on a single knowledge point: its mastery, the answers given, the
 * review plan and the recorded errors. They are separate so that a caller can place or leave out
 * each one, and each takes the report or the part it needs. Attempts and error records name an
 * error type through the same helper, so one type reads alike in both. Nothing is loaded or stored
 * here.
 */
import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Card } from '@/components/ui/Card';
import { Badge } from '@/components/ui/figures/Badge';
import { Meter } from '@/components/ui/figures/Meter';
import { Icon } from '@/components/ui/Icon';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { fontSize, spacing, toneColors, useTheme } from '@/components/ui/theme';
import { useTranslation, type Translate } from '@/i18n';
import type { ObjectiveReport } from '@/lib/learning/client';
import { dayText, readTime } from '@/lib/time';

/**
 * The key is built from the type, and the raw type goes along as a plain string, where other calls
 * pass values for placeholders.
 */
const errorName = (t: Translate, type: string) => t(`learning.error_type_${type}`, type);

/**
 * Pairs a text key with a tone for each status. `as const` keeps every entry a fixed pair, so
 * taking it apart yields a known key and a known tone and not just two strings.
 */
const statusLooks = {
  mastered: ['learning.mastered', 'good'],
  learning: ['learning.learning', 'busy'],
  new: ['learning.not_started', 'quiet'],
} as const;

/** How well a knowledge point is mastered, and who says so. */
export function ObjectiveSummary({ report }: { report: ObjectiveReport }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Mastery is a share from 0 to 1: 0.756 becomes 76%. The badge goes by the status instead, so
  // the two are independent.
  const percent = Math.round(report.mastery * 100);
  const [label, tone] = statusLooks[report.status];
  return (
    <Card>
      <View style={styles.row}>
        <Text kind="note" color="textSecondary" style={styles.grow}>
          {report.module_name}
        </Text>
        <Badge label={t(label)} tone={tone} />
      </View>
      <View style={styles.row}>
        <Meter percent={percent} color={colors[toneColors[tone].fill]} height={8} style={styles.grow} />
        <Text strong>{`${percent}%`}</Text>
      </View>
      {report.isOwnJudgement && <IconNote icon="user" color="primary" text={t('dom_ws.learner_override')} />}
    </Card>
  );
}

/** Each answer given, and what was wrong with it. */
export function Attempts({ attempts, correct_count }: Pick<ObjectiveReport, 'attempts' | 'correct_count'>) {
  // The title sets the given number of right answers against the length of the list, such as
  // "(3/5)"; the right ones are not counted again here. A question can occur more than once, so
  // the row's key joins its id with the index. The dividing line is drawn from the second row on,
  // which leaves none under the title.
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Card title={`${t('dom_ws.attempts')} (${correct_count}/${attempts.length})`}>
      {attempts.length === 0 && (
        <Text kind="note" color="textSecondary">
          {t('dom_ws.no_attempts')}
        </Text>
      )}
      {attempts.map(({ question_id, is_correct, prompt, answer, error_type }, index) => (
        <View
          key={`${question_id}-${index}`}
          style={[styles.attempt, index > 0 && [styles.line, { borderColor: colors.borderStrong }]]}
        >
          <Icon
            name={is_correct ? 'checkCircle' : 'xCircle'}
            size={18}
            color={is_correct ? colors.success : colors.error}
            style={styles.sign}
          />
          <View style={styles.grow}>
            <MathContent content={prompt} fontSize={14} />
            <MathContent content={answer} fontSize={fontSize.sm} color={colors.textSecondary} />
            {error_type ? (
              <Text kind="note" color="dangerText">
                {errorName(t, error_type)}
              </Text>
            ) : null}
          </View>
        </View>
      ))}
    </Card>
  );
}

/** When a knowledge point comes again, and how often it went well or wrong since. */
export function ReviewPlan({ review }: { review: NonNullable<ObjectiveReport['review']> }) {
  const { t } = useTranslation();
  // The caller has to rule out a missing review before using this card. A review whose due time
  // cannot be read still gets the card, with the text for no scheduled review in place of a day
  // and both streaks below it.
  const due = readTime(review.due_at);
  return (
    <Card title={t('dom_ws.review_schedule')}>
      <IconNote icon="calendar" text={due ? dayText(due) : t('dom_ws.no_review_scheduled')} />
      <IconNote
        icon="checkCircle"
        color="successText"
        text={`${review.consecutive_correct} ${t('dom_ws.streak_correct')}`}
      />
      <IconNote
        icon="xCircle"
        color="dangerText"
        text={`${review.consecutive_wrong} ${t('dom_ws.streak_wrong')}`}
      />
    </Card>
  );
}

/** What went wrong, in the learner's own words. */
export function ErrorRecords({ errors }: Pick<ObjectiveReport, 'errors'>) {
  // An empty list leaves the title alone in the card, with no note as in `Attempts`, so whether to
  // draw the card then is up to the caller. The learner's words are left out where there are none,
  // while the error type is shown for each record.
  const { t } = useTranslation();
  return (
    <Card title={t('dom_ws.error_records')}>
      {errors.map(({ id, error_type, self_attribution }) => (
        <View key={id}>
          <Text kind="note" strong color="dangerText">
            {errorName(t, error_type)}
          </Text>
          {self_attribution ? <Text>{self_attribution}</Text> : null}
        </View>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
  attempt: { flexDirection: 'row', gap: spacing.sm },
  line: { paddingTop: spacing.md, borderTopWidth: 1 },
  sign: { marginTop: 2 },
});

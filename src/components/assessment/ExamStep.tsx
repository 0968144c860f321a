/*
 * Shows an exam question by question, with numbered places to jump to, a meter and the buttons
 * that lead on. The component holds no state: answers and place come from the check-up, and each
 * press goes back to the caller through a callback. Submitting is offered on the last question and
 * asks first when answers are missing. Once there is a result, the same view serves for reading,
 * with the answers locked.
 */
import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { AnswerOption } from '@/components/ui/fields/AnswerOption';
import { Badge } from '@/components/ui/figures/Badge';
import { Meter } from '@/components/ui/figures/Meter';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { examProgress, optionLetter, type CheckUp } from '@/lib/assessment/checkUp';
import type { AssessmentQuestion, Exam } from '@/lib/assessment/client';
import { dialog } from '@/lib/dialog';

interface ExamStepProps {
  exam: Exam;
  checkUp: CheckUp;
  isBusy: boolean;
  onAnswer: (id: string, answer: string) => void;
  /**
   * Takes a place counted from 0, while the labels on screen count from 1.
   */
  onGoTo: (place: number) => void;
  onSubmit: () => void;
  onShowReport: () => void;
}

/** One question of the exam at a time. Once it is graded, it can still be read. */
export function ExamStep(props: ExamStepProps) {
  const { exam, checkUp, isBusy, onAnswer, onGoTo, onSubmit, onShowReport } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { questions } = exam;
  const { answers, place, dropped } = checkUp;
  // The result alone decides this: it locks the options and puts the way back to the report in
  // place of the step buttons.
  const isGraded = checkUp.result !== null;
  const { answered, total } = examProgress(checkUp);
  // A new version of the exam may have fewer questions.
  const index = Math.min(place, total - 1);
  // With a total of 0 the index is -1, which finds no question, so nothing is drawn.
  const question = questions[index];
  if (!question) return null;

  async function submit() {
    // The dialog opens only if something is unanswered; with all answered, the left side is true
    // and the exam goes out at once.
    const agrees =
      answered === total ||
      (await dialog.confirm({
        title: t('assessment.submit_unanswered_title'),
        message: t('assessment.submit_unanswered_body'),
        cancelText: t('assessment.continue_answering'),
        confirmText: t('assessment.submit'),
        destructive: true,
      }));
    if (agrees) onSubmit();
  }

  // The meter divides by at least 1, so an empty total cannot give NaN; 3 of 12 answered give 25.
  // In the last line, false parts are filtered out before joining, so no separator is left over.
  return (
    <>
      <Card>
        <View style={styles.row}>
          <TierBadge tier={question.tier} />
          <Text kind="note" color="textSecondary" style={styles.grow}>
            {t(question.kind === 'choice' ? 'assessment.exam_kind_choice' : 'assessment.exam_kind_concept')}
          </Text>
          <Text kind="note" strong>
            {t('assessment.exam_progress', { n: index + 1, total })}
          </Text>
        </View>
        <View style={styles.places}>
          {questions.map(({ id }, number) => {
            // The current place comes last in the styles, so its colour wins over the one for
            // answered. An answer 'false' still counts as answered, because it is a text and not a
            // boolean.
            const isHere = number === index;
            return (
              <Pressable
                key={id}
                role="button"
                aria-label={t('assessment.exam_progress', { n: number + 1, total })}
                aria-current={isHere}
                onPress={() => onGoTo(number)}
                style={styles.target}
              >
                <View
                  style={[
                    styles.place,
                    { backgroundColor: answers[id] ? colors.infoSoft : colors.inputBg },
                    isHere && { backgroundColor: colors.primary },
                  ]}
                >
                  <Text
                    kind="note"
                    maxFontSizeMultiplier={1.2}
                    color={isHere ? 'white' : answers[id] ? 'primary' : 'textSecondary'}
                  >
                    {number + 1}
                  </Text>
                </View>
              </Pressable>
            );
          })}
        </View>
        <Meter percent={(answered / Math.max(total, 1)) * 100} color={colors.primary} />
      </Card>
      <Card>
        <MathContent content={question.stem} fontSize={16} />
        <Options
          question={question}
          chosen={answers[question.id]}
          disabled={isGraded || isBusy}
          onChoose={(answer) => onAnswer(question.id, answer)}
        />
      </Card>
      {isGraded ? (
        <Button kind="outlined" label={t('assessment.back_report')} onPress={onShowReport} />
      ) : (
        <View style={styles.row}>
          {index > 0 && (
            <Button
              kind="quiet"
              label={t('assessment.prev_question')}
              onPress={() => onGoTo(index - 1)}
              style={styles.grow}
            />
          )}
          {index < total - 1 ? (
            <Button label={t('assessment.next_q')} onPress={() => onGoTo(index + 1)} style={styles.main} />
          ) : (
            <Button
              label={t(isBusy ? 'assessment.submitting' : 'assessment.submit')}
              disabled={isBusy}
              onPress={() => void submit()}
              style={styles.main}
            />
          )}
        </View>
      )}
      <Text kind="note" color="textSecondary" centered>
        {[
          !isGraded && t('assessment.exam_hint'),
          `${answered}/${total}`,
          dropped > 0 && t('assessment.dropped_note', { count: dropped }),
        ]
          .filter(Boolean)
          .join(' · ')}
      </Text>
    </>
  );
}

function TierBadge({ tier }: { tier: string }) {
  const { t } = useTranslation();
  // Any tier besides basic and advanced gets the tone 'busy'.
  const tone = tier === 'basic' ? 'good' : tier === 'advanced' ? 'warning' : 'busy';
  // The second argument is the default text, used where a tier has no translation of its own.
  return <Badge label={t(`assessment.tier_${tier}`, t('assessment.tier_basic'))} tone={tone} />;
}

interface OptionsProps {
  question: AssessmentQuestion;
  /**
   * Undefined as long as the question has no answer, and then no option is marked.
   */
  chosen: string | undefined;
  disabled: boolean;
  onChoose: (answer: string) => void;
}

function Options({ question: { kind, options }, chosen, disabled, onChoose }: OptionsProps) {
  const { t } = useTranslation();
  // A choice question brings its own pairs of key and label, and an option with an empty key shows
  // a letter by its position instead. Every other kind gets the two fixed options, whose keys
  // 'true' and 'false' are what onChoose passes on as the answer.
  const choices =
    kind === 'choice'
      ? options.map(([key, label], index) => ({ key, label, badge: key || optionLetter(index) }))
      : [
          { key: 'true', label: t('assessment.exam_true'), badge: '✓' },
          { key: 'false', label: t('assessment.exam_false'), badge: '✗' },
        ];
  return (
    <View role="radiogroup" style={styles.options}>
      {choices.map(({ key, label, badge }) => (
        <AnswerOption
          key={key}
          kind="radio"
          badge={badge}
          label={label}
          chosen={chosen === key}
          disabled={disabled}
          onPress={() => onChoose(key)}
        />
      ))}
    </View>
  );
}

/**
 * Each numbered place is 32 wide inside a target of 44, which leaves 6 on every side for the
 * finger. The row's margin of -6 takes that back at the edges, so the first number lines up with
 * the rest of the card. With flex 2 against 1, the main button gets about twice the width of the
 * one for going back.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
  main: { flex: 2 },
  places: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -6 },
  target: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  place: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.sm,
  },
  options: { gap: spacing.sm },
});

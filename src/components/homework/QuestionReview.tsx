import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { fontSize, spacing, toneColors, useTheme, type ColorName } from '@/components/ui/theme';
import { useTranslation, type Translate } from '@/i18n';
import { answerLabel, questionLine, verdictLabel } from '@/lib/homework/labels';
import { useSaveQuestion } from '@/lib/homework/queries';
import { questionOf, type StudentQuestionResult } from '@/lib/homework/result';
import type { StudentExamQuestion, StudentExamTask } from '@/lib/homework/tasks';

import { NumberCells } from './NumberCells';
import { VerdictBadge, verdictTone } from './VerdictBadge';

interface QuestionReviewProps {
  id: number;
  /** The paper, once it is there. */
  task: StudentExamTask | undefined;
  rows: readonly StudentQuestionResult[];
}

/** Goes through the questions of a marked paper, beginning with the first that wasn't right. */
export function QuestionReview({ id, task, rows }: QuestionReviewProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [index, setIndex] = useState(() =>
    Math.max(
      0,
      rows.findIndex(({ verdict }) => verdict !== 'correct'),
    ),
  );
  const [saves, setSaves] = useState<Partial<Record<number, 'busy' | 'done'>>>({});
  const [note, setNote] = useState('');
  const { mutateAsync: save } = useSaveQuestion(id);
  const row = rows[index];
  if (!row) return null;

  async function saveShown(shown: StudentQuestionResult) {
    const setState = (state?: 'busy' | 'done') => setSaves((latest) => ({ ...latest, [index]: state }));
    setNote('');
    setState('busy');
    try {
      await save({ row: shown, index });
      setState('done');
    } catch {
      setState();
      setNote(t('dom_hw.result_add_wrong_failed'));
    }
  }

  return (
    <>
      <NumberCells
        cells={rows.map(({ no, verdict }, position) => {
          const shown = no > 0 ? no : position + 1;
          return {
            no: shown,
            label: `${shown}, ${verdictLabel(t, verdict)}`,
            color: colors[toneColors[verdictTone(verdict)].fill],
          };
        })}
        current={index}
        onChoose={(position) => {
          setIndex(position);
          setNote('');
        }}
      />
      <Reviewed row={row} no={row.no > 0 ? row.no : index + 1} question={questionOf(task, row)} />
      <View style={styles.buttons}>
        <Button
          kind={saves[index] === 'done' ? 'quiet' : 'filled'}
          icon={saves[index] === 'done' ? 'check' : undefined}
          label={t(saves[index] === 'done' ? 'dom_hw.result_add_wrong_done' : 'dom_hw.result_add_wrong')}
          busy={saves[index] === 'busy'}
          disabled={saves[index] === 'done'}
          onPress={() => void saveShown(row)}
          style={styles.grow}
        />
        <Button
          kind="quiet"
          label={t('dom_hw.result_practice_more', { n: 3 })}
          onPress={() => setNote(t('dom_hw.result_practice_soon'))}
          style={styles.grow}
        />
      </View>
      {note ? (
        <Text role="alert" kind="note" color="textSecondary" centered>
          {note}
        </Text>
      ) : null}
    </>
  );
}

interface ReviewedProps {
  row: StudentQuestionResult;
  /** The number to show. */
  no: number;
  /** The same in the paper, once that is there. */
  question: StudentExamQuestion | undefined;
}

/** What was asked, answered and right, and why. */
function Reviewed({ row, no, question }: ReviewedProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { type, stem, verdict, scoreMax, userAnswer, correctAnswer, explanation, comment, earned } = row;
  const answerOf = (given: string) => answerLine(t, given, type, question);

  return (
    <View style={[styles.reviewed, { borderColor: colors[toneColors[verdictTone(verdict)].fill] }]}>
      <View style={styles.head}>
        <Text kind="note" color="textSecondary" style={styles.grow}>
          {questionLine(t, { no, type, score: scoreMax })}
        </Text>
        <VerdictBadge verdict={verdict} />
      </View>
      <MathContent content={stem} fontSize={fontSize.base} />
      <Part
        isTyped={!question?.options.length}
        label={`${t('dom_hw.result_your_answer')}：`}
        text={userAnswer.trim() ? answerOf(userAnswer) : t('dom_hw.result_not_answered')}
        color={verdict === 'correct' ? 'successText' : 'dangerText'}
      />
      <Part
        label={t('dom_hw.result_correct_answer', { answer: '' })}
        text={correctAnswer ? answerOf(correctAnswer) : t('dom_hw.result_no_key')}
        color="successText"
      />
      {explanation.trim() ? (
        <Part label={`${t('dom_hw.result_explanation_label')}：`} text={explanation} />
      ) : null}
      {comment.trim() ? <Part label={`${t('dom_hw.result_ai_comment')}：`} text={comment} /> : null}
      <Text kind="note" color="textSecondary">
        {t('dom_hw.result_earned', { earned, max: scoreMax })}
      </Text>
    </View>
  );
}

interface PartProps {
  label: string;
  text: string;
  isTyped?: boolean;
  color?: ColorName;
}

function Part({ label, text, isTyped, color = 'text' }: PartProps) {
  const { colors } = useTheme();
  return (
    <View>
      <Text kind="note" color="textSecondary">
        {label}
      </Text>
      <MathContent isTyped={isTyped} content={text} fontSize={14} color={colors[color]} />
    </View>
  );
}

/** An answer to read: an option comes with its text. */
function answerLine(t: Translate, answer: string, type: string, question?: StudentExamQuestion): string {
  const option = question?.options.find(({ label }) => label === answer.trim());
  if (option) return `${option.label}. ${option.text}`;
  return answerLabel(t, answer, type);
}

const styles = StyleSheet.create({
  // The colour lies on the card's edge, and the text below the title.
  reviewed: { gap: spacing.md, marginLeft: -spacing.base, paddingLeft: 13, borderLeftWidth: 3 },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
  buttons: { flexDirection: 'row', gap: spacing.md },
});

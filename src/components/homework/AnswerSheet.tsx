/*
 * Draws a card with a numbered cell for each question, colored where it is answered, and a note
 * below. The caller owns the answers and the current position; a chosen cell is reported through
 * onChoose.
 */
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { StudentExamQuestion } from '@/lib/homework/tasks';

import { NumberCells } from './NumberCells';

interface AnswerSheetProps {
  questions: readonly StudentExamQuestion[];
  /** One sign for each question: "1" where it is answered. */
  states: string;
  current: number;
  onChoose: (position: number) => void;
}

/** Which questions are answered, and the way to each. */
export function AnswerSheet({ questions, states, current, onChoose }: AnswerSheetProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // A single question that is not objective is enough to switch the note from the progress to the
  // number of such questions.
  const written = questions.filter(({ objective }) => !objective).length;
  // states is read by position, not by the question's no. "1101" colors the first, second and
  // fourth cell; without its zeros it is "111", so the note says 3 of 4. That count needs a string
  // of only 0 and 1.
  return (
    <Card title={t('dom_hw.take_answer_sheet')}>
      <NumberCells
        cells={questions.map(({ no }, position) =>
          states[position] === '1'
            ? { no, label: t('dom_hw.take_answered_cell', { no }), color: colors.primary }
            : { no, label: String(no) },
        )}
        current={current}
        onChoose={onChoose}
      />
      <Text kind="note" color="textSecondary">
        {written
          ? t('dom_hw.take_subjective_chip', { n: written })
          : t('dom_hw.take_answer_count', {
              answered: states.replaceAll('0', '').length,
              n: questions.length,
            })}
      </Text>
    </Card>
  );
}

import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Card } from '@/components/ui/Card';
import { AnswerOption } from '@/components/ui/fields/AnswerOption';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { fontSize, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { questionLine } from '@/lib/homework/labels';
import type { StudentExamQuestion } from '@/lib/homework/tasks';

interface QuestionCardProps {
  question: StudentExamQuestion;
  /** Empty where there is none. */
  answer: string;
  /** Takes an empty one, too, where an answer is taken back. */
  onAnswer: (answer: string) => void;
  disabled: boolean;
}

/** A question with what it takes to answer it. */
export function QuestionCard({ question, ...answering }: QuestionCardProps) {
  const { t } = useTranslation();
  return (
    <Card>
      <Text kind="note" color="textSecondary">
        {questionLine(t, question)}
      </Text>
      {question.stem ? (
        <MathContent content={question.stem} fontSize={fontSize.base} />
      ) : (
        <Text color="textSecondary">{t('dom_hw.take_no_stem')}</Text>
      )}
      <Answering question={question} {...answering} />
    </Card>
  );
}

function Answering({ question, answer, onAnswer, disabled }: QuestionCardProps) {
  const { t } = useTranslation();
  const { type, options, objective } = question;
  const choices =
    type === 'concept' && options.length === 0
      ? [
          { value: 'true', label: t('dom_hw.answer_true') },
          { value: 'false', label: t('dom_hw.answer_false') },
        ]
      : options.map(({ label, text }) => ({ value: label, badge: label, label: text }));

  if (choices.length === 0) {
    return (
      <Input
        multiline={!objective}
        placeholder={t(objective ? 'dom_hw.take_fill_hint' : 'dom_hw.take_written_hint')}
        value={answer}
        onChangeText={onAnswer}
        editable={!disabled}
        autoComplete="off"
        style={objective ? styles.line : styles.text}
      />
    );
  }
  return (
    <View role="radiogroup" aria-label={questionLine(t, question)} style={styles.choices}>
      {choices.map(({ value, ...choice }) => (
        <AnswerOption
          key={value}
          kind="radio"
          {...choice}
          size={14}
          chosen={answer === value}
          disabled={disabled}
          onPress={() => onAnswer(answer === value ? '' : value)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  choices: { gap: spacing.sm },
  line: { minHeight: 48 },
  text: { minHeight: 120 },
});

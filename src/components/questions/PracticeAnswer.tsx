import { StyleSheet, View } from 'react-native';

import { AnswerOption } from '@/components/ui/fields/AnswerOption';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { chosenOptions, toggleOption } from '@/lib/questions/answers';
import type { QuestionEntry } from '@/lib/questions/client';
import { answerLabel, isMultipleChoice, isStatement } from '@/lib/questions/labels';

interface PracticeAnswerProps {
  entry: QuestionEntry;
  /** A text, the letter of an option, several letters as "A,C", or "true" and "false" for a statement. */
  answer: string;
  disabled: boolean;
  onChange: (answer: string) => void;
}

/** The options to choose from, or a field to write in. */
export function PracticeAnswer({ entry, answer, disabled, onChange }: PracticeAnswerProps) {
  const { t } = useTranslation();
  const choices = isStatement(entry)
    ? ['true', 'false'].map((key) => ({ key, label: answerLabel(t, entry, key), badge: undefined }))
    : Object.entries(entry.options).map(([key, label]) => ({ key, label, badge: key }));
  if (choices.length === 0) {
    return (
      <Input
        multiline
        maxLength={20_000}
        editable={!disabled}
        value={answer}
        onChangeText={onChange}
        placeholder={t('practice.recall_hint')}
        style={styles.field}
      />
    );
  }
  const takesSeveral = isMultipleChoice(entry.question_type);
  const chosen = chosenOptions(answer);
  return (
    <>
      {takesSeveral && (
        <Text kind="note" color="textSecondary">
          {t('practice.select_all_hint')}
        </Text>
      )}
      <View role={takesSeveral ? 'group' : 'radiogroup'} style={styles.options}>
        {choices.map(({ key, label, badge }) => (
          <AnswerOption
            key={key}
            kind={takesSeveral ? 'checkbox' : 'radio'}
            badge={badge}
            label={label}
            chosen={chosen.includes(key)}
            disabled={disabled}
            onPress={() => onChange(takesSeveral ? toggleOption(answer, key) : key)}
          />
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  field: { minHeight: 112, maxHeight: 244 },
  options: { gap: spacing.sm },
});

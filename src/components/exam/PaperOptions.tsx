import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Chip } from '@/components/ui/fields/Chip';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { Input } from '@/components/ui/fields/Input';
import { Stepper } from '@/components/ui/fields/Stepper';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import {
  changeExamForm,
  changeTypeCount,
  EXAM_MAX_QUESTIONS,
  EXAM_QUESTION_TYPES,
  type ExamForm,
  type ExamQuestionType,
} from '@/lib/exams/form';

import { difficulties } from './difficulties';

interface PaperOptionsProps {
  form: ExamForm;
  onChange: (form: ExamForm) => void;
}

/** For whom a paper is, how hard and how long. */
export function PaperOptions({ form, onChange }: PaperOptionsProps) {
  const { t } = useTranslation();
  const change = (changes: Partial<ExamForm>) => onChange(changeExamForm(form, changes));
  const { question_types: types, num_questions, difficulty, duration_min } = form;

  const toggleType = (type: ExamQuestionType) =>
    change({
      question_types: types.includes(type) ? types.filter((other) => other !== type) : [...types, type],
    });

  return (
    <Card>
      <View style={styles.row}>
        <Input
          label={t('exam.wizard.grade')}
          value={form.grade}
          onChangeText={(grade) => change({ grade })}
          containerStyle={styles.grow}
        />
        <Input
          label={t('exam.wizard.subject')}
          value={form.subject}
          onChangeText={(subject) => change({ subject })}
          containerStyle={styles.grow}
        />
      </View>
      <Text kind="note">{t('exam.wizard.difficulty')}</Text>
      <ChoiceChips
        label={t('exam.wizard.difficulty')}
        choices={difficulties.map(({ value, label }) => ({ value, label: t(label) }))}
        chosen={difficulty}
        onChoose={(value) => change({ difficulty: value })}
      />
      <Text kind="note">{t('exam.wizard.type')}</Text>
      <View role="group" aria-label={t('exam.wizard.type')} style={styles.chips}>
        {EXAM_QUESTION_TYPES.map((type) => (
          <Chip
            key={type}
            multiple
            label={t(`exam.type.${type}`)}
            selected={types.includes(type)}
            onPress={() => toggleType(type)}
          />
        ))}
      </View>
      {types.length > 1 ? (
        types.map((type) => (
          <Stepper
            key={type}
            label={t(`exam.type.${type}`)}
            value={form.per_type_counts[type] ?? 1}
            max={(form.per_type_counts[type] ?? 1) + EXAM_MAX_QUESTIONS - num_questions}
            onChange={(count) => onChange(changeTypeCount(form, type, count))}
          />
        ))
      ) : (
        <Stepper
          label={t('exam.wizard.count')}
          value={num_questions}
          max={EXAM_MAX_QUESTIONS}
          onChange={(num_questions) => change({ num_questions })}
        />
      )}
      <Text kind="note">{t('exam.wizard.duration')}</Text>
      <ChoiceChips
        label={t('exam.wizard.duration')}
        choices={[45, 60, 90, 120].map((value) => ({ value, label: String(value) }))}
        chosen={duration_min}
        onChoose={(value) => change({ duration_min: value })}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  grow: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
});

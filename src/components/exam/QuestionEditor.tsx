import { Card } from '@/components/ui/Card';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { Input } from '@/components/ui/fields/Input';
import { useTranslation } from '@/i18n';
import type { EditorSlot } from '@/lib/exams/editor';

interface QuestionEditorProps {
  number: string;
  type: string;
  slot: EditorSlot;
  onChange: (number: string, changes: Partial<EditorSlot>) => void;
}

const difficulties = [
  { value: '', label: 'exam.difficulty.Auto' },
  { value: 'easy', label: 'exam.difficulty.Easy' },
  { value: 'medium', label: 'exam.difficulty.Medium' },
  { value: 'hard', label: 'exam.difficulty.Hard' },
] as const;

export function QuestionEditor({ number, type, slot, onChange }: QuestionEditorProps) {
  const { t } = useTranslation();
  const { question, options, difficulty } = slot;

  return (
    <Card title={t('exam.editor.question_n', { n: number })} aside={t(`exam.type.${type}`, type)}>
      <Input
        multiline
        placeholder={t('exam.editor.stem_placeholder')}
        value={question}
        onChangeText={(text) => onChange(number, { question: text })}
      />
      {Object.entries(options ?? {}).map(([letter, option]) => (
        <Input
          key={letter}
          label={letter}
          placeholder={t('exam.editor.option_placeholder')}
          value={option}
          onChangeText={(text) => onChange(number, { options: { ...options, [letter]: text } })}
        />
      ))}
      <ChoiceChips
        label={t('exam.wizard.difficulty')}
        choices={difficulties.map(({ value, label }) => ({ value, label: t(label) }))}
        chosen={difficulty}
        onChoose={(value) => onChange(number, { difficulty: value })}
      />
    </Card>
  );
}

import { memo } from 'react';

import { Card } from '@/components/ui/Card';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { Input } from '@/components/ui/fields/Input';
import { useTranslation } from '@/i18n';
import type { EditorSlot } from '@/lib/exams/editor';

import { difficulties } from './difficulties';

interface QuestionEditorProps {
  number: string;
  type: string;
  slot: EditorSlot;
  isChanged: boolean;
  /** Rests while the paper is composed. */
  disabled: boolean;
  onChange: (number: string, changes: Partial<EditorSlot>) => void;
}

/** Drawn anew only when its own question changes: a paper has many of them. */
export const QuestionEditor = memo(function QuestionEditor({
  number,
  type,
  slot,
  isChanged,
  disabled,
  onChange,
}: QuestionEditorProps) {
  const { t } = useTranslation();
  const { question, options, difficulty } = slot;
  const facts = [t(`exam.type.${type}`, type), isChanged && t('exam.editor.changed')];

  return (
    <Card title={t('exam.editor.question_n', { n: number })} aside={facts.filter(Boolean).join(' · ')}>
      <Input
        multiline
        editable={!disabled}
        placeholder={t('exam.editor.stem_placeholder')}
        value={question}
        onChangeText={(text) => onChange(number, { question: text })}
      />
      {Object.entries(options ?? {}).map(([letter, option]) => (
        <Input
          key={letter}
          label={letter}
          editable={!disabled}
          placeholder={t('exam.editor.option_placeholder')}
          value={option}
          onChangeText={(text) => onChange(number, { options: { ...options, [letter]: text } })}
        />
      ))}
      <ChoiceChips
        label={t('exam.wizard.difficulty')}
        choices={difficulties.map(({ value, label }) => ({ value, label: t(label) }))}
        chosen={difficulty}
        onChoose={(value) => disabled || onChange(number, { difficulty: value })}
      />
    </Card>
  );
});

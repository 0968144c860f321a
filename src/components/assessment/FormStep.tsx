import { useState } from 'react';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { CheckUpForm } from '@/lib/assessment/client';

const goals = ['goal_exam', 'goal_sync', 'goal_interest', 'goal_unsure'] as const;
const levels = [
  'score_lt60',
  'score_60_69',
  'score_70_79',
  'score_80_89',
  'score_90_plus',
  'score_unsure',
] as const;

interface FormStepProps extends Pick<CheckUpForm, 'subject' | 'grade'> {
  isBusy: boolean;
  onStart: (form: CheckUpForm) => void;
}

/** What is to be checked, and for whom. */
export function FormStep({ isBusy, onStart, ...known }: FormStepProps) {
  const { t } = useTranslation();
  const [subject, setSubject] = useState(known.subject);
  const [grade, setGrade] = useState(known.grade);
  const [goal, setGoal] = useState<(typeof goals)[number] | null>(null);
  const [level, setLevel] = useState<(typeof levels)[number] | null>(null);
  const [note, setNote] = useState('');

  const start = () =>
    onStart({
      subject: subject.trim(),
      grade: grade.trim(),
      goal: goal ? t(`assessment.${goal}`) : '',
      self_level: level ? t(`assessment.${level}`) : '',
      note: note.trim(),
    });

  return (
    <>
      <Card>
        <Input
          label={t('assessment.subject')}
          placeholder={t('assessment.subject_ph')}
          maxLength={40}
          value={subject}
          onChangeText={setSubject}
        />
        <Input
          label={t('assessment.grade')}
          placeholder={t('assessment.grade_ph')}
          maxLength={40}
          value={grade}
          onChangeText={setGrade}
        />
      </Card>
      <Card>
        <Text kind="note">{t('assessment.goal')}</Text>
        <ChoiceChips
          label={t('assessment.goal')}
          choices={goals.map((value) => ({ value, label: t(`assessment.${value}`) }))}
          chosen={goal}
          onChoose={(value) => setGoal(value === goal ? null : value)}
        />
        <Text kind="note">{t('assessment.self_level')}</Text>
        <ChoiceChips
          label={t('assessment.self_level')}
          choices={levels.map((value) => ({ value, label: t(`assessment.${value}`) }))}
          chosen={level}
          onChoose={(value) => setLevel(value === level ? null : value)}
        />
        <Input
          multiline
          label={t('assessment.note')}
          placeholder={t('assessment.note_ph')}
          maxLength={500}
          value={note}
          onChangeText={setNote}
        />
      </Card>
      <Button
        label={t(isBusy ? 'assessment.ai_thinking' : 'assessment.start_interview')}
        disabled={isBusy || !subject.trim() || !grade.trim()}
        onPress={start}
      />
    </>
  );
}

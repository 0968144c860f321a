import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { AnswerOption } from '@/components/ui/fields/AnswerOption';
import { Input } from '@/components/ui/fields/Input';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { optionLetter } from '@/lib/assessment/checkUp';
import type { InterviewQuestion, InterviewTurn } from '@/lib/assessment/client';
import { plainifyMath } from '@/lib/markup';
import { cut } from '@/lib/text';

/** As many questions as an interview is announced to have. */
const INTERVIEW_CAP = 5;

interface InterviewStepProps {
  question: InterviewQuestion;
  turns: readonly InterviewTurn[];
  isBusy: boolean;
  onAnswer: (option: string, freeText: string) => void;
  onFinish: () => void;
}

/** One question about the learner at a time. Nothing is scored. */
export function InterviewStep({ question, turns, isBusy, onAnswer, onFinish }: InterviewStepProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [option, setOption] = useState('');
  const [freeText, setFreeText] = useState('');
  const canSend = question.kind === 'choice' ? option !== '' : freeText.trim() !== '';

  return (
    <>
      <View style={styles.progress}>
        {Array.from({ length: INTERVIEW_CAP }, (_, index) => (
          <View
            key={index}
            style={[
              styles.dot,
              { backgroundColor: index < turns.length ? colors.primary : colors.borderStrong },
            ]}
          />
        ))}
        <Text kind="note" color="textSecondary" style={styles.number}>
          {t('assessment.interview_not_exam', { n: Math.min(turns.length + 1, INTERVIEW_CAP) })}
        </Text>
      </View>
      {turns.slice(-2).map(({ id, question: asked, answer }) => (
        <IconNote
          key={id}
          icon="checkCircle"
          text={[t('assessment.answered'), cut(plainifyMath(asked), 16), cut(plainifyMath(answer), 16)].join(
            ' · ',
          )}
        />
      ))}
      <Card>
        <MathContent content={question.question} fontSize={16} />
        {question.kind === 'choice' && (
          <View role="radiogroup" style={styles.options}>
            {question.options.map((label, index) => (
              <AnswerOption
                key={label}
                kind="radio"
                badge={optionLetter(index)}
                label={label}
                chosen={label === option}
                disabled={isBusy}
                onPress={() => setOption(label === option ? '' : label)}
              />
            ))}
          </View>
        )}
        <Input
          multiline
          placeholder={t('assessment.other_note')}
          maxLength={600}
          value={freeText}
          onChangeText={setFreeText}
        />
      </Card>
      <Button
        label={t(isBusy ? 'assessment.ai_thinking' : 'assessment.next_question')}
        disabled={isBusy || !canSend}
        onPress={() => onAnswer(option, freeText)}
      />
      <Button kind="outlined" label={t('assessment.finish_interview')} disabled={isBusy} onPress={onFinish} />
    </>
  );
}

const styles = StyleSheet.create({
  progress: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  dot: { width: 18, height: 6, borderRadius: borderRadius.full },
  number: { flex: 1, textAlign: 'right' },
  options: { gap: spacing.sm },
});

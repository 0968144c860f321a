import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { TopicInterviewQuestion } from '@/lib/learning/creation';
import { isAnswered, noAnswer, type InterviewAnswer, type InterviewAnswers } from '@/lib/learning/outline';

interface InterviewStepProps {
  questions: readonly TopicInterviewQuestion[];
  answers: InterviewAnswers;
  onChange: (answers: InterviewAnswers) => void;
  onDone: () => void;
}

/** What the tutor wants to know before it writes an outline. Each question can be skipped. */
export function InterviewStep({ questions, answers, onChange, onDone }: InterviewStepProps) {
  const { t } = useTranslation();
  return (
    <>
      {questions.map((question, index) => (
        <QuestionCard
          key={question.id}
          title={`${t('learning.question_label')} ${index + 1}/${questions.length}`}
          question={question}
          answer={answers[question.id] ?? noAnswer}
          onChange={(answer) => onChange({ ...answers, [question.id]: answer })}
        />
      ))}
      <Button
        label={t('learning.generate_outline')}
        disabled={!questions.every(({ id }) => isAnswered(answers[id]))}
        onPress={onDone}
      />
    </>
  );
}

interface QuestionCardProps {
  title: string;
  question: TopicInterviewQuestion;
  answer: InterviewAnswer;
  onChange: (answer: InterviewAnswer) => void;
}

function QuestionCard({ title, question, answer, onChange }: QuestionCardProps) {
  const { t } = useTranslation();
  const { question: words, kind, options } = question;
  const { option, note, skipped } = answer;
  const hasChoice = kind === 'choice' && options.length > 0;
  return (
    <Card>
      <View style={styles.head}>
        <Text kind="note" color="textSecondary" style={styles.title}>
          {title}
        </Text>
        <Button
          kind="link"
          label={t(skipped ? 'learning.q_unskip' : 'learning.q_skip')}
          onPress={() => onChange({ ...answer, skipped: !skipped })}
          style={styles.skip}
        />
      </View>
      <Text strong color={skipped ? 'textMuted' : 'text'}>
        {words}
      </Text>
      {!skipped && hasChoice && (
        <ChoiceChips
          label={words}
          choices={[...new Set(options)].map((value) => ({ value, label: value }))}
          chosen={option}
          onChoose={(value) => onChange({ ...answer, option: value === option ? '' : value })}
        />
      )}
      {!skipped && (
        <Input
          multiline
          label={hasChoice ? t('learning.q_note') : undefined}
          placeholder={t(kind === 'text' ? 'learning.q_text_placeholder' : 'learning.q_note_placeholder')}
          value={note}
          onChangeText={(text) => onChange({ ...answer, note: text })}
          style={kind === 'text' ? styles.long : styles.short}
        />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', marginVertical: -8 },
  title: { flex: 1 },
  skip: { paddingHorizontal: 0, minWidth: 44 },
  short: { minHeight: 68 },
  long: { minHeight: 90 },
});

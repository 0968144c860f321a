/*
 * Puts one grammar question, sends the answer to the server and shows its verdict. The mutation is
 * the single source of state: its pending flag, variables and data decide what is locked, which
 * option is marked and whether the button to go on appears. Choices and typed answers both go
 * through submit.
 */
import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AnswerButton, type Mark } from '@/components/english/AnswerButton';
import { TypedAnswer } from '@/components/english/TypedAnswer';
import { Verdict } from '@/components/english/Verdict';
import { Button } from '@/components/ui/Button';
import { TapShield } from '@/components/ui/TapShield';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { submitGrammarAnswer, type GrammarQuizItem } from '@/lib/english/grammarClient';
import { errorText } from '@/lib/http';

interface GrammarQuestionCardProps {
  /** Give each question a key of its own, so that it begins afresh. */
  pointId: number;
  /**
   * Sent with pointId to tell the server which question is answered.
   */
  questionIdx: number;
  question: GrammarQuizItem;
  /** Stands above the question. */
  meta: string;
  nextLabel: string;
  /**
   * Called on the button's press after grading, never by itself.
   */
  onAdvanced: () => void;
  /**
   * Told the grade as soon as it arrives, before the learner moves on.
   */
  onResult?: (correct: boolean) => void;
}

/** A grammar question, which the server grades once. */
export function GrammarQuestionCard(props: GrammarQuestionCardProps) {
  const { pointId, questionIdx, question, meta, nextLabel, onAdvanced, onResult } = props;
  const { t } = useTranslation();
  const [written, setWritten] = useState('');
  // The answer is the mutation's variable, so the chosen option can be read back from it and needs
  // no state of its own.
  const sending = useMutation({
    mutationFn: (answer: string) => submitGrammarAnswer({ pointId, questionIdx, answer }),
    onSuccess: ({ correct }) => onResult?.(correct),
  });
  const { data: result, variables: given, isPending, error } = sending;
  // Closed while sending and once graded. A failed request leaves neither pending nor data, so the
  // question opens again for another try, with the error shown below.
  const isClosed = isPending || result !== undefined;

  function submit(answer: string) {
    if (!isClosed) sending.mutate(answer);
  }

  // Before grading, the option sent is picked. After grading, the server's answer is right, and
  // the option sent is wrong if it was graded so. If "go" was sent and the answer is " Went", then
  // "went" becomes right, "go" wrong, and the others stay unmarked.
  function markOf(option: string): Mark | undefined {
    if (!result) return isPending && option === given ? 'picked' : undefined;
    // This comes before the test for wrong, so an option that matches the server's answer is never
    // marked wrong.
    if (plain(option) === plain(result.answer)) return 'right';
    return !result.correct && option === given ? 'wrong' : undefined;
  }

  return (
    <View style={styles.question}>
      <Text kind="note" color="textSecondary">
        {meta}
      </Text>
      <Text kind="heading">{question.stem}</Text>
      {question.options.length > 0 ? (
        question.options.map((option, index) => (
          <AnswerButton
            key={index}
            index={index}
            label={option}
            mark={markOf(option)}
            disabled={isClosed}
            onPress={() => submit(option)}
          />
        ))
      ) : (
        <TypedAnswer
          placeholder={t('english.grammar.type_answer')}
          text={written}
          isSending={isPending}
          isGraded={result !== undefined}
          onChange={setWritten}
          onSubmit={() => submit(written)}
        />
      )}
      {error && (
        <Text role="alert" kind="note" color="dangerText">
          {errorText(t, error)}
        </Text>
      )}
      {result && (
        <>
          <Verdict
            isRight={result.correct}
            text={
              result.correct
                ? t('english.grammar.answer_right')
                : t('english.grammar.answer_wrong', { answer: result.answer })
            }
          />
          <Button label={nextLabel} onPress={onAdvanced} />
        </>
      )}
      <TapShield />
    </View>
  );
}

/**
 * Ignores case and outer spaces when options are compared with the server's answer. What is sent
 * stays as it was.
 */
const plain = (answer: string) => answer.trim().toLowerCase();

const styles = StyleSheet.create({ question: { gap: spacing.md } });

import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontSize, fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { optionsNamed } from '@/lib/questions/answers';
import type { QuestionEntry } from '@/lib/questions/client';
import { answerLabel } from '@/lib/questions/labels';

interface QuestionAnswersProps {
  entry: QuestionEntry;
  /** Only so much is drawn as can be seen of a question that is closed. */
  isOpen: boolean;
}

/** The options, with the right ones and wrongly chosen ones marked; of an open question its answer and the reference. */
export function QuestionAnswers({ entry, isOpen }: QuestionAnswersProps) {
  const { t } = useTranslation();
  const { options, correct_answer, user_answer, is_correct } = entry;
  const choices = Object.entries(options);
  const right = optionsNamed(correct_answer, options);
  const chosen = is_correct ? [] : optionsNamed(user_answer, options);

  if (choices.length > 0) {
    return choices
      .slice(0, isOpen ? undefined : 2)
      .map(([key, text]) => (
        <Option
          key={key}
          letter={key}
          text={text}
          verdict={right.includes(key) ? 'right' : chosen.includes(key) ? 'wrong' : undefined}
        />
      ));
  }
  if (!user_answer) return null;
  return (
    <>
      <Answer
        isTyped
        label={t('questions.your_answer')}
        text={answerLabel(t, entry, user_answer)}
        isRight={is_correct}
      />
      <Answer label={t('questions.reference_answer')} text={answerLabel(t, entry, correct_answer)} isRight />
    </>
  );
}

interface OptionProps {
  letter: string;
  text: string;
  verdict: 'right' | 'wrong' | undefined;
}

function Option({ letter, text, verdict }: OptionProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = {
    right: { backgroundColor: colors.successSoft, borderColor: colors.success },
    wrong: { backgroundColor: colors.dangerSoft, borderColor: colors.error },
    none: { backgroundColor: colors.surfaceLight, borderColor: colors.borderStrong },
  }[verdict ?? 'none'];
  const ink = verdict === 'right' ? 'successText' : verdict === 'wrong' ? 'dangerText' : 'textSecondary';
  return (
    <View style={[styles.option, look]}>
      <Text kind="note" color={ink} style={verdict && styles.marked}>
        {letter}.
      </Text>
      <View style={styles.text}>
        <MathContent canWait content={text} fontSize={fontSize.sm} inset={70} />
      </View>
      {verdict && (
        <View role="img" aria-label={t(verdict === 'right' ? 'questions.correct' : 'questions.wrong')}>
          <Icon name={verdict === 'right' ? 'check' : 'x'} size={16} color={colors[ink]} />
        </View>
      )}
    </View>
  );
}

interface AnswerProps {
  label: string;
  text: string;
  isTyped?: boolean;
  isRight: boolean;
}

function Answer({ label, text, isTyped, isRight }: AnswerProps) {
  const { colors } = useTheme();
  const ink = isRight ? 'successText' : 'dangerText';
  return (
    <View style={[styles.answer, { backgroundColor: isRight ? colors.successSoft : colors.dangerSoft }]}>
      <View style={styles.label}>
        <Text kind="caption" strong color={ink}>
          {label}
        </Text>
        <Icon name={isRight ? 'check' : 'x'} size={13} color={colors[ink]} />
      </View>
      <MathContent canWait isTyped={isTyped} content={text} inset={2 * spacing.md} />
    </View>
  );
}

const styles = StyleSheet.create({
  option: {
    // Two of them below a question are more than a closed one shows.
    minHeight: 34,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: borderRadius.sm,
  },
  marked: { fontWeight: fontWeight.bold },
  text: { flex: 1 },
  answer: {
    gap: 2,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: borderRadius.sm,
  },
  label: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});

import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { AnswerOption, OwnAnswer } from '@/components/ui/fields/AnswerOption';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { fontSize, fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { PosedQuestion } from '@/lib/chat';
import { plainifyStem } from '@/lib/markup';

import { AskingCard } from './AskingCard';

interface MasteryQuestionCardProps {
  /** Give the card its id as key, so that each question starts afresh. */
  question: PosedQuestion;
  /** The tutor still speaks: an answer can be made, but not sent. */
  busy: boolean;
  onSubmit: (answer: string) => void;
  onSkip: () => void;
}

/** The question of guided learning that is open: one line above the field, which opens into a form. */
export function MasteryQuestionCard({ question, busy, onSubmit, onSkip }: MasteryQuestionCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { prompt, options, objectiveName, attempt, allowFreeText } = question;
  const [isOpen, setOpen] = useState(false);
  const [chosen, setChosen] = useState<string>();
  const [writes, setWrites] = useState(options.length === 0);
  const [own, setOwn] = useState('');
  const answer = writes ? own.trim() : (chosen ?? '');

  const difficulty = (['easy', 'medium', 'hard'] as const).find((one) => one === question.difficulty);
  const details = [
    objectiveName,
    t('learning.mastery_attempt', { n: attempt }),
    difficulty && t(`learning.mastery_diff_${difficulty}`),
  ];
  const skip = <Button kind="quiet" label={t('learning.mastery_skip')} disabled={busy} onPress={onSkip} />;

  if (!isOpen) {
    return (
      <AskingCard>
        <View style={styles.line}>
          <Icon name="helpCircle" size={20} color={colors.primary} />
          <Text numberOfLines={1} style={styles.grow}>
            {inOneLine(prompt)}
          </Text>
          {skip}
          <Button label={t('learning.mastery_bar_answer')} onPress={() => setOpen(true)} />
        </View>
      </AskingCard>
    );
  }
  return (
    <AskingCard>
      <View style={styles.line}>
        <Icon name="helpCircle" size={22} color={colors.primary} />
        <View style={styles.grow}>
          <Text style={styles.title}>{t('learning.mastery_card_title')}</Text>
          <Text numberOfLines={1} kind="note" color="textSecondary">
            {details.filter(Boolean).join(' · ')}
          </Text>
        </View>
        <IconButton
          icon="chevronDown"
          label={t('learning.mastery_bar_collapse')}
          size={20}
          onPress={() => setOpen(false)}
        />
      </View>
      <ScrollView style={styles.body} contentContainerStyle={styles.form} keyboardShouldPersistTaps="handled">
        <MathContent content={prompt} fontSize={fontSize.base} />
        {options.length > 0 && (
          <Text kind="note" color="textSecondary">
            {t('learning.mastery_choice_hint')}
          </Text>
        )}
        {options.map(({ label, body }) => (
          <AnswerOption
            key={label}
            kind="radio"
            badge={label}
            label={body}
            size={13.5}
            chosen={!writes && chosen === label}
            onPress={() => {
              setChosen(label);
              setWrites(false);
            }}
          />
        ))}
        {allowFreeText && (
          <OwnAnswer
            writes={writes}
            text={own}
            label={t('learning.mastery_free_text')}
            placeholder={t('learning.mastery_free_text_hint')}
            autoFocus
            onOpen={() => setWrites(true)}
            onChange={setOwn}
          />
        )}
      </ScrollView>
      <View style={styles.foot}>
        {skip}
        <Button
          label={t('learning.mastery_submit')}
          disabled={busy || answer === ''}
          onPress={() => onSubmit(answer)}
        />
      </View>
    </AskingCard>
  );
}

/** Without the marks of Markdown. */
const inOneLine = (text: string) =>
  plainifyStem(text)
    .replace(/[`*_#>{}[\]\\]/g, '')
    .replace(/\s+/g, ' ')
    .trim();

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
  title: { fontWeight: fontWeight.bold },
  body: { flexGrow: 0, flexShrink: 1 },
  form: { gap: spacing.sm },
  foot: { flexDirection: 'row', justifyContent: 'space-between' },
});

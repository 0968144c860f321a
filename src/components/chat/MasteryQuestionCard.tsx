import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, TextInput, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { ChoiceRow } from '@/components/ui/ChoiceRow';
import { Icon } from '@/components/ui/Icon';
import { borderRadius, fontSize, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { PosedQuestion } from '@/lib/chat';
import { plainifyStem } from '@/lib/markup';

interface MasteryQuestionCardProps {
  /** Give the card its id as key, so that each question starts afresh. */
  question: PosedQuestion;
  /** Both give false where the tutor is busy: then nothing changes here. */
  onSubmit: (answer: string) => boolean;
  onSkip: () => boolean;
}

const difficulties = new Map([
  ['easy', 'learning.mastery_diff_easy'],
  ['medium', 'learning.mastery_diff_medium'],
  ['hard', 'learning.mastery_diff_hard'],
] as const);

/** The question of guided learning that is open: one line above the field, which opens into a form. */
export function MasteryQuestionCard({ question, onSubmit, onSkip }: MasteryQuestionCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const [chosen, setChosen] = useState<string>();
  const [writes, setWrites] = useState(question.options.length === 0);
  const [own, setOwn] = useState('');
  const answer = writes ? own.trim() : (chosen ?? '');

  const difficulty = difficulties.get(question.difficulty as 'easy');
  const details = [
    question.objectiveName,
    t('learning.mastery_attempt', { n: question.attempt }),
    difficulty && t(difficulty),
  ];
  const card = [styles.card, { backgroundColor: colors.surface, borderColor: colors.borderStrong }];

  if (!isOpen) {
    return (
      <View style={[card, styles.line]}>
        <Icon name="helpCircle" size={20} color={colors.primary} />
        <Text numberOfLines={1} style={[styles.grow, { color: colors.text }]}>
          {plainifyStem(question.prompt)}
        </Text>
        <Button kind="quiet" label={t('learning.mastery_skip')} onPress={onSkip} />
        <Button label={t('learning.mastery_bar_answer')} onPress={() => setOpen(true)} />
      </View>
    );
  }
  return (
    <View style={card}>
      <View style={styles.line}>
        <Icon name="helpCircle" size={22} color={colors.primary} />
        <View style={styles.grow}>
          <Text style={[styles.title, { color: colors.text }]}>{t('learning.mastery_card_title')}</Text>
          <Text style={[styles.details, { color: colors.textMuted }]}>
            {details.filter(Boolean).join(' · ')}
          </Text>
        </View>
        <Pressable
          role="button"
          aria-label={t('learning.mastery_bar_collapse')}
          onPress={() => setOpen(false)}
          style={styles.collapse}
        >
          <Icon name="chevronDown" size={20} color={colors.textSecondary} />
        </Pressable>
      </View>
      <ScrollView style={styles.body} keyboardShouldPersistTaps="handled">
        <MathContent content={question.prompt} fontSize={fontSize.base} />
        {question.options.length > 0 && (
          <Text style={[styles.details, { color: colors.textMuted }]}>
            {t('learning.mastery_choice_hint')}
          </Text>
        )}
        {question.options.map(({ label, body }) => (
          <ChoiceRow
            key={label}
            kind="radio"
            label={`${label}: ${body}`}
            checked={!writes && chosen === label}
            onPress={() => {
              setChosen(label);
              setWrites(false);
            }}
          >
            <MathContent content={`**${label}.** ${body}`} />
          </ChoiceRow>
        ))}
        {question.allowFreeText &&
          (writes ? (
            <TextInput
              multiline
              autoFocus
              value={own}
              onChangeText={setOwn}
              placeholder={t('learning.mastery_free_text_hint')}
              placeholderTextColor={colors.textMuted}
              style={[
                styles.field,
                { color: colors.text, backgroundColor: colors.inputBg, outlineColor: colors.primary },
              ]}
            />
          ) : (
            <ChoiceRow
              kind="radio"
              label={t('learning.mastery_free_text')}
              checked={false}
              onPress={() => setWrites(true)}
            />
          ))}
      </ScrollView>
      <View style={styles.foot}>
        <Button kind="quiet" label={t('learning.mastery_skip')} onPress={onSkip} />
        <Button
          label={t('learning.mastery_submit')}
          disabled={answer === ''}
          onPress={() => onSubmit(answer)}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: spacing.sm,
    margin: spacing.sm,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: borderRadius.lg,
    ...shadows.elevated,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
  title: { fontSize: fontSize.base, fontWeight: fontWeight.bold },
  details: { fontSize: fontSize.sm },
  collapse: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  body: { flexGrow: 0, maxHeight: 320 },
  field: {
    minHeight: 72,
    maxHeight: 140,
    padding: spacing.md,
    borderRadius: borderRadius.md,
    fontSize: fontSize.base,
    textAlignVertical: 'top',
  },
  foot: { flexDirection: 'row', justifyContent: 'space-between' },
});

import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, TextInput, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { Icon } from '@/components/ui/Icon';
import { borderRadius, fontSize, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { AskUserCard, AskUserOption, AskUserPayload, AskUserQuestion, AskUserReply } from '@/lib/chat';

interface AskUserOptionsProps {
  data: AskUserCard;
  /** Called once. To let the questions be answered again, give the card another key. */
  onSubmit: (reply: AskUserReply) => void;
}

/** What the tutor wants to know before it goes on, or what it was told. */
export function AskUserOptions({ data, onSubmit }: AskUserOptionsProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.borderStrong }]}>
      {data.resolved ? (
        <GivenAnswers data={data} />
      ) : (
        <Questions payload={data.payload} onSubmit={onSubmit} />
      )}
    </View>
  );
}

/** What the person has said to one question so far. */
interface Draft {
  chosen: string[];
  own: string;
  /** Of one choice, words of one's own count while their field is open. */
  writes: boolean;
}
const noDraft: Draft = { chosen: [], own: '', writes: false };

const labelOf = (option: AskUserOption) => (typeof option === 'string' ? option : option.label);

function answerOf({ multi_select }: AskUserQuestion, { chosen, own, writes }: Draft): string {
  if (multi_select) return [...chosen, own.trim()].filter(Boolean).join(', ');
  return writes ? own.trim() : (chosen[0] ?? '');
}

function Questions({
  payload,
  onSubmit,
}: { payload: AskUserPayload } & Pick<AskUserOptionsProps, 'onSubmit'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { intro, questions } = payload;
  const [drafts, setDrafts] = useState<Record<string, Draft>>({});
  const [index, setIndex] = useState(0);
  const [isSending, setSending] = useState(false);

  const answers = questions.map((question) => answerOf(question, drafts[question.id] ?? noDraft));
  const question = questions[index] ?? questions[0];
  const isLast = index >= questions.length - 1;
  if (!question) return null;

  function submit() {
    setSending(true);
    onSubmit({
      text: answers.filter(Boolean).join(' | '),
      answers: questions.map(({ id }, at) => ({ questionId: id, text: answers[at] ?? '' })),
    });
  }

  const hint = isSending
    ? t('ask_user.sending')
    : questions.length > 1
      ? t('ask_user.multi_hint', { count: questions.length })
      : t('ask_user.single_hint');

  return (
    <>
      <View style={styles.head}>
        <Icon name="help-circle" size={22} color={colors.primary} />
        <View style={styles.grow}>
          <MathContent content={intro || t('ask_user.please_answer')} fontSize={fontSize.base} />
          <Text style={[styles.hint, { color: colors.textMuted }]}>{hint}</Text>
        </View>
      </View>
      {questions.length > 1 && <Tabs answers={answers} current={index} onChoose={setIndex} />}
      <ScrollView style={styles.body} keyboardShouldPersistTaps="handled">
        <AnswerForm
          key={question.id}
          question={question}
          draft={drafts[question.id] ?? noDraft}
          disabled={isSending}
          onChange={(draft) => setDrafts({ ...drafts, [question.id]: draft })}
        />
      </ScrollView>
      <View style={styles.foot}>
        {index > 0 && (
          <Button kind="outlined" label={t('ask_user.previous')} onPress={() => setIndex(index - 1)} />
        )}
        <Text style={[styles.hint, styles.grow, { color: colors.textMuted }]}>
          {questions.length > 1 && t(answers.every(Boolean) ? 'ask_user.all_answered' : 'ask_user.skip_hint')}
        </Text>
        {isLast ? (
          <Button
            label={t(questions.length > 1 ? 'ask_user.submit_all' : 'ask_user.submit')}
            busy={isSending}
            onPress={submit}
          />
        ) : (
          <Button label={t('ask_user.next')} onPress={() => setIndex(index + 1)} />
        )}
      </View>
    </>
  );
}

interface TabsProps {
  answers: string[];
  current: number;
  onChoose: (index: number) => void;
}

function Tabs({ answers, current, onChoose }: TabsProps) {
  const { colors } = useTheme();
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.tabs} role="tablist">
      {answers.map((answer, index) => {
        const isCurrent = index === current;
        return (
          <Pressable
            key={index}
            role="tab"
            aria-selected={isCurrent}
            aria-label={String(index + 1)}
            onPress={() => onChoose(index)}
            style={styles.tab}
          >
            <View
              style={[
                styles.badge,
                { backgroundColor: answer ? colors.primary : colors.surfaceLight },
                { borderColor: isCurrent ? colors.primary : colors.borderStrong },
              ]}
            >
              {answer ? (
                <Icon name="check" size={14} color="#FFF" strokeWidth={3} />
              ) : (
                <Text style={[styles.number, { color: colors.textSecondary }]}>{index + 1}</Text>
              )}
            </View>
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

interface AnswerFormProps {
  question: AskUserQuestion;
  draft: Draft;
  disabled: boolean;
  onChange: (draft: Draft) => void;
}

function AnswerForm({ question, draft, disabled, onChange }: AnswerFormProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { prompt, options, multi_select, allow_free_text, placeholder } = question;

  function choose(label: string) {
    if (!multi_select) return onChange({ ...draft, chosen: [label], writes: false });
    const chosen = draft.chosen.includes(label)
      ? draft.chosen.filter((other) => other !== label)
      : [...draft.chosen, label];
    onChange({ ...draft, chosen });
  }

  return (
    <View style={styles.form}>
      <MathContent content={prompt} fontSize={fontSize.base} />
      {options.map((option, index) => {
        const label = labelOf(option);
        const isChosen = draft.chosen.includes(label) && (multi_select || !draft.writes);
        return (
          <Pressable
            key={label}
            role={multi_select ? 'checkbox' : 'radio'}
            aria-checked={isChosen}
            aria-label={label}
            disabled={disabled}
            onPress={() => choose(label)}
            style={[styles.option, { borderColor: isChosen ? colors.primary : colors.borderStrong }]}
          >
            <Text style={[styles.letter, { color: isChosen ? colors.primary : colors.textSecondary }]}>
              {'ABCDEFGH'[index] ?? index + 1}
            </Text>
            <View style={styles.grow}>
              <MathContent content={label} />
              {typeof option !== 'string' && option.description ? (
                <MathContent
                  content={option.description}
                  fontSize={fontSize.sm}
                  color={colors.textSecondary}
                />
              ) : null}
            </View>
            {isChosen && <Icon name="check" size={18} color={colors.primary} />}
          </Pressable>
        );
      })}
      {allow_free_text &&
        (draft.writes || options.length === 0 ? (
          <TextInput
            multiline
            autoFocus={options.length > 0}
            editable={!disabled}
            value={draft.own}
            onChangeText={(own) => onChange({ ...draft, own, writes: true })}
            placeholder={placeholder ?? t('ask_user.type_reply')}
            placeholderTextColor={colors.textMuted}
            style={[
              styles.field,
              { color: colors.text, backgroundColor: colors.inputBg, outlineColor: colors.primary },
            ]}
          />
        ) : (
          <Pressable
            role="button"
            disabled={disabled}
            onPress={() => onChange({ ...draft, writes: true })}
            style={[styles.option, styles.other, { borderColor: colors.textMuted }]}
          >
            <Icon name="pencil" size={16} color={colors.textSecondary} />
            <Text numberOfLines={1} style={[styles.grow, { color: colors.textSecondary }]}>
              {draft.own.trim() ? `${t('ask_user.other')}: ${draft.own.trim()}` : t('ask_user.other_hint')}
            </Text>
          </Pressable>
        ))}
    </View>
  );
}

function GivenAnswers({ data: { payload, answers = [] } }: { data: AskUserCard }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <ScrollView style={styles.body} contentContainerStyle={styles.form}>
      <Text style={[styles.title, { color: colors.text }]}>{t('ask_user.your_answers')}</Text>
      {payload.questions.map(({ id, prompt }) => (
        <View key={id}>
          <MathContent content={prompt} fontSize={fontSize.sm} color={colors.textSecondary} />
          <MathContent
            content={
              answers.find(({ questionId }) => questionId === id)?.text.trim() || t('ask_user.skipped')
            }
          />
        </View>
      ))}
    </ScrollView>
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
  head: { flexDirection: 'row', gap: spacing.sm },
  grow: { flex: 1 },
  hint: { fontSize: fontSize.sm },
  tabs: { flexGrow: 0 },
  tab: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  badge: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: borderRadius.full,
  },
  number: { fontSize: fontSize.sm, fontWeight: fontWeight.semibold },
  body: { flexGrow: 0, maxHeight: 280 },
  form: { gap: spacing.sm },
  option: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderWidth: 1,
    borderRadius: borderRadius.md,
  },
  other: { borderStyle: 'dashed' },
  letter: { width: 16, fontSize: fontSize.sm, fontWeight: fontWeight.bold, textAlign: 'center' },
  field: {
    minHeight: 64,
    maxHeight: 120,
    padding: spacing.md,
    borderRadius: borderRadius.md,
    fontSize: fontSize.base,
    textAlignVertical: 'top',
  },
  foot: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { fontSize: fontSize.base, fontWeight: fontWeight.bold },
});

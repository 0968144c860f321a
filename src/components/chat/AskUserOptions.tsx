import { Component, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { AnswerOption, OwnAnswer } from '@/components/ui/fields/AnswerOption';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontSize, fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import {
  isOption,
  type AskUserCard,
  type AskUserPayload,
  type AskUserQuestion,
  type AskUserReply,
} from '@/lib/chat';
import { plainifyMath } from '@/lib/markup';

import { AskingCard } from './AskingCard';

interface AskUserOptionsProps {
  data: AskUserCard;
  /** How many replies have failed. When it rises, the questions can be answered again, with all that was said. */
  failures?: number;
  /** A reply is on its way already, as where the screen was left and opened again. */
  isReplying?: boolean;
  onSubmit: (reply: AskUserReply) => void;
}

/** What the tutor wants to know before it goes on, or what it was told. */
export function AskUserOptions({ data, failures = 0, isReplying = false, onSubmit }: AskUserOptionsProps) {
  return (
    <AskingCard>
      <AskUserCardBoundary>
        {data.resolved ? (
          <GivenAnswers data={data} />
        ) : (
          // Each questionnaire starts afresh, though its questions may be numbered like those before.
          <Questions
            key={JSON.stringify(data.payload)}
            payload={data.payload}
            failures={failures}
            isReplying={isReplying}
            onSubmit={onSubmit}
          />
        )}
      </AskUserCardBoundary>
    </AskingCard>
  );
}

/** A questionnaire that can't be drawn doesn't take the conversation with it. */
class AskUserCardBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  override state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });

  override render() {
    return this.state.failed ? <AskUserCardBroken /> : this.props.children;
  }
}

function AskUserCardBroken() {
  const { t } = useTranslation();
  return <Text color="textSecondary">{t('ask_user.card_broken')}</Text>;
}

/** What the person has said to one question so far. */
interface Draft {
  chosen: string[];
  own: string;
  /** Of one choice, words of one's own count while their field is open. */
  writes: boolean;
}
const noDraft: Draft = { chosen: [], own: '', writes: false };

function answerOf({ multi_select }: AskUserQuestion, { chosen, own, writes }: Draft): string {
  if (multi_select) return [...chosen, own.trim()].filter(Boolean).join(', ');
  return writes ? own.trim() : (chosen[0] ?? '');
}

interface QuestionsProps extends Pick<AskUserOptionsProps, 'onSubmit'> {
  payload: AskUserPayload;
  failures: number;
  isReplying: boolean;
}

function Questions({ payload: { intro, questions }, failures, isReplying, onSubmit }: QuestionsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [drafts, setDrafts] = useState<Record<string, Draft>>({});
  const [index, setIndex] = useState(0);
  /** How many replies had failed when this one went out. */
  const [sentAfter, setSentAfter] = useState<number>();
  const isSending = isReplying || sentAfter === failures;

  const answers = questions.map((question) => answerOf(question, drafts[question.id] ?? noDraft));
  const question = questions[index];
  const isLast = index === questions.length - 1;
  if (!question) return null;

  function submit() {
    setSentAfter(failures);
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
          <Text kind="note" color="textSecondary">
            {hint}
          </Text>
        </View>
      </View>
      {questions.length > 1 && (
        <Tabs questions={questions} answers={answers} current={index} onChoose={setIndex} />
      )}
      <ScrollView
        key={question.id}
        style={styles.body}
        contentContainerStyle={styles.form}
        keyboardShouldPersistTaps="handled"
      >
        <AnswerForm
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
        <Text kind="note" color="textSecondary" style={styles.grow}>
          {index === 0 &&
            !isSending &&
            t(answers.every(Boolean) ? 'ask_user.all_answered' : 'ask_user.skip_hint')}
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
  questions: AskUserQuestion[];
  answers: string[];
  current: number;
  onChoose: (index: number) => void;
}

function Tabs({ questions, answers, current, onChoose }: TabsProps) {
  const { colors } = useTheme();
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.tabs} role="tablist">
      {questions.map(({ id, prompt }, index) => {
        const isCurrent = index === current;
        const isAnswered = answers[index] !== '';
        const name = plainifyMath(prompt);
        return (
          <Pressable
            key={id}
            role="tab"
            aria-selected={isCurrent}
            aria-label={name}
            onPress={() => onChoose(index)}
            style={styles.tab}
          >
            <View
              style={[
                styles.badge,
                { backgroundColor: isAnswered ? colors.primary : colors.surfaceLight },
                { borderColor: isCurrent ? colors.primary : colors.borderStrong },
              ]}
            >
              {isAnswered ? (
                <Icon name="check" size={14} color="#FFF" strokeWidth={3} />
              ) : (
                <Text kind="note" strong color="textSecondary">
                  {index + 1}
                </Text>
              )}
            </View>
            <Text
              numberOfLines={1}
              kind="note"
              color={isCurrent ? 'primary' : 'textSecondary'}
              style={styles.name}
            >
              {name}
            </Text>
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
  const { prompt, options, multi_select, allow_free_text, placeholder } = question;
  const own = draft.own.trim();

  function choose(label: string) {
    if (!multi_select) return onChange({ ...draft, chosen: [label], writes: false });
    const chosen = draft.chosen.includes(label)
      ? draft.chosen.filter((other) => other !== label)
      : [...draft.chosen, label];
    onChange({ ...draft, chosen });
  }

  return (
    <>
      <MathContent content={prompt} fontSize={fontSize.base} />
      {options.map((option, index) => {
        const { label, description } =
          typeof option === 'string' ? { label: option, description: undefined } : option;
        return (
          <AnswerOption
            key={index}
            kind={multi_select ? 'checkbox' : 'radio'}
            badge={'ABCDEFGH'[index] ?? index + 1}
            label={label}
            description={description}
            chosen={draft.chosen.includes(label) && (multi_select || !draft.writes)}
            disabled={disabled}
            onPress={() => choose(label)}
          />
        );
      })}
      {allow_free_text && (
        <OwnAnswer
          writes={draft.writes || options.length === 0}
          text={draft.own}
          label={own ? `${t('ask_user.other')}: ${own}` : t('ask_user.other_hint')}
          placeholder={placeholder ?? t('ask_user.type_reply')}
          disabled={disabled}
          autoFocus={options.length > 0}
          onOpen={() => onChange({ ...draft, writes: true })}
          onChange={(text) => onChange({ ...draft, own: text, writes: true })}
        />
      )}
    </>
  );
}

function GivenAnswers({ data: { payload, answers = [] } }: { data: AskUserCard }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <ScrollView style={styles.body} contentContainerStyle={styles.form}>
      <Text style={styles.title}>{t('ask_user.your_answers')}</Text>
      {payload.questions.map((question) => {
        const said = answers.findLast(({ questionId }) => questionId === question.id)?.text.trim();
        return (
          <View key={question.id}>
            <MathContent content={question.prompt} fontSize={fontSize.sm} color={colors.textSecondary} />
            <MathContent isTyped={!isOption(question, said ?? '')} content={said || t('ask_user.skipped')} />
          </View>
        );
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', gap: spacing.sm },
  grow: { flex: 1 },
  tabs: { flexGrow: 0, flexShrink: 0 },
  tab: {
    maxWidth: 170,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingRight: spacing.md,
  },
  badge: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: borderRadius.full,
  },
  name: { flexShrink: 1 },
  body: { flexGrow: 0, flexShrink: 1 },
  form: { gap: spacing.sm },
  foot: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { fontWeight: fontWeight.bold },
});

import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AnswerButton, type Mark } from '@/components/english/AnswerButton';
import { SpeakerIcon } from '@/components/english/SpeakerIcon';
import { TypedAnswer } from '@/components/english/TypedAnswer';
import { useSpeaker } from '@/components/english/useSpeaker';
import { Verdict } from '@/components/english/Verdict';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Pressable } from '@/components/ui/Pressable';
import { TapShield } from '@/components/ui/TapShield';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation, type TextKey } from '@/i18n';
import { isRightOption } from '@/lib/english/grading';
import type { Question } from '@/lib/english/session';
import { prepareWordSound } from '@/lib/english/wordSound';
import { cleanDef } from '@/lib/english/wordTexts';
import { errorText } from '@/lib/http';

const prompts: Record<string, TextKey> = {
  audio_spell: 'english.learn.listen_spell',
  def_spell: 'english.learn.type_from_hint',
  cn_to_word: 'english.learn.cn_to_word',
  form_pick: 'english.learn.pick_form',
  audio_pick: 'english.learn.listen_pick',
  word_to_cn: 'english.learn.word_to_cn',
};

interface QuestionCardProps {
  /** Give the card its word and step as key, so that each question is heard afresh. */
  asked: Question;
  /** The answer is on its way to the server. */
  isSending: boolean;
  /** Another window lies over the card, so the word waits. */
  isCovered: boolean;
  onHearAgain: () => void;
  onWrite: (input: string) => void;
  /** With the option that was picked, or for what is written. */
  onAnswer: (option?: string) => void;
  /** For a word that can't be heard now. */
  onPutOff: () => void;
  onNext: () => void;
}

/** A question about a word that was learned before. */
export function QuestionCard(props: QuestionCardProps) {
  const { asked, isSending, isCovered, onHearAgain, onWrite, onAnswer, onPutOff, onNext } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { question, input, hinted, picked, feedback, error, isOver } = asked;
  const { question_type: type, options, stem, answer } = question;
  const isHeard = type === 'audio_spell' || type === 'audio_pick';
  const isTyped = options.length === 0;
  const sound = question.audio_word || (isHeard ? answer : '');
  const { speakOrTell, speaking, isMissing } = useSpeaker();
  const [wasHeard, setWasHeard] = useState(false);

  const begins = !isCovered && !feedback;
  const greet = useEffectEvent(() => {
    if (question.audio_word) void hear();
    else if (sound) prepareWordSound(sound, 'us').catch(() => undefined);
  });
  useEffect(() => {
    if (begins) greet();
  }, [begins]);

  async function hear() {
    const isPlayed = await speakOrTell(sound, 'us');
    if (isPlayed) setWasHeard(true);
    return isPlayed;
  }

  async function hearOnTap() {
    if ((await hear()) && wasHeard) onHearAgain();
  }

  function markOf(option: string): Mark | undefined {
    if (feedback && isRightOption(question, option)) return 'right';
    return !feedback && option === picked ? 'picked' : undefined;
  }

  return (
    <Card style={styles.card}>
      <Text kind="note" color="textSecondary" centered={isHeard}>
        {t(prompts[type] ?? 'english.learn.type_word')}
      </Text>
      {isHeard && (
        <Pressable
          role="button"
          aria-label={t('chat.speak')}
          onPress={() => void hearOnTap()}
          style={[styles.play, { backgroundColor: colors.infoSoft }]}
        >
          <SpeakerIcon size={36} color={colors.primary} active={speaking !== null} />
        </Pressable>
      )}
      {type === 'word_to_cn' ? (
        <View>
          <Text size={32} strong centered>
            {stem}
          </Text>
          {question.phonetic ? (
            <Text color="textSecondary" centered>{`/ ${question.phonetic} /`}</Text>
          ) : null}
        </View>
      ) : isTyped && !isHeard ? (
        <Text kind="title">{stem}</Text>
      ) : null}
      {type === 'def_spell' && question.hint ? (
        <Text kind="title" style={styles.hint}>
          {question.hint}
        </Text>
      ) : null}

      {isTyped ? (
        <TypedAnswer
          autoFocus
          placeholder={t('english.learn.type_word')}
          text={input}
          isSending={isSending}
          isGraded={feedback !== null}
          onChange={onWrite}
          onSubmit={() => onAnswer()}
        />
      ) : (
        <View style={styles.options}>
          {options.map(({ text, is_word_form }, index) => (
            <AnswerButton
              key={index}
              index={index}
              label={is_word_form ? text : cleanDef(text)}
              mark={markOf(text)}
              disabled={feedback !== null || isSending}
              onPress={() => onAnswer(text)}
            />
          ))}
        </View>
      )}

      {/* Below the answers, which stay where a finger may be on its way to them. */}
      {isHeard && isMissing && !feedback && (
        <>
          <Text role="alert" color="textSecondary" centered>
            {t('english.learn.audio_unavailable')}
          </Text>
          {!wasHeard && (
            <Button
              kind="outlined"
              label={t('english.learn.ask_later')}
              busy={isOver}
              disabled={isSending}
              onPress={onPutOff}
            />
          )}
        </>
      )}
      {feedback && (
        <Verdict
          isRight={feedback.correct}
          text={
            feedback.correct
              ? t('english.learn.correct')
              : t('english.learn.wrong_answer', { answer: feedback.answer })
          }
        />
      )}
      {error ? (
        <Text role="alert" kind="note" color="dangerText">
          {errorText(t, error)}
        </Text>
      ) : null}
      {hinted && !feedback && (
        <Text kind="note" color="textSecondary" centered>
          {t('english.learn.replay_counts_hint')}
        </Text>
      )}
      {feedback && <Button label={t('english.learn.next')} busy={isOver} onPress={onNext} />}
      <TapShield />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.base },
  play: {
    width: 88,
    height: 88,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  hint: { letterSpacing: 4 },
  options: { gap: spacing.sm },
});

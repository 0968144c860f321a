import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Span, Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { Phrase, WordCard } from '@/lib/english/client';
import { cleanDef, formatConfusable, splitAt, type Confusable } from '@/lib/english/wordTexts';

/** A word as a dictionary has it. What stands inside comes below its transcriptions. */
export function WordEntry({ card, children }: { card: WordCard; children: ReactNode }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { word, phonetic_uk, phonetic_us, examples, collocations } = card;
  const spoken = [phonetic_uk && `UK /${phonetic_uk}/`, phonetic_us && `US /${phonetic_us}/`].filter(Boolean);
  const alike = card.confusables
    .map(formatConfusable)
    .filter((entry): entry is Confusable => entry !== null && entry.w !== word.toLowerCase());
  const [example] = examples;

  const hints = [
    ...collocations
      .slice(0, 2)
      .map((phrase) => `${t('english.learn.collocation_chip')} ${phraseText(phrase)}`),
    ...alike
      .filter(({ note }) => !note)
      .slice(0, 2)
      .map(({ w }) => `${t('english.learn.confusable_chip')} ${word} / ${w}`),
  ];
  const explained = alike.filter(({ note }) => note).slice(0, 2);

  return (
    <>
      <View style={styles.head}>
        <Text role="heading" size={32} strong>
          {word}
        </Text>
        {spoken.length > 0 && <Text color="textSecondary">{spoken.join('  ·  ')}</Text>}
      </View>
      {children}
      <View style={[styles.line, { backgroundColor: colors.borderStrong }]} />
      <Text kind="heading">{cleanDef(card.definition_zh, card.pos)}</Text>
      {example?.en ? (
        <View style={styles.example}>
          <Text>
            {splitAt(example.en, word).map((piece, index) =>
              index % 2 ? (
                <Span key={index} strong color="primary">
                  {piece}
                </Span>
              ) : (
                piece
              ),
            )}
          </Text>
          {example.zh ? (
            <Text kind="note" color="textSecondary">
              {example.zh}
            </Text>
          ) : null}
        </View>
      ) : null}
      {hints.length > 0 && (
        <View style={styles.hints}>
          {hints.map((hint) => (
            <View key={hint} style={[styles.hint, { backgroundColor: colors.inputBg }]}>
              <Text kind="note" color="textSecondary">
                {hint}
              </Text>
            </View>
          ))}
        </View>
      )}
      {explained.map(({ w, note }) => (
        <View key={w} style={[styles.explained, { backgroundColor: colors.warningSoft }]}>
          <Icon name="lightbulb" size={18} color={colors.warningText} />
          <View style={styles.grow}>
            <Text kind="note" strong color="warningText">
              {`${t('english.learn.confusable_chip')} ${word} vs ${w}`}
            </Text>
            <Text kind="note" numberOfLines={4}>
              {note}
            </Text>
          </View>
        </View>
      ))}
    </>
  );
}

const phraseText = ({ en, zh }: Phrase) => (zh ? `${en}（${zh}）` : en);

const styles = StyleSheet.create({
  head: { gap: 2 },
  line: { height: 1 },
  example: { gap: 2 },
  hints: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  hint: { paddingHorizontal: 10, paddingVertical: 5, borderRadius: borderRadius.sm },
  explained: { flexDirection: 'row', gap: spacing.sm, padding: spacing.md, borderRadius: borderRadius.md },
  grow: { flex: 1, gap: 2 },
});

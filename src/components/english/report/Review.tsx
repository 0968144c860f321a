/*
 * Turns the review of a call into up to three cards: scores, better ways to say things, and
 * corrections. A card is left out when its part is missing or empty, so a review without any of
 * them draws nothing. Items in the two lists share a frame with a line above, and corrections add
 * tags for their kind and for whether they were fixed.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ScoreBars } from '@/components/english/ScoreBars';
import { Card } from '@/components/ui/Card';
import { Badge } from '@/components/ui/figures/Badge';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { Correction, SpeakingReview } from '@/lib/english/speakingClient';

/**
 * Laid under the scores received, so a dimension that is absent still gets its bar, at 0. With
 * only fluency 80 given, the other three read 0.
 */
const noScores = { grammar_accuracy: 0, vocabulary_range: 0, intelligibility: 0, fluency: 0 };

/** What the AI says of a call. */
export function Review({ review }: { review: SpeakingReview }) {
  const { t } = useTranslation();
  // The encouragement is drawn inside the score card and so doesn't appear without dims.
  const { dims, encouragement, better_versions, corrections } = review;
  return (
    <>
      {dims && (
        <Card title={t('english.report.dims')}>
          <ScoreBars scores={{ ...noScores, ...dims }} highest={100} />
          {encouragement ? <Text style={styles.remark}>{encouragement}</Text> : null}
        </Card>
      )}
      {better_versions.length > 0 && (
        <Card title={t('english.report.better')}>
          {better_versions.map(({ quote, better }, index) => (
            <Item key={index}>
              <Text kind="note" color="textSecondary">
                {t('english.report.you_said')}
              </Text>
              <Text>{quote}</Text>
              <Text kind="note" color="textSecondary">
                {t('english.report.better_says')}
              </Text>
              <Text strong color="primary">
                {better}
              </Text>
            </Item>
          ))}
        </Card>
      )}
      {corrections.length > 0 && (
        <Card title={t('english.report.corrections')}>
          {corrections.map((correction, index) => (
            <Item key={index}>
              <Correcting correction={correction} />
            </Item>
          ))}
        </Card>
      )}
    </>
  );
}

/**
 * Wraps a list entry of either card, so both are set apart in the same way.
 */
function Item({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return <View style={[styles.item, { borderColor: colors.borderStrong }]}>{children}</View>;
}

/**
 * The kinds that have a label. The literal types from "as const" also let the translation key be
 * built from them with its type intact.
 */
const kinds = ['grammar', 'word', 'pronunciation'] as const;

function Correcting({
  correction: { kind, fixed_in_session, quote, fix, note },
}: {
  correction: Correction;
}) {
  const { t } = useTranslation();
  // Finding the kind in the list narrows it to a known one. Any other value gives undefined and
  // gets no badge, rather than a key without a translation.
  const knownKind = kinds.find((each) => each === kind);
  // The fixed flag has three states: true and false each have their own badge, and undefined has
  // none. Hence the comparisons with true and false. The row of tags is left out when it would be
  // empty, so it adds no gap above the quote.
  return (
    <>
      {(knownKind || fixed_in_session !== undefined) && (
        <View style={styles.tags}>
          {knownKind && <Badge label={t(`english.report.kind.${knownKind}`)} tone="busy" />}
          {fixed_in_session === true && <Badge label={t('english.report.fixed_live')} tone="good" />}
          {fixed_in_session === false && <Badge label={t('english.report.fixed_report')} tone="warning" />}
        </View>
      )}
      <Text>{`“${quote}”`}</Text>
      <Text strong color="successText">{`→ ${fix}`}</Text>
      {note ? (
        <Text kind="note" color="textSecondary">
          {note}
        </Text>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  remark: { fontStyle: 'italic' },
  item: { gap: spacing.xs, paddingTop: spacing.md, borderTopWidth: StyleSheet.hairlineWidth },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});

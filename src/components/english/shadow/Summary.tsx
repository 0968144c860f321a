import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Meter } from '@/components/ui/figures/Meter';
import { TapShield } from '@/components/ui/TapShield';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { gradeOf } from '@/lib/english/history';
import {
  bandLabel,
  nextBand,
  scoreOf,
  setAvg,
  UPGRADE_AVG,
  type Band,
  type ShadowScores,
  type ShadowSet,
} from '@/lib/english/shadow';

interface SummaryProps {
  set: ShadowSet;
  scores: ShadowScores;
  band: Band;
  /** The averages of the last sets, this one included. */
  recent: readonly number[];
  onLeave: () => void;
  onNextSet?: () => void;
  onUpgrade?: (band: Band) => void;
}

const bars = { dangerText: '#E5484D', warningText: '#E18A00', successText: '#2FA35C' };

/** How a set was read. */
export function Summary({ set, scores, band, recent, onLeave, onNextSet, onUpgrade }: SummaryProps) {
  const { t } = useTranslation();
  const [isDeclined, setDeclined] = useState(false);
  const suggested = isDeclined ? undefined : nextBand(band, recent);
  const isDrill = set.focus !== undefined;
  return (
    <>
      <Card style={styles.score}>
        <Text color="textSecondary">{t('english.shadow.done_avg')}</Text>
        <Text size={48} strong color="primary">
          {setAvg(scores)}
        </Text>
        <Text kind="note" color="textSecondary">
          {t('english.shadow.done_sentences', { n: set.rows.length })}
        </Text>
      </Card>
      {suggested && onUpgrade && (
        <Card>
          <Text strong>{t('english.shadow.upgrade_suggest', { band: bandLabel(t, suggested) })}</Text>
          <View style={styles.row}>
            <Button
              kind="quiet"
              label={t('english.shadow.upgrade_no')}
              onPress={() => setDeclined(true)}
              style={styles.grow}
            />
            <Button
              label={t('english.shadow.upgrade_yes')}
              onPress={() => onUpgrade(suggested)}
              style={styles.grow}
            />
          </View>
        </Card>
      )}
      <Card title={t('english.shadow.done_rows')}>
        {set.rows.map(({ en }, index) => (
          <Row key={index} sentence={en} score={scores[index] && scoreOf(scores[index])} />
        ))}
      </Card>
      {onNextSet && <Button label={t('english.shadow.done_next')} onPress={onNextSet} />}
      <Button
        kind={onNextSet ? 'quiet' : 'filled'}
        label={t(isDrill ? 'english.shadow.done_back_drill' : 'english.shadow.done_back')}
        onPress={onLeave}
      />
      <TapShield />
    </>
  );
}

function Row({ sentence, score }: { sentence: string; score?: number }) {
  const grade = score === undefined ? undefined : gradeOf(score, UPGRADE_AVG);
  return (
    <View accessible style={styles.sentence}>
      <View style={styles.row}>
        <Text numberOfLines={1} style={styles.grow}>
          {sentence}
        </Text>
        <Text strong color={grade ?? 'textMuted'}>
          {score ?? '—'}
        </Text>
      </View>
      <Meter percent={score ?? 0} color={bars[grade ?? 'successText']} height={4} />
    </View>
  );
}

const styles = StyleSheet.create({
  score: { alignItems: 'center', gap: spacing.xs },
  row: { flexDirection: 'row', gap: spacing.md },
  grow: { flex: 1 },
  sentence: { gap: spacing.xs },
});

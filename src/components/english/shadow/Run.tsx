import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { runOf, setAvg, type Band, type ShadowScores, type ShadowSet } from '@/lib/english/shadow';
import { submitShadowRun } from '@/lib/english/shadowClient';
import { addRecentAverage } from '@/lib/english/shadowPlace';

import { Practice } from './Practice';
import { Summary } from './Summary';

interface RunProps {
  /** Give each run a key of its own. Its set has sentences. */
  set: ShadowSet;
  shelf: string;
  band: Band;
  title: string;
  /** Says where someone is, for a sentence that is counted from 1. */
  placeOf: (sentence: number) => string;
  start?: number;
  /** The sentence to go on with next time. */
  onPlace?: (sentence: number) => void;
  onLeave: () => void;
  /** Missing where no set follows. */
  onNextSet?: () => void;
  onUpgrade?: (band: Band) => void;
}

/** A set from the sentence at which it begins to its end, and how it went. */
export function Run(props: RunProps) {
  const { set, shelf, band, title, placeOf, start = 0, onPlace, onLeave, onNextSet, onUpgrade } = props;
  const { t } = useTranslation();
  const [index, setIndex] = useState(start);
  const [scores, setScores] = useState<ShadowScores>([]);
  const [recent, setRecent] = useState<readonly number[]>([]);
  const count = set.rows.length;
  const sentence = set.rows[index];

  function scoreAt(place: number, score: ShadowScores[number]) {
    setScores((before) => set.rows.map((_, each) => (each === place ? score : before[each])));
  }

  function goOn() {
    const isLast = index + 1 === count;
    onPlace?.(isLast ? 0 : index + 1);
    setIndex(index + 1);
    if (!isLast) return;
    submitShadowRun(runOf(set, shelf, band, scores)).catch(() => undefined);
    const average = setAvg(scores);
    if (set.focus === undefined && average > 0) void addRecentAverage(average).then(setRecent);
  }

  if (!sentence) {
    return (
      <ScrollScreen title={t('english.shadow.done_title')} onBack={onLeave}>
        <Summary
          set={set}
          scores={scores}
          band={band}
          recent={recent}
          onLeave={onLeave}
          onNextSet={onNextSet}
          onUpgrade={onUpgrade}
        />
      </ScrollScreen>
    );
  }
  return (
    <ScrollScreen title={title} subtitle={placeOf(index + 1)} onBack={onLeave}>
      <Progress count={count} current={index} />
      <Practice
        key={index}
        sentence={sentence}
        cardId={set.card?.id}
        isLast={index + 1 === count}
        onScore={(score) => scoreAt(index, score)}
        onNext={goOn}
      />
    </ScrollScreen>
  );
}

function Progress({ count, current }: { count: number; current: number }) {
  const { colors } = useTheme();
  const colorOf = (index: number) => {
    if (index < current) return colors.success;
    return index === current ? colors.primary : colors.borderStrong;
  };
  return (
    <View aria-hidden style={styles.strip}>
      {Array.from({ length: count }, (_, index) => (
        <View key={index} style={[styles.part, { backgroundColor: colorOf(index) }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', gap: spacing.xs },
  part: { flex: 1, height: 5, borderRadius: borderRadius.full },
});

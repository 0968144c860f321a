/*
 * Shows a grammar topic that unfolds into its points, from which a press leads to the point's own
 * page. Whether it is open is local to each card, and the points are asked for by a component that
 * exists only while the card is open. So a list of closed topics costs no requests for points.
 */
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { ListNotice } from '@/components/ui/ListNotice';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme, type ColorName } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { GrammarPointRow, GrammarTopic } from '@/lib/english/grammarClient';
import { useGrammarTopicPoints } from '@/lib/english/queries';
import { errorText } from '@/lib/http';

/** A grammar topic. A press shows its points, and how far the learner is with each. */
export function TopicCard({ topic }: { topic: GrammarTopic }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [isOpen, setOpen] = useState(false);
  // The slug stands in for an empty title. The count comes with the topic itself, so it can be
  // shown before the points are loaded.
  return (
    <Card style={styles.card}>
      <Pressable role="button" aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.row}>
        <View style={styles.grow}>
          <Text strong>{topic.title || topic.slug}</Text>
          <Text kind="note" color="textSecondary">
            {t('english.grammar.points', { count: topic.point_count })}
          </Text>
        </View>
        <Icon name={isOpen ? 'chevronDown' : 'chevronRight'} size={18} color={colors.textMuted} />
      </Pressable>
      {isOpen && <Points topicId={topic.id} />}
    </Card>
  );
}

/**
 * Being mounted on opening is what starts the query. Closing unmounts it, and the next opening
 * goes through the query's cache again.
 */
function Points({ topicId }: { topicId: number }) {
  const { t } = useTranslation();
  const { data: points, error, isFetching, refetch } = useGrammarTopicPoints(topicId);
  // Data is checked before the error, so points already loaded stay in sight if a later refresh
  // fails.
  if (!points) {
    // During a retry the old error may still be set. Counting it only when nothing is being
    // fetched takes the message and the retry button away while the new attempt runs.
    const failed = error && !isFetching;
    return (
      <ListNotice
        text={failed ? errorText(t, error) : undefined}
        onRetry={failed ? () => void refetch() : undefined}
      />
    );
  }
  if (points.length === 0) return <ListNotice text={t('english.grammar.empty')} />;
  return (
    <View>
      {points.map((point) => (
        <PointRow key={point.id} point={point} />
      ))}
    </View>
  );
}

/**
 * A state that isn't listed here yields undefined and falls through to the test of started in
 * PointRow.
 */
const dots: Record<string, ColorName> = { mastered: 'success', review_due: 'warning', learning: 'primary' };

function PointRow({ point: { id, title, state, started } }: { point: GrammarPointRow }) {
  const { colors } = useTheme();
  const router = useRouter();
  // A known state wins over started: "learning" gives primary even for a started point. With an
  // unlisted state, a started point gets success, and one not started gets the grey of the border.
  const dot = dots[state] ?? (started ? 'success' : undefined);
  return (
    <Pressable
      role="button"
      onPress={() => router.navigate({ pathname: '/english/grammar/point/[id]', params: { id } })}
      style={[styles.row, styles.point, { borderColor: colors.borderStrong }]}
    >
      <View style={[styles.dot, { backgroundColor: dot ? colors[dot] : colors.borderStrong }]} />
      <Text numberOfLines={2} style={styles.grow}>
        {title}
      </Text>
      <Icon name="chevronRight" size={18} color={colors.textMuted} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { gap: 0, paddingVertical: spacing.xs },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  grow: { flex: 1 },
  point: { minHeight: 48, borderTopWidth: StyleSheet.hairlineWidth },
  dot: { width: 10, height: 10, borderRadius: borderRadius.full },
});

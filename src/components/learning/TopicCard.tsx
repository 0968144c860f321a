/*
 * Shows a learning path in two sizes: a full card with goal, meter and extent, and a compact row
 * with the same percentage in its subtitle. Both take their percentage from `pctOf` and their
 * count of waiting reviews from `DueBadge`, so a path reads the same in either form. Presses are
 * passed straight on to the list card.
 */
import { StyleSheet, View, type PressableProps } from 'react-native';

import { Badge } from '@/components/ui/figures/Badge';
import { Meter } from '@/components/ui/figures/Meter';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { MasteryTopic } from '@/lib/learning/client';
import { dueCountOf, pctOf } from '@/lib/learning/groups';

import { TopicGlyph } from './TopicGlyph';

/**
 * Long press and press-out are optional and travel with `onPress` in the `touch` rest props. A
 * handler added here reaches `ListCard` without further changes.
 */
interface TopicProps extends Pick<PressableProps, 'onLongPress' | 'onPressOut'> {
  topic: MasteryTopic;
  onPress: () => void;
}

/** A path to go on with. */
export function TopicCard({ topic, ...touch }: TopicProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { name, metadata, map, session_count } = topic;
  const percent = pctOf(topic);
  // Joined with dots into one line that is cut when too long, so the number of sessions, being
  // last, is the first to go.
  const size = [
    t('assessment.plan_modules', { count: map.modules.length }),
    t('dom_core.teacher.knowledge_points_count', { n: map.counts.total }),
    t('learning.n_sessions', { count: session_count }),
  ];
  return (
    <ListCard
      leading={<TopicGlyph emoji={metadata.emoji} color="primary" />}
      title={name}
      subtitle={metadata.goal}
      {...touch}
    >
      <View style={styles.row}>
        <Meter
          percent={percent}
          color={percent >= 100 ? colors.success : colors.primary}
          height={8}
          style={styles.grow}
        />
        <Text kind="note" strong>{`${percent}%`}</Text>
      </View>
      <View style={styles.row}>
        <Text numberOfLines={1} kind="caption" color="textSecondary" style={styles.grow}>
          {size.join(' · ')}
        </Text>
        <DueBadge topic={topic} />
      </View>
    </ListCard>
  );
}

/**
 * Has no meter: the glyph is in the secondary color, and progress is given as mastered points out
 * of the total, followed by the percentage.
 */
export function TopicRow({ topic, ...touch }: TopicProps) {
  const { counts } = topic.map;
  return (
    <ListCard
      leading={<TopicGlyph emoji={topic.metadata.emoji} color="textSecondary" />}
      title={topic.name}
      subtitle={`${counts.mastered}/${counts.total} · ${pctOf(topic)}%`}
      right={<DueBadge topic={topic} />}
      {...touch}
    />
  );
}

/** How many reviews wait. */
function DueBadge({ topic }: { topic: MasteryTopic }) {
  const { t } = useTranslation();
  const due = dueCountOf(topic);
  // No badge at zero, so that a bell always means something is waiting.
  if (due === 0) return null;
  return <Badge icon="bell" label={`${due} ${t('dom_ws.due_short')}`} tone="warning" />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginTop: spacing.xs },
  grow: { flex: 1 },
});

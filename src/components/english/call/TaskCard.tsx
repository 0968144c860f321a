/*
 * Shows the progress of a call's tasks in three parts: a count, a row of bars and the goal of the
 * task at hand. The parent owns the state and passes indexes into the task list, so the bars, the
 * done list and the current place must refer to the same order. The card computes nothing beyond
 * matching those indexes.
 */
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { SceneCard } from '@/lib/english/speakingClient';

interface TaskCardProps {
  /**
   * Their order matters, since done and current point into it by index.
   */
  tasks: SceneCard['task_points'];
  /**
   * Indexes from 0, not task ids. The count shown is this list's length, so an index given twice
   * would be counted twice.
   */
  done: readonly number[];
  /** The place of the first that is still to be done, or -1. */
  current: number;
}

/** What the talk should bring, and how much of it is done. */
export function TaskCard({ tasks, done, current }: TaskCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The style of the current bar comes last in its array and so wins over the done colour. With 4
  // tasks, done [0] and current 1, the count gets 1 and 4, bar 0 is filled, bar 1 is outlined, and
  // the goal stands beside the number 2. With current -1 no bar is outlined and the goal row is
  // left out.
  return (
    <Card style={styles.card}>
      <View style={styles.row}>
        <Text kind="note" strong style={styles.grow}>
          {t('english.call.task_points')}
        </Text>
        <Text kind="note" color="textSecondary">
          {t('english.call.task_progress', { a: done.length, b: tasks.length })}
        </Text>
      </View>
      <View aria-hidden style={styles.row}>
        {tasks.map((_, index) => (
          <View
            key={index}
            style={[
              styles.bar,
              { backgroundColor: done.includes(index) ? colors.primary : colors.borderStrong },
              index === current && {
                backgroundColor: colors.infoSoft,
                borderColor: colors.primary,
                borderWidth: 1,
              },
            ]}
          />
        ))}
      </View>
      {current >= 0 && (
        <View style={styles.row}>
          <View style={[styles.number, { backgroundColor: colors.infoSoft }]}>
            <Text kind="caption" strong color="infoText">
              {current + 1}
            </Text>
          </View>
          <Text numberOfLines={2} style={styles.grow}>
            {tasks[current]?.goal || t('english.call.task_free')}
          </Text>
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm, padding: spacing.md },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
  bar: { flex: 1, height: 6, borderRadius: borderRadius.full },
  number: {
    minWidth: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
});

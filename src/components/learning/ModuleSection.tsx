/*
 * Draws one module of a path as a card that folds out. From the numbers of the module it works out
 * a percentage, then from that a tone, and the tone alone decides the badge's text, its style and
 * the color of the meter, so these three cannot disagree. The open state lives in each card, so
 * several can be open at once. A press on a point goes to the caller with the point's id.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Badge } from '@/components/ui/figures/Badge';
import { Meter } from '@/components/ui/figures/Meter';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, toneColors, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { KnowledgePoint, MasteryModule } from '@/lib/learning/client';

/**
 * The index wraps around the list: with ten entries, the module at index 10 gets the first emoji
 * again. Changing the order here changes the picture of existing modules.
 */
const emoji = ['🌊', '📐', '🔄', '⚛️', '🔬', '💡', '🧲', '🌟', '🎯', '📊'];

interface ModuleSectionProps {
  module: MasteryModule;
  /** Its place among the others, which chooses its emoji. */
  index: number;
  onOpenKp: (id: string) => void;
}

/** A module of a learning path. A press shows its knowledge points. */
export function ModuleSection({ module, index, onOpenKp }: ModuleSectionProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Starts closed, and is lost when the card is unmounted.
  const [isOpen, setOpen] = useState(false);
  const { name, total, mastered, knowledge_points } = module;
  // Three of eight points mastered is 37.5, shown as 38%. A module without points stays at 0 and
  // avoids a division by zero.
  const percent = total > 0 ? Math.round((mastered / total) * 100) : 0;
  // A point in learning is enough to count as begun, so a module can be in progress while its
  // meter still stands at 0%.
  const isBegun = mastered > 0 || knowledge_points.some(({ status }) => status === 'learning');
  // The order matters: a finished module is also a begun one, so the full percentage has to be
  // tested first.
  const tone = percent >= 100 ? 'good' : isBegun ? 'busy' : 'quiet';
  const state = {
    good: '100%',
    busy: t('learning.section_in_progress'),
    quiet: t('learning.not_started'),
  }[tone];

  return (
    <Card>
      <Pressable role="button" aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.head}>
        <View style={styles.row}>
          <View aria-hidden style={[styles.tile, { backgroundColor: colors.infoSoft }]}>
            <Text kind="title">{emoji[index % emoji.length]}</Text>
          </View>
          <View style={styles.grow}>
            <Text numberOfLines={1} strong>
              {name}
            </Text>
            <Text kind="note" color="textSecondary">
              {t('dom_core.teacher.knowledge_points_count', { n: knowledge_points.length })}
            </Text>
          </View>
          <Badge label={state} tone={tone} />
        </View>
        <Meter percent={percent} color={colors[toneColors[tone].fill]} height={4} />
      </Pressable>
      {isOpen && (
        <View>
          {knowledge_points.map((point) => (
            <PointRow key={point.id} point={point} onPress={() => onOpenKp(point.id)} />
          ))}
        </View>
      )}
    </Card>
  );
}

/**
 * The row shows the point's own mastery, a share from 0 to 1, so 0.42 reads "42%". Icon and color
 * follow the status instead and are not derived from that number.
 */
function PointRow({ point, onPress }: { point: KnowledgePoint; onPress: () => void }) {
  const { colors } = useTheme();
  const { name, mastery, status } = point;
  // The keys must cover each status a point can have, as the lookup below has no fallback. `as
  // const` keeps the icon names as literals, which `Icon` needs for its type check.
  const look = {
    mastered: { icon: 'checkCircle', color: colors.success },
    learning: { icon: 'bookOpen', color: colors.primary },
    new: { icon: 'circle', color: colors.textMuted },
  } as const;
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={[styles.row, styles.point, { borderColor: colors.border }]}
    >
      <Icon name={look[status].icon} size={18} color={look[status].color} />
      <Text numberOfLines={1} style={styles.grow}>
        {name}
      </Text>
      <Text kind="note" color="textSecondary">{`${Math.round(mastery * 100)}%`}</Text>
      <Icon name="chevronRight" size={18} color={colors.textMuted} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing.md },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  tile: {
    width: 42,
    height: 42,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.md,
  },
  grow: { flex: 1 },
  point: { minHeight: 44, borderTopWidth: 1 },
});

/*
 * Draws one knowledge base as a card with a coloured sign, its name, its file count and last
 * indexing, and a found passage if there is one. The upper part opens the base and takes the long
 * press for the menu, while the foot holds the status badge and a separate button for asking. The
 * card keeps no data of its own: what it shows is worked out from the props on each render, and
 * presses go back to the parent through callbacks.
 */
import { StyleSheet, View } from 'react-native';

import { Badge } from '@/components/ui/figures/Badge';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useGestureSafeLongPress } from '@/components/ui/useGestureSafeLongPress';
import { useTranslation } from '@/i18n';
import type { KnowledgeBase } from '@/lib/knowledge/client';
import { baseState } from '@/lib/knowledge/status';
import { cut } from '@/lib/text';

/**
 * Pairs of icon and tile colour. `as const` keeps the icon names as literal types instead of plain
 * strings, so that a name can be checked against what Icon accepts.
 */
const signs = [
  ['albums', '#E8F0FE'],
  ['flask', '#E8F8ED'],
  ['calculator', '#FFF4E5'],
  ['book', '#F3E8FF'],
  ['search', '#FFE8E6'],
  ['target', '#E5F6FF'],
] as const;

interface BaseCardProps {
  base: KnowledgeBase;
  /** Its place in the list, which gives it its sign. */
  index: number;
  /** What was found in its files. */
  passage: string;
  onOpen: () => void;
  onAsk: () => void;
  /**
   * Without it the card has no long press at all.
   */
  onMenu?: () => void;
}

/** A press opens the base, a long one the menu of what can be done with it. */
export function BaseCard({ base, index, passage, onOpen, onAsk, onMenu }: BaseCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const onLongPress = useGestureSafeLongPress();
  const { name, document_count: n, last_indexed_at: time, status } = base;
  // May come back empty for a status with nothing to tell; the badge is then left out.
  const state = baseState(status);
  // The signs repeat after the sixth: index 7 gives 7 % 6 = 1, the flask. The sign belongs to the
  // place and not to the base, so a base that moves in the list gets another one. The fallback
  // covers an index that hits no entry, such as a negative one.
  const [icon, tile] = signs[index % signs.length] ?? signs[0];
  // A base that was never indexed has no time, and its empty entry is filtered out before joining,
  // so that no separator is left dangling.
  const about = [
    t('dom_misc.knowledge.documents_count', { n }),
    time && t('dom_misc.knowledge.last_indexed', { time }),
  ];

  // The button for asking stands beside the large press area and not inside it, so the two remain
  // separate buttons with their own labels. Spreading an undefined `onMenu` adds no props.
  return (
    <View style={[styles.card, { backgroundColor: colors.surface }]}>
      <Pressable role="button" onPress={onOpen} {...(onMenu && onLongPress(onMenu))} style={styles.base}>
        <View style={[styles.sign, { backgroundColor: tile }]}>
          <Icon name={icon} size={22} color={colors.primary} />
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={1} strong>
            {name}
          </Text>
          <Text kind="note" color="textSecondary">
            {about.filter(Boolean).join(' · ')}
          </Text>
          {passage ? (
            <View style={styles.passage}>
              <Icon name="document-text-outline" size={14} color={colors.textSecondary} style={styles.mark} />
              <Text numberOfLines={2} kind="note" color="textSecondary" style={styles.found}>
                {cut(passage, 100)}
              </Text>
            </View>
          ) : null}
        </View>
      </Pressable>
      <View style={styles.foot}>
        {state && <Badge label={t(state.label)} tone={state.tone} />}
        <Pressable
          role="button"
          aria-label={t('dom_misc.knowledge.ask_named_kb', { name })}
          onPress={onAsk}
          style={styles.ask}
        >
          <View style={[styles.pill, { backgroundColor: colors.infoSoft }]}>
            <Icon name="messageCircle" size={15} color={colors.infoText} />
            <Text kind="note" strong color="infoText">
              {t('dom_misc.knowledge.ask')}
            </Text>
          </View>
        </Pressable>
      </View>
    </View>
  );
}

/**
 * The left padding of `foot` adds up the 44 of the sign, the padding of the card and the gap after
 * the sign. Whoever changes one of these in `base` or `sign` has to change it there too.
 */
const styles = StyleSheet.create({
  card: { borderRadius: borderRadius.base, ...shadows.card },
  base: {
    flexDirection: 'row',
    gap: spacing.md,
    padding: spacing.md,
    paddingBottom: 0,
    borderRadius: borderRadius.base,
  },
  sign: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.md,
  },
  texts: { flex: 1, gap: 2 },
  passage: { flexDirection: 'row', gap: spacing.xs, marginTop: 2 },
  // Level with the first line.
  mark: { marginTop: 3 },
  found: { flex: 1 },
  // In line with the texts.
  foot: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 44 + 2 * spacing.md,
    paddingRight: spacing.md,
  },
  ask: { minWidth: 44, minHeight: 44, justifyContent: 'center', marginLeft: 'auto' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: spacing.md,
    paddingVertical: 5,
    borderRadius: borderRadius.full,
  },
});

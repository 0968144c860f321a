/*
 * Shows four tiles, one for each kind of material, that lead to its screen and say how many there
 * are. The counts come from two queries, one for papers and one for the rest, and a tile can be
 * pressed before they arrive. What is known of the next paper changes only where the tile for
 * papers leads.
 */
import { useRouter, type Href } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation, type TextKey } from '@/i18n';
import type { AssignKind } from '@/lib/teacher/giving/assignments';
import { usePaperTotal, useTeacherResources } from '@/lib/teacher/giving/queries';

import { kindIcons } from './kinds';

/**
 * Describes a tile without its count, which is added when it is drawn, because it may not be
 * loaded yet.
 */
interface Tile {
  /**
   * Picks the icon and the count, and serves as the React key, so no two tiles may share one.
   */
  kind: AssignKind;
  /**
   * A text key, not a text: the tile translates it itself.
   */
  label: TextKey;
  /** Says how many there are. */
  counted: TextKey;
  href: Href;
}

/** What a teacher makes and gives out. `paper` is what is known of the next paper already. */
export function Materials({ paper }: { paper: { grade?: string; subject?: string } }) {
  const { t } = useTranslation();
  const { data: total } = usePaperTotal();
  const { data: resources } = useTeacherResources();
  // Built on each render because the first link depends on `paper`. With a grade of '7' and no
  // subject it opens '/exams/new' with that grade as a parameter; with neither, it opens the list
  // at '/exams'.
  const tiles: Tile[] = [
    {
      kind: 'exam',
      label: 'teacher.mat_exams',
      counted: 'teacher.cnt_papers',
      href: paper.grade || paper.subject ? { pathname: '/exams/new', params: paper } : '/exams',
    },
    {
      kind: 'mastery',
      label: 'teacher.tab_mastery',
      counted: 'teacher.cnt_plans',
      href: '/learning',
    },
    { kind: 'kb', label: 'teacher.tab_kb', counted: 'teacher.cnt_kbs', href: '/knowledge' },
    { kind: 'book', label: 'teacher.tab_book', counted: 'teacher.cnt_books', href: '/books' },
  ];
  // Papers have a total of their own, while the other kinds are counted by the length of their
  // lists. Before its query has data, a kind gives undefined, and `?? undefined` at the call turns
  // a `null` into the same.
  const countOf = (kind: AssignKind) => (kind === 'exam' ? total : resources?.[kind].length);

  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <Text role="heading" aria-level={2} kind="note" strong color="textSecondary">
          {t('teacher.materials_title')}
        </Text>
        <Text kind="caption" color="textSecondary">
          {t('teacher.materials_hint')}
        </Text>
      </View>
      <View style={styles.grid}>
        {tiles.map((tile) => (
          <MaterialTile key={tile.kind} {...tile} count={countOf(tile.kind) ?? undefined} />
        ))}
      </View>
    </View>
  );
}

/**
 * Only an undefined `count` leaves the line blank; a count of 0 is shown as a number. The blank is
 * a space, so the line keeps its height and the tile doesn't jump when the number comes in.
 */
function MaterialTile({ kind, label, counted, href, count }: Tile & { count: number | undefined }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  return (
    <Pressable
      role="button"
      onPress={() => router.navigate(href)}
      style={[styles.tile, { backgroundColor: colors.surface }]}
    >
      <View style={styles.top}>
        <View style={[styles.sign, { backgroundColor: colors.infoSoft }]}>
          <Icon name={kindIcons[kind]} color={colors.primary} />
        </View>
        <Icon name="chevronRight" size={18} color={colors.textMuted} />
      </View>
      <Text strong>{t(label)}</Text>
      {/* Holds its place until the number is there. */}
      <Text kind="note" color="textSecondary">
        {count === undefined ? ' ' : t(counted, { n: count })}
      </Text>
    </Pressable>
  );
}

/**
 * With a basis of 45%, two tiles take 90% of a row and a third no longer fits, so the four wrap
 * into pairs. `flexGrow` then shares out what the gap leaves over.
 */
const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  head: { paddingHorizontal: spacing.xs },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  tile: {
    flexGrow: 1,
    flexBasis: '45%',
    gap: 2,
    padding: spacing.base,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  top: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginBottom: spacing.sm,
  },
  sign: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.md,
  },
});

/*
 * Shows word banks under the headings of their groups and reports which one is pressed. The axis
 * steers the whole look: it is used for grouping, picks grid or rows, words the count, and decides
 * what a card holds. The choice itself lives with the parent, which passes the chosen id down and
 * gets the bank back through onChoose.
 */
import { StyleSheet, View } from 'react-native';

import { EmptyState } from '@/components/ui/EmptyState';
import { Badge } from '@/components/ui/figures/Badge';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Rows } from '@/components/ui/Rows';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation, type Translate } from '@/i18n';
import { groupBanks, type BankAxis } from '@/lib/english/banks';
import type { WordBank } from '@/lib/english/client';
import { firstCharacters } from '@/lib/text';

/** Ground and letter of the banks' tiles, in turn. */
const tiles = [
  { ground: '#E8F8ED', ink: '#1B8C3A' },
  { ground: '#E8F0FE', ink: '#3E6BC8' },
  { ground: '#F0EBFB', ink: '#7C5CD6' },
  { ground: '#FFF4E5', ink: '#B45309' },
  { ground: '#E3F6F8', ink: '#0E9FAC' },
];

interface BankGroupsProps {
  banks: readonly WordBank[];
  axis: BankAxis;
  /**
   * A string, while a bank's id is turned into one before comparing. Undefined matches no bank.
   */
  chosenId: string | undefined;
  onChoose: (bank: WordBank) => void;
}

/** The word banks of one list, by their groups: scenes as small cards, all others as rows. */
export function BankGroups({ banks, axis, chosenId, onChoose }: BankGroupsProps) {
  const { t } = useTranslation();
  const groups = groupBanks(banks, axis);
  // Without groups there would be nothing at all on the screen, so a notice takes their place.
  if (groups.length === 0) return <EmptyState icon="bookOpen" text={t('english.home.empty_bank')} />;

  // The groups are joined again so that places run on from one to the next. With groups of 3 and 4
  // banks, the second group begins at place 3 rather than at 0, and its tiles don't repeat the
  // first group's colours from the start.
  const order = groups.flatMap((group) => group.banks);
  // A group without a label gets no heading, and so no count either.
  return groups.map((group, index) => (
    <View key={index} style={styles.group}>
      {group.label ? (
        <Text role="heading" kind="note" strong color="textSecondary">
          {`${group.label} · ${countText(t, axis, group.banks.length)}`}
        </Text>
      ) : null}
      <View style={axis === 'scene' ? styles.grid : styles.rows}>
        <Rows items={group.banks}>
          {(bank) => (
            <BankCard
              key={bank.id}
              bank={bank}
              axis={axis}
              place={order.indexOf(bank)}
              isChosen={String(bank.id) === chosenId}
              onPress={() => onChoose(bank)}
            />
          )}
        </Rows>
      </View>
    </View>
  ));
}

interface BankCardProps {
  bank: WordBank;
  axis: BankAxis;
  /** Among all banks of the list, which gives the tile its colours. */
  place: number;
  /**
   * Draws the border in the primary colour. Rows also get a badge, while scenes say it in their
   * text.
   */
  isChosen: boolean;
  onPress: () => void;
}

/**
 * Three looks by axis: a scene stacks tile and texts and has no arrow, "standard" is a row without
 * a tile, and any other axis is a row with both tile and arrow.
 */
function BankCard({ bank, axis, place, isChosen, onPress }: BankCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const isScene = axis === 'scene';
  // The remainder starts the colours over after the last: with 5 tiles, place 7 takes the one at
  // index 2.
  const tile = tiles[place % tiles.length];
  // The tile shows the first character of the trimmed title, or 词 if that leaves nothing. Its text
  // may grow by 1.3 at most with the system's font size, because the tile has a fixed size of 42.
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={[
        styles.card,
        isScene && styles.scene,
        { backgroundColor: colors.surface, borderColor: isChosen ? colors.primary : colors.border },
      ]}
    >
      {axis !== 'standard' && (
        <View aria-hidden style={[styles.tile, { backgroundColor: tile?.ground }]}>
          <Text maxFontSizeMultiplier={1.3} kind="heading" style={{ color: tile?.ink }}>
            {firstCharacters(bank.title.trim(), 1) || '词'}
          </Text>
        </View>
      )}
      <View style={styles.texts}>
        <Text numberOfLines={isScene ? 2 : 1} strong>
          {bank.title || bank.slug}
        </Text>
        <Text kind="note" color="textSecondary">
          {isScene ? sceneText(t, bank, isChosen) : progressText(t, bank)}
        </Text>
      </View>
      {isChosen && !isScene && (
        <Badge
          label={t('english.home.learning_badge')}
          tone={{ color: '#FFF', background: colors.primary }}
        />
      )}
      {!isScene && <Icon name="chevronRight" size={18} color={colors.textMuted} />}
    </Pressable>
  );
}

/**
 * Any axis but "scene" is counted as banks.
 */
function countText(t: Translate, axis: BankAxis, n: number): string {
  return t(axis === 'scene' ? 'english.home.group_count_scenes' : 'english.home.group_count_banks', { n });
}

/**
 * A scene's card has no badge, so the learning mark is joined to the word count here.
 */
function sceneText(t: Translate, { word_count }: WordBank, isChosen: boolean): string {
  const words = t('english.home.words_total', { count: word_count });
  return isChosen ? `${words} · ${t('english.home.learning_badge')}` : words;
}

/**
 * A missing learned figure means that progress isn't known, so the total stands alone. A learned
 * of 0 is a real figure and gives the full progress text, which is why the test is for undefined.
 */
function progressText(t: Translate, { word_count, learned, mastered }: WordBank): string {
  if (learned === undefined) return t('english.home.words_total', { count: word_count });
  return t('english.home.bank_progress', { total: word_count, count: word_count, learned, mastered });
}

/**
 * With a basis of 45% a third scene can't fit in the row and wraps. Growing then fills the
 * remaining width, so a last scene without a neighbour spans the whole row.
 */
const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  rows: { gap: spacing.sm },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  card: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  // Two side by side.
  scene: { flexBasis: '45%', flexGrow: 1, flexDirection: 'column', alignItems: 'flex-start' },
  tile: {
    width: 42,
    height: 42,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.md,
  },
  texts: { flexShrink: 1, flexGrow: 1, gap: 2 },
});

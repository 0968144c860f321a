/*
 * Offers the questions of HOME_STARTERS in two layouts: rows below one another, or chips in a line
 * that scrolls sideways. Both run over the same list and hand onAsk the translated text, so the
 * question passed on is the one that was shown. Sizes come from useHomeMetrics.
 */
import { ScrollView, StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { HOME_STARTERS } from '@/lib/capabilities';

import { useHomeMetrics } from './useHomeMetrics';

interface StartersProps {
  /** Gets the question in the person's language. */
  onAsk: (question: string) => void;
}

/** The starters as rows, for someone who has no chats yet. */
export function StarterRows({ onAsk }: StartersProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { row } = useHomeMetrics();

  // The icon's box has no size of its own: it is the glyph plus 7 of padding on each side. With
  // row.icon at 50 the glyph is 33, the box 47 and its corner radius 21.
  return (
    <View style={styles.rows}>
      {HOME_STARTERS.map(({ key, icon }) => (
        <PressableScale
          key={key}
          onPress={() => onAsk(t(key))}
          style={[styles.row, { minHeight: row.height, backgroundColor: colors.surface }]}
        >
          <View style={[styles.icon, { borderRadius: 0.42 * row.icon, backgroundColor: colors.infoSoft }]}>
            <Icon name={icon} size={0.66 * row.icon} color={colors.primary} />
          </View>
          <Text size={row.title} style={styles.text}>
            {t(key)}
          </Text>
          <Icon name="chevronRight" size={18} color={colors.textMuted} />
        </PressableScale>
      ))}
    </View>
  );
}

/** The same in one line, below the chats. */
export function StarterChips({ onAsk }: StartersProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { chip, padX } = useHomeMetrics();

  // The negative margin takes the strip out over the side padding of its parent, and the same
  // padding inside puts the first chip back in line. With padX at 16 the strip is 32 wider, yet
  // the first chip starts where it would have. Without this, chips would be cut off at the padding
  // while scrolling. The limit of 1.3 on font scaling is there because the chip's height is fixed.
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={{ marginHorizontal: -padX }}
      contentContainerStyle={[styles.chips, { paddingHorizontal: padX }]}
    >
      {HOME_STARTERS.map(({ key, icon }) => (
        <PressableScale key={key} onPress={() => onAsk(t(key))} style={styles.chipTarget}>
          <View style={[styles.chip, { backgroundColor: colors.surface }]}>
            <Icon name={icon} size={15} color={colors.primary} />
            <Text
              numberOfLines={1}
              maxFontSizeMultiplier={1.3}
              size={chip}
              color="textSecondary"
              style={styles.text}
            >
              {t(key)}
            </Text>
          </View>
        </PressableScale>
      ))}
    </ScrollView>
  );
}

/**
 * In a row, flex on text pushes the chevron to the end; in a chip, the text is cut once the chip
 * reaches the 240 of its target. A chip of 36 in a target of 44 leaves 4 to press above and below.
 */
const styles = StyleSheet.create({
  rows: { gap: spacing.sm },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.sm,
    paddingHorizontal: 14,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  icon: { padding: 7 },
  text: { flex: 1, fontWeight: fontWeight.medium },
  chips: { gap: spacing.sm },
  // Taller than the chip that shows, for the finger.
  chipTarget: { maxWidth: 240, height: 44, justifyContent: 'center' },
  chip: {
    height: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    borderRadius: borderRadius.full,
    ...shadows.sm,
  },
});

import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface ChapterRowProps {
  number: number;
  title: string;
  /** Stands below the title. */
  note?: string;
  /** What a press does. */
  icon: IconName;
  onPress: () => void;
}

/** A chapter of a book, planned or written. */
export function ChapterRow({ number, title, note, icon, onPress }: ChapterRowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Pressable role="button" onPress={onPress} style={[styles.row, { backgroundColor: colors.surface }]}>
      <View style={[styles.number, { backgroundColor: colors.infoSoft }]}>
        <Text kind="note" strong color="primary" maxFontSizeMultiplier={1.3}>
          {number}
        </Text>
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={2} strong>
          {title || t('common.untitled')}
        </Text>
        {note ? (
          <Text numberOfLines={1} kind="note" color="textSecondary">
            {note}
          </Text>
        ) : null}
      </View>
      <Icon name={icon} size={18} color={colors.textMuted} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  number: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  texts: { flex: 1, gap: 2 },
});

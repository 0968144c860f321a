/*
 * Draws a bar with four equal cells that lead to the areas of English learning. Three of them
 * navigate to fixed routes by themselves. The words cell instead runs a callback from the parent,
 * which knows the bank to learn from, and it is highlighted as the main one.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface EntryBarProps {
  /** Missing until there is a bank to learn from. */
  onWords?: () => void;
}

/** The four areas of English learning. */
export function EntryBar({ onWords }: EntryBarProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();

  // A plain function that returns elements, not a component, so it needs no props type and must
  // not call hooks. A cell without a handler is disabled but keeps its place and colours, so the
  // bar doesn't shift when onWords arrives. Labels shrink to stay on one line, since a quarter of
  // the width is little room for a longer word.
  const cell = (icon: IconName, label: string, onPress?: () => void, isMain = false) => (
    <Pressable
      role="button"
      disabled={!onPress}
      onPress={onPress}
      style={[styles.cell, isMain && { backgroundColor: colors.infoSoft }]}
    >
      <Icon name={icon} size={22} color={isMain ? colors.primary : colors.textSecondary} />
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        kind="note"
        strong={isMain}
        centered
        color={isMain ? 'primary' : 'textSecondary'}
      >
        {label}
      </Text>
    </Pressable>
  );

  // Just the first cell passes true for isMain and may lack its handler; the others can be pressed
  // from the start.
  return (
    <View style={[styles.bar, { backgroundColor: colors.surface }]}>
      {cell('bookOpen', t('english.entry.words'), onWords, true)}
      {cell('clipboardList', t('english.entry.grammar'), () => router.navigate('/english/grammar'))}
      {cell('headset', t('english.entry.speaking'), () => router.navigate('/english/speaking'))}
      {cell('barChart', t('english.entry.report'), () => router.navigate('/english/stats'))}
    </View>
  );
}

/**
 * The equal flex shares the width evenly, whatever the length of the labels.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    gap: spacing.xs,
    padding: spacing.sm,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  cell: {
    flex: 1,
    minHeight: 64,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    paddingVertical: spacing.sm,
    borderRadius: borderRadius.md,
  },
});

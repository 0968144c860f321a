import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n';

import { Icon } from './Icon';
import { Pressable } from './Pressable';
import { borderRadius, useTheme } from './theme';

interface RowMenuButtonProps {
  onPress: () => void;
  /** Names the row for screen readers, where several rows have such a button. */
  label?: string;
}

export function RowMenuButton({ onPress, label }: RowMenuButtonProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <Pressable role="button" aria-label={label ?? t('common.more')} onPress={onPress} style={styles.target}>
      {({ pressed }) => (
        <View style={[styles.circle, pressed && { backgroundColor: colors.surfaceLight }]}>
          <Icon name="ellipsis" size={18} color={colors.textSecondary} />
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // The target reaches beyond the circle, which alone takes room in the row.
  target: { width: 44, height: 44, margin: -6, alignItems: 'center', justifyContent: 'center' },
  circle: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
});

import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { borderRadius, fontSize, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { useAppleOffered } from './useAppleOffered';

/** Nothing at all where the device knows no Apple accounts. */
export function AppleButton({ disabled, onPress }: { disabled: boolean; onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  if (!useAppleOffered()) return null;

  return (
    <View style={styles.area}>
      <Text style={[styles.caption, { color: colors.textSecondary }]}>
        {t('dom_tabs.other_login_methods')}
      </Text>
      <Pressable
        role="button"
        aria-label={t('auth.apple')}
        disabled={disabled}
        onPress={onPress}
        style={({ pressed }) => [styles.button, (pressed || disabled) && styles.dimmed]}
      >
        <Icon name="apple" size={24} color="#FFF" />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  area: { alignItems: 'center', gap: spacing.md },
  caption: { fontSize: fontSize.sm },
  button: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
    backgroundColor: '#000',
  },
  dimmed: { opacity: 0.6 },
});

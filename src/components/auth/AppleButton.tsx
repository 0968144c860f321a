import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { useAppleOffered } from './useAppleOffered';

/** Nothing at all where the device knows no Apple accounts. */
export function AppleButton({ disabled, onPress }: { disabled: boolean; onPress: () => void }) {
  const { t } = useTranslation();
  if (!useAppleOffered()) return null;

  return (
    <View style={styles.area}>
      <Text kind="note" color="textSecondary">
        {t('dom_tabs.other_login_methods')}
      </Text>
      <Pressable
        role="button"
        aria-label={t('auth.apple')}
        disabled={disabled}
        onPress={onPress}
        style={[styles.button, disabled && styles.dimmed]}
      >
        <Icon name="apple" size={24} color="#FFF" />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  area: { alignItems: 'center', gap: spacing.md },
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

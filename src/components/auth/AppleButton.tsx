import { StyleSheet, View } from 'react-native';

import { IconButton } from '@/components/ui/IconButton';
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
      <IconButton
        icon="apple"
        label={t('auth.apple')}
        size={24}
        color="white"
        disabled={disabled}
        onPress={onPress}
        style={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  area: { alignItems: 'center', gap: spacing.md },
  button: {
    width: 48,
    height: 48,
    borderRadius: borderRadius.full,
    backgroundColor: '#000',
  },
});

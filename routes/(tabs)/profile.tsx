import { useRouter } from 'expo-router';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Button } from '@/components/ui/Button';
import { ListCard } from '@/components/ui/ListCard';
import { MenuRow, MenuSection } from '@/components/ui/Menu';
import { fontSize, spacing, useTheme } from '@/components/ui/theme';
import { switchLanguage, useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { resolveDisplayName, useAuth } from '@/lib/session';
import { initial } from '@/lib/text';
import { appVersion } from '@/platform/app';

export default function ProfileScreen() {
  const { t, language } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const router = useRouter();
  const { status, logout } = useAuth();
  const name = resolveDisplayName(t, status);

  async function confirmLogout() {
    const confirmed = await dialog.confirm({
      title: t('profile.logout_title'),
      message: t('profile.logout_message'),
      confirmText: t('common.logout'),
      destructive: true,
    });
    if (confirmed) await logout();
  }

  return (
    <ScrollView
      style={{ backgroundColor: colors.background }}
      contentContainerStyle={[styles.content, { paddingTop: insets.top + spacing.lg }]}
    >
      <ListCard avatar={initial(name)} title={name} />
      <MenuSection>
        <MenuRow
          icon="shield-checkmark"
          label={t('dom_tabs.section_account_security')}
          onPress={() => router.push('/(modal)/account-security')}
        />
        <MenuRow
          icon="language-outline"
          label={t('dom_tabs.language')}
          subtitle={t(language === 'zh' ? 'dom_tabs.lang_en' : 'dom_tabs.lang_zh')}
          onPress={() => void switchLanguage(language === 'zh' ? 'en' : 'zh')}
        />
      </MenuSection>
      <View style={styles.foot}>
        <Text style={[styles.version, { color: colors.textMuted }]}>
          {t('dom_tabs.version_label', { version: appVersion || '--' })}
        </Text>
        <Button kind="quiet" destructive label={t('common.logout')} onPress={() => void confirmLogout()} />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.lg, padding: spacing.base },
  foot: { gap: spacing.base },
  version: { fontSize: fontSize.sm, textAlign: 'center' },
});

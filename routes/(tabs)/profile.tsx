import { useFocusEffect, useRouter } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { MenuLink } from '@/components/frame/MenuLink';
import { Counters } from '@/components/profile/Counters';
import { UserCard } from '@/components/profile/UserCard';
import { Button } from '@/components/ui/Button';
import { MenuRow, MenuSection } from '@/components/ui/Menu';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { readableWidth, spacing, useTheme } from '@/components/ui/theme';
import { switchLanguage, useTranslation } from '@/i18n';
import { useRealnameStatus } from '@/lib/compliance';
import { dialog } from '@/lib/dialog';
import { hasSentAll } from '@/lib/homework/kept';
import { useDistAccount } from '@/lib/partner/queries';
import { realnameSummary, youthSummary } from '@/lib/profile/summaries';
import { resolveDisplayName, useAuth } from '@/lib/session';
import { useReportOverview } from '@/lib/teacher/reports/queries';
import { refreshYouth, useYouthState } from '@/lib/youth';
import { appVersion } from '@/platform/app';

export default function ProfileScreen() {
  const { t, language } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const router = useRouter();
  const { status, logout } = useAuth();
  const isTeacher = status?.role === 'teacher';
  const youth = useYouthState();
  const realname = useRealnameStatus();
  const partner = useDistAccount();
  const programmes = partner.isSuccess ? partner.data : undefined;
  const roster = useReportOverview({ days: 1, enabled: isTeacher });
  const [isSending, setSending] = useState(false);
  useFocusEffect(refreshOnFocus);

  const realnameText = realnameSummary(t, realname.data);
  const rosterText = roster.isSuccess
    ? t('teacher.entry_subtitle', {
        students: roster.data.length,
        count: roster.data.length,
        active: roster.data.filter(({ active_days }) => active_days > 0).length,
      })
    : undefined;

  /** Signing out leaves nothing on this device, so what the server lacks goes there first. */
  async function confirmLogout() {
    setSending(true);
    const isSafe = await hasSentAll();
    setSending(false);
    const confirmed = await dialog.confirm({
      title: t('profile.logout_title'),
      message: t(isSafe ? 'profile.logout_message' : 'profile.logout_unsent'),
      confirmText: t('common.logout'),
      destructive: true,
    });
    if (confirmed) await logout();
  }

  return (
    <ScrollView
      style={{ backgroundColor: colors.background }}
      contentContainerStyle={[styles.content, { paddingTop: insets.top + spacing.base }]}
    >
      <UserCard name={resolveDisplayName(t, status)} standing={realnameText} />
      <Counters />

      {isTeacher && (
        <MenuSection title={t('teacher.section')}>
          <MenuLink
            icon="school-outline"
            label={t('teacher.center')}
            subtitle={rosterText}
            href="/(modal)/teacher"
          />
        </MenuSection>
      )}
      <MenuSection title={t('dom_tabs.section_account_security')}>
        <MenuLink
          icon="shield-checkmark"
          label={t('dom_tabs.section_account_security')}
          href="/(modal)/account-security"
        />
        <MenuLink icon="school" label={t('dom_hw.join_title')} href="/(modal)/homework/join" />
        {!youth.overseasExempt && (
          <MenuLink
            icon="person-checkmark-outline"
            label={t('dom_tabs.realname_title')}
            subtitle={realnameText ?? (realname.isPending ? '…' : undefined)}
            href="/(modal)/realname"
          />
        )}
        {!youth.overseasExempt && (
          <MenuLink
            icon="teenager-outline"
            label={t('dom_tabs.youth_mode')}
            subtitle={youthSummary(t, youth)}
            href="/(modal)/youth"
          />
        )}
        <MenuLink
          icon="server-outline"
          label={t('profile.memory_manage')}
          subtitle={t('dom_tabs.memory_manage_sub')}
          href="/(modal)/memory-manage"
        />
      </MenuSection>
      <MenuSection title={t('dom_tabs.section_help')}>
        <MenuLink icon="help-circle-outline" label={t('dom_tabs.user_guide')} href="/(modal)/help" />
        <MenuLink icon="headset" label={t('dom_tabs.online_support')} href="/(modal)/support" />
        <MenuLink
          icon="chatbubble-ellipses-outline"
          label={t('dom_tabs.feedback')}
          href="/(modal)/feedback"
        />
        <MenuLink icon="megaphone-outline" label={t('auth.complaint_report')} href="/(modal)/report" />
        <MenuRow
          icon="language-outline"
          label={t('dom_tabs.language')}
          subtitle={t(language === 'zh' ? 'dom_tabs.lang_en' : 'dom_tabs.lang_zh')}
          onPress={() => void switchLanguage(language === 'zh' ? 'en' : 'zh')}
        />
        <MenuLink
          icon="information-circle-outline"
          label={t('dom_tabs.about_app')}
          subtitle={t('dom_tabs.about_subtitle')}
          href="/settings/about"
        />
      </MenuSection>
      {programmes?.is_distributor && (
        <MenuSection title={t('dom_tabs.section_distribution')}>
          <MenuLink icon="cash-outline" label={t('distribution.center')} href="/(modal)/distribution" />
        </MenuSection>
      )}
      {programmes?.is_agent && (
        <MenuSection title={t('dom_tabs.section_agent')}>
          <MenuLink icon="people-outline" label={t('agent.center')} href="/(modal)/agent" />
        </MenuSection>
      )}

      <Pressable role="link" onPress={() => router.navigate('/settings/about')} style={styles.version}>
        <Text kind="note" color="textSecondary" centered>
          {t('dom_tabs.version_label', { version: appVersion || '--' })}
        </Text>
      </Pressable>
      <Button
        kind="quiet"
        destructive
        label={t('common.logout')}
        busy={isSending}
        onPress={() => void confirmLogout()}
      />
    </ScrollView>
  );
}

const refreshOnFocus = () => void refreshYouth();

const styles = StyleSheet.create({
  content: {
    ...readableWidth,
    gap: spacing.lg,
    padding: spacing.base,
  },
  version: { minHeight: 44, justifyContent: 'center' },
});

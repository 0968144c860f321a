import { MenuLink } from '@/components/frame/MenuLink';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { LoadingView } from '@/components/ui/LoadingView';
import { MenuSection, MenuSwitch } from '@/components/ui/Menu';
import { useTranslation } from '@/i18n';
import { useAccountStatus } from '@/lib/account/queries';
import { useRecommendations } from '@/lib/account/recommendations';
import { maskPhone } from '@/lib/phone';

export default function AccountSecurityScreen() {
  const { t } = useTranslation();
  const { data: account, isPending } = useAccountStatus();
  const recommendations = useRecommendations();

  const title = t('dom_safety.sec.title');
  if (isPending) {
    return (
      <ScrollScreen title={title}>
        <LoadingView />
      </ScrollScreen>
    );
  }

  // What the server did not tell is left open: every row works without it.
  const boundOrNot = (isBound: boolean) => t(isBound ? 'dom_safety.sec.bound' : 'distribution.unbound');

  return (
    <ScrollScreen title={title}>
      <MenuSection>
        <MenuLink
          icon="person-outline"
          label={t('profile.info_title')}
          subtitle={t('dom_safety.sec.profile_desc')}
          href="/(modal)/profile-info"
        />
        <MenuLink
          icon="lock-closed-outline"
          label={t('dom_safety.sec.change_password')}
          subtitle={
            account &&
            t(account.has_password ? 'dom_safety.sec.password_set' : 'dom_safety.sec.password_unset')
          }
          href="/(modal)/change-password"
        />
        <MenuLink
          icon="phone-portrait-outline"
          label={t('dom_safety.sec.change_phone')}
          subtitle={
            account?.phone
              ? t('dom_safety.sec.phone_bound', { phone: maskPhone(account.phone) })
              : account && boundOrNot(false)
          }
          href="/(modal)/change-phone"
        />
        <MenuLink
          icon="wechat"
          label={t('dom_safety.sec.wechat_bind')}
          subtitle={account && boundOrNot(account.has_wechat)}
          href="/(modal)/bind-wechat"
        />
      </MenuSection>
      <MenuSection>
        <MenuLink
          icon="server-outline"
          label={t('profile.memory_manage')}
          subtitle={t('dom_safety.sec.memory_desc')}
          href="/(modal)/memory-manage"
        />
        <MenuSwitch
          icon="sparkles"
          label={t('dom_safety.sec.personalized')}
          subtitle={t('dom_safety.sec.personalized_desc')}
          on={recommendations.on}
          onChange={recommendations.setOn}
        />
      </MenuSection>
      <MenuSection>
        <MenuLink
          destructive
          icon="trash"
          label={t('dom_safety.sec.delete_account')}
          subtitle={t('dom_safety.sec.delete_account_desc')}
          href="/(modal)/delete-account"
        />
      </MenuSection>
    </ScrollScreen>
  );
}

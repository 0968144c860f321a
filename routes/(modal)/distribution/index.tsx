import { useRouter } from 'expo-router';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { BalanceCard } from '@/components/partner/BalanceCard';
import { Members } from '@/components/partner/Members';
import { MenuRow, MenuSection } from '@/components/ui/Menu';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import { useDistMembership, useRecruitedTeachers } from '@/lib/partner/queries';

/** What a distributor has earned, and the way to all else of the programme. */
export default function DistributionCenterScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const account = useDistMembership();
  const recruits = account.data?.can_add_teacher ?? false;
  const { data: teachers } = useRecruitedTeachers(recruits);

  return (
    <ScrollScreen title={t('distribution.center')}>
      <Members programme="dist" account={account}>
        {(me) => (
          <>
            <BalanceCard {...me} />
            <MenuSection>
              <MenuRow
                icon="alipay"
                label={t('distribution.alipay_bind')}
                subtitle={t(me.alipay_bound ? 'distribution.bound' : 'distribution.unbound')}
                onPress={() => router.navigate('/(modal)/distribution/withdraw')}
              />
              <MenuRow
                icon="barChart"
                label={t('distribution.earnings_title')}
                onPress={() => router.navigate('/(modal)/distribution/earnings')}
              />
              <MenuRow
                icon="fileText"
                label={t('distribution.withdrawals_title')}
                onPress={() => router.navigate('/(modal)/distribution/withdrawals')}
              />
              <MenuRow
                icon="image"
                label={t('distribution.poster_title')}
                onPress={() => router.navigate('/(modal)/distribution/poster')}
              />
              {me.can_add_teacher && (
                <MenuRow
                  icon="users"
                  label={t('distribution.teachers.title')}
                  subtitle={teachers && t('distribution.teachers.recruited_n', { n: teachers.length })}
                  onPress={() => router.navigate('/(modal)/distribution/teachers')}
                />
              )}
            </MenuSection>
            <Text kind="note" color="textSecondary">
              {t('distribution.notice')}
            </Text>
          </>
        )}
      </Members>
    </ScrollScreen>
  );
}

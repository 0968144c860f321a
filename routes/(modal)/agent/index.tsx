import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { BalanceCard } from '@/components/partner/BalanceCard';
import { Members } from '@/components/partner/Members';
import { Card } from '@/components/ui/Card';
import { Stat } from '@/components/ui/figures/Stat';
import { IconNote } from '@/components/ui/IconNote';
import { MenuRow, MenuSection } from '@/components/ui/Menu';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { rateText, yuan } from '@/lib/partner/money';
import { useAgentMembership } from '@/lib/partner/queries';

/** What an agent and their distributors have earned, and the way to all else of the programme. */
export default function AgentCenterScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const account = useAgentMembership();
  return (
    <ScrollScreen title={t('agent.center')}>
      <Members programme="agent" account={account}>
        {(me) => (
          <>
            <BalanceCard {...me} />
            <Card>
              <View style={styles.row}>
                <Stat value={rateText(me.agent_rate_bp ?? 0)} label={t('agent.quota')} />
                <Stat value={me.distributor_count ?? 0} label={t('agent.distributors.title')} />
                <Stat value={`¥${yuan(me.gmv_cents)}`} label={t('agent.gmv')} />
              </View>
              {!me.enabled && (
                <IconNote icon="alertTriangle" color="warningText" text={t('agent.disabled_hint')} />
              )}
            </Card>
            <MenuSection>
              <MenuRow
                icon="alipay"
                label={t('distribution.alipay_bind')}
                subtitle={t(me.alipay_bound ? 'distribution.bound' : 'distribution.unbound')}
                onPress={() => router.navigate('/(modal)/agent/withdraw')}
              />
              <MenuRow
                icon="users"
                label={t('agent.distributors.title')}
                subtitle={
                  me.distributor_count !== null
                    ? t('agent.distributors.count_n', { n: me.distributor_count })
                    : undefined
                }
                onPress={() => router.navigate('/(modal)/agent/distributors')}
              />
              <MenuRow
                icon="barChart"
                label={t('agent.earnings_title')}
                onPress={() => router.navigate('/(modal)/agent/earnings')}
              />
              <MenuRow
                icon="fileText"
                label={t('agent.withdrawals_title')}
                onPress={() => router.navigate('/(modal)/agent/withdrawals')}
              />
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

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: spacing.sm } });

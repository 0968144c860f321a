import { Screen } from '@/components/frame/Screen';
import { Badge } from '@/components/ui/figures/Badge';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { CommissionEntry, Programme } from '@/lib/partner/client';
import { yuan } from '@/lib/partner/money';
import { programmeTexts } from '@/lib/partner/programmes';
import { useEarnings } from '@/lib/partner/queries';

import { PagedList } from './PagedList';
import { whenText } from './WithdrawalCard';

/** What each order has brought, or taken back. */
export function Earnings({ programme }: { programme: Programme }) {
  const { t } = useTranslation();
  return (
    <Screen title={t(programmeTexts[programme].earnings)}>
      <PagedList list={useEarnings(programme)} renderItem={(entry) => <CommissionCard entry={entry} />} />
    </Screen>
  );
}

function CommissionCard({ entry }: { entry: CommissionEntry }) {
  const { t } = useTranslation();
  const isClawed = entry.status === 'clawed';
  return (
    <ListCard
      title={entry.buyer_label}
      subtitle={`¥${yuan(entry.base_cents)} · ${whenText(entry.settled_at)}`}
      right={
        <>
          <Text kind="heading" color={isClawed ? 'dangerText' : 'primary'}>
            {`${isClawed ? '-' : ''}¥${yuan(entry.commission_cents)}`}
          </Text>
          <Badge
            label={t(isClawed ? 'distribution.status_clawed' : 'distribution.status_settled')}
            tone={isClawed ? 'bad' : 'good'}
          />
        </>
      }
    />
  );
}

import { Screen } from '@/components/frame/Screen';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import type { Programme, WithdrawalEntry } from '@/lib/partner/client';
import { yuan } from '@/lib/partner/money';
import { programmeTexts } from '@/lib/partner/programmes';
import { useCancelWithdrawal, useWithdrawals } from '@/lib/partner/queries';

import { PagedList } from './PagedList';
import { WithdrawalCard } from './WithdrawalCard';

/** All requests to be paid. One that still waits can be taken back. */
export function Withdrawals({ programme }: { programme: Programme }) {
  const { t } = useTranslation();
  const withdrawals = useWithdrawals(programme);
  const { mutateAsync: cancel } = useCancelWithdrawal(programme);

  function askToCancel({ id, amount_cents }: WithdrawalEntry) {
    const amount = `¥${yuan(amount_cents)}`;
    void dialog.confirm({
      title: t('distribution.confirm_cancel'),
      message: `${t('distribution.amount')} ${amount}`,
      cancelText: t('common.back'),
      confirmText: t('distribution.cancel'),
      destructive: true,
      action: () => cancel(id),
      // It may be told after another dialog has opened.
      explain: (error) => `${amount}: ${errorText(t, error)}`,
    });
  }

  return (
    <Screen title={t(programmeTexts[programme].withdrawals)}>
      <PagedList
        list={withdrawals}
        renderItem={(entry) => <WithdrawalCard entry={entry} onCancel={() => askToCancel(entry)} />}
      />
    </Screen>
  );
}

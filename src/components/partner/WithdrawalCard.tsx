import { Button } from '@/components/ui/Button';
import { Badge } from '@/components/ui/figures/Badge';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { ServerTime, WithdrawalEntry } from '@/lib/partner/client';
import { yuan } from '@/lib/partner/money';
import { momentText, readTime } from '@/lib/time';
import type { Tone } from '@/lib/tone';

const tones: Partial<Record<string, Tone>> = {
  pending: 'warning',
  approved: 'busy',
  paying: 'busy',
  paid: 'good',
  failed: 'bad',
  rejected: 'bad',
};

interface WithdrawalCardProps {
  entry: WithdrawalEntry;
  /** Offered while the request waits. */
  onCancel?: () => void;
}

/** One request to be paid, and what became of it. */
export function WithdrawalCard({ entry, onCancel }: WithdrawalCardProps) {
  const { t } = useTranslation();
  const { status, amount_cents, paid_at, created_at, reject_reason } = entry;
  return (
    <ListCard
      title={`¥${yuan(amount_cents)}`}
      subtitle={whenText(paid_at || created_at)}
      right={
        <>
          <Badge label={t(`distribution.status_${status}`, status)} tone={tones[status] ?? 'quiet'} />
          {status === 'pending' && onCancel && (
            <Button kind="link" destructive label={t('distribution.cancel')} onPress={onCancel} />
          )}
        </>
      }
    >
      {reject_reason ? (
        <Text kind="note" color="dangerText">
          {`${t('distribution.reject_reason')}: ${reject_reason}`}
        </Text>
      ) : null}
    </ListCard>
  );
}

/** What can't be read as a time is shown as it came. */
export function whenText(time: ServerTime): string {
  const date = readTime(time, 1e11);
  return date ? momentText(date) : String(time);
}

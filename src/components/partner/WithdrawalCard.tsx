import { Button } from '@/components/ui/Button';
import { Badge } from '@/components/ui/figures/Badge';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ServerTime, WithdrawalEntry } from '@/lib/partner/client';
import { yuan } from '@/lib/partner/money';
import { momentText, readTime } from '@/lib/time';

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
          <StatusBadge status={status} />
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

function StatusBadge({ status }: Pick<WithdrawalEntry, 'status'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const looks = new Map([
    ['pending', { color: colors.warningText, background: colors.warningSoft }],
    ['approved', { color: colors.infoText, background: colors.infoSoft }],
    ['paying', { color: colors.infoText, background: colors.infoSoft }],
    ['paid', { color: colors.successText, background: colors.successSoft }],
    ['failed', { color: colors.dangerText, background: colors.dangerSoft }],
    ['rejected', { color: colors.dangerText, background: colors.dangerSoft }],
  ]);
  const look = looks.get(status) ?? { color: colors.textSecondary, background: colors.inputBg };
  return <Badge label={t(`distribution.status_${status}`, status)} {...look} />;
}

/** What can't be read as a time is shown as it came. */
export function whenText(time: ServerTime): string {
  const date = readTime(time, 1e11);
  return date ? momentText(date) : String(time);
}

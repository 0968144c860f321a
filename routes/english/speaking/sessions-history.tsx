import { History } from '@/components/english/stats/History';
import { SpeakingRow } from '@/components/english/stats/HistoryRows';
import { useTranslation } from '@/i18n';
import { useCallHistory } from '@/lib/english/queries';

export default function SpeakingHistoryScreen() {
  const { t } = useTranslation();
  return (
    <History
      title={t('english.stats.sp_history')}
      history={useCallHistory()}
      count={(n) => t('english.stats.sp_history_sub', { n })}
      empty={t('english.stats.sp_empty')}
      icon="phone"
      renderRow={(row) => <SpeakingRow row={row} />}
    />
  );
}

import { History } from '@/components/english/stats/History';
import { ShadowRunListRow } from '@/components/english/stats/HistoryRows';
import { useTranslation } from '@/i18n';
import { useRunHistory } from '@/lib/english/queries';

export default function ShadowHistoryScreen() {
  const { t } = useTranslation();
  return (
    <History
      title={t('english.stats.sh_history')}
      history={useRunHistory()}
      count={(n) => t('english.stats.sh_history_sub', { n })}
      empty={t('english.stats.sh_empty')}
      icon="volume"
      renderRow={(row) => <ShadowRunListRow row={row} />}
    />
  );
}

import { NotLoaded } from '@/components/frame/Loaded';
import { Screen } from '@/components/frame/Screen';
import { useGoBack } from '@/components/frame/useGoBack';
import { EmptyView } from '@/components/ui/EmptyView';
import { useTranslation } from '@/i18n';
import { useFocusDrill } from '@/lib/english/queries';
import type { Band } from '@/lib/english/shadow';

import { Run } from './Run';

interface DrillProps {
  /** The sound that it practises. */
  focus: string;
  shelf: string;
  band: Band;
}

/** A few sentences that practise one sound. */
export function Drill({ focus, shelf, band }: DrillProps) {
  const { t } = useTranslation();
  const leave = useGoBack();
  const drill = useFocusDrill(shelf, focus);
  const title = t('english.shadow.drill_title', { focus });
  if (!drill.data || drill.data.length === 0) {
    return (
      <Screen title={title}>
        {drill.data ? (
          <EmptyView icon="target" message={t('english.shadow.drill_empty')} />
        ) : (
          <NotLoaded query={drill} message={t('common.loading')} />
        )}
      </Screen>
    );
  }
  const rows = drill.data;
  return (
    <Run
      set={{ focus, rows }}
      shelf={shelf}
      band={band}
      title={title}
      placeOf={(i) => t('english.shadow.drill_progress', { i, n: rows.length })}
      onLeave={leave}
    />
  );
}

import { Screen } from '@/components/frame/Screen';
import { EmptyView } from '@/components/ui/EmptyView';
import { useTranslation } from '@/i18n';

/** Where an address names no homework. */
export function NoTask({ title }: { title: string }) {
  const { t } = useTranslation();
  return (
    <Screen title={title}>
      <EmptyView icon="alertTriangle" message={t('dom_hw.err.not_found')} />
    </Screen>
  );
}

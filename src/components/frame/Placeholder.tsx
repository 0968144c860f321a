import { EmptyView } from '@/components/ui/EmptyView';
import { useTranslation, type TextKey } from '@/i18n';

import { Screen } from './Screen';

/** Stands where a screen is still to come: it names that screen and leads back. */
export function Placeholder({ title, isTab }: { title: TextKey; isTab?: boolean }) {
  const { t } = useTranslation();
  return (
    <Screen title={t(title)} isTab={isTab}>
      <EmptyView message={t('common.coming_soon')} />
    </Screen>
  );
}

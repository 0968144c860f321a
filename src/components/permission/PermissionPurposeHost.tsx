import { ConfirmDialog } from '@/components/ui/windows/ConfirmDialog';
import { useTranslation } from '@/i18n';
import { answerPurpose, usePurposeToExplain } from '@/lib/permission';

/** Shows what a permission is for before the system asks. Mounted once, at the root. */
export function PermissionPurposeHost() {
  const { t } = useTranslation();
  const kind = usePurposeToExplain();
  if (!kind) return null;

  return (
    <ConfirmDialog
      visible
      title={t(`permission.purpose_${kind}_title`)}
      message={t(`permission.purpose_${kind}_body`)}
      buttons={[
        { text: t('common.cancel'), style: 'cancel', onPress: () => answerPurpose(false) },
        { text: t('permission.purpose_continue'), onPress: () => answerPurpose(true) },
      ]}
    />
  );
}

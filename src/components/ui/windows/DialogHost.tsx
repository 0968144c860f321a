/*
 * Turns each entry of `openDialogs` into a `ConfirmDialog` and hands its buttons on to
 * `confirmDialog` and `closeDialog`. It holds no dialog state of its own: busy mark and failure
 * come from the entry, and a dialog disappears by leaving the list.
 */
import { useTranslation } from '@/i18n';
import { closeDialog, confirmDialog, openDialogs } from '@/lib/dialog';

import { ConfirmDialog, type DialogButton } from './ConfirmDialog';

/** Draws what `dialog` asks and tells. Mounted once, at the root. */
export function DialogHost() {
  const { t } = useTranslation();
  const dialogs = openDialogs.useValue();

  return dialogs.map((asked) => {
    const confirm: DialogButton = {
      text: asked.confirmText ?? t(asked.isAlert ? 'common.ok' : 'common.confirm'),
      style: asked.destructive ? 'destructive' : 'default',
      onPress: () => void confirmDialog(asked),
    };
    const cancel: DialogButton = {
      text: asked.cancelText ?? t('common.cancel'),
      style: 'cancel',
      onPress: () => closeDialog(asked),
    };
    // An alert has no cancel button for the close mark to fall back on, so `onClose` is always
    // given.
    return (
      <ConfirmDialog
        key={asked.id}
        visible
        title={asked.title ?? t('common.error')}
        message={asked.message ?? ''}
        buttons={asked.isAlert ? [confirm] : [cancel, confirm]}
        busy={asked.busy}
        error={asked.failure}
        confirmWord={asked.confirmWord}
        confirmHint={asked.confirmHint}
        onClose={() => closeDialog(asked)}
      />
    );
  });
}

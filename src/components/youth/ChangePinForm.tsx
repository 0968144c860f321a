import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import { Button } from '@/components/ui/Button';
import { PinField } from '@/components/ui/fields/PinField';
import { useTranslation } from '@/i18n';
import { isPin, youthErrorText } from '@/lib/youth';

export function ChangePinForm({ submit }: { submit: (oldPin: string, newPin: string) => Promise<void> }) {
  const { t } = useTranslation();
  const [oldPin, setOldPin] = useState('');
  const [newPin, setNewPin] = useState('');
  const [pressed, setPressed] = useState(false);
  const saving = useMutation({ mutationFn: () => submit(oldPin, newPin) });

  function save() {
    setPressed(true);
    saving.reset();
    if (isPin(oldPin) && isPin(newPin)) saving.mutate();
  }

  const newPinError =
    pressed && !isPin(newPin)
      ? t('dom_safety.youth.new_pin_invalid')
      : saving.error && youthErrorText(t, saving.error);
  return (
    <>
      <PinField
        placeholder={t('dom_safety.youth.ph_old_pin')}
        value={oldPin}
        onChange={setOldPin}
        error={pressed && !isPin(oldPin) ? t('dom_safety.youth.old_pin_invalid') : undefined}
      />
      <PinField
        placeholder={t('dom_safety.youth.ph_new_pin_46')}
        value={newPin}
        onChange={setNewPin}
        error={newPinError || undefined}
      />
      <Button label={t('dom_safety.youth.save_new_pin')} busy={saving.isPending} onPress={save} />
    </>
  );
}

import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import { Button } from '@/components/ui/Button';
import { PinField } from '@/components/ui/fields/PinField';
import { useTranslation } from '@/i18n';
import { isPin, youthErrorText } from '@/lib/youth';

interface NewPinFormProps {
  placeholder: string;
  placeholderAgain: string;
  button: string;
  submit: (pin: string) => Promise<void>;
}

/** A new PIN, typed twice. */
export function NewPinForm({ placeholder, placeholderAgain, button, submit }: NewPinFormProps) {
  const { t } = useTranslation();
  const [pin, setPin] = useState('');
  const [again, setAgain] = useState('');
  const [pressed, setPressed] = useState(false);
  const saving = useMutation({
    mutationFn: submit,
    onSuccess: () => {
      setPin('');
      setAgain('');
      setPressed(false);
    },
  });

  const pinError = pressed && !isPin(pin) ? t('dom_safety.youth.pin_invalid') : undefined;

  function againError() {
    const differs = isPin(pin) && pin !== again;
    if (differs && (pressed || again.length >= 4)) return t('dom_safety.youth.pin_mismatch');
    return saving.error ? youthErrorText(t, saving.error) : undefined;
  }

  function save() {
    setPressed(true);
    if (isPin(pin) && pin === again) saving.mutate(pin);
  }

  return (
    <>
      <PinField placeholder={placeholder} value={pin} onChange={setPin} error={pinError} />
      <PinField placeholder={placeholderAgain} value={again} onChange={setAgain} error={againError()} />
      <Button label={button} busy={saving.isPending} onPress={save} />
    </>
  );
}

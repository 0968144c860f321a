import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import { Button } from '@/components/ui/Button';
import { PinField } from '@/components/ui/fields/PinField';
import { useTranslation } from '@/i18n';
import { isPin, youthErrorText } from '@/lib/youth';

interface PinFormProps {
  placeholder: string;
  /** What to say to a PIN that is too short. */
  invalid: string;
  button: string;
  kind?: 'filled' | 'outlined';
  destructive?: boolean;
  /** The PIN leaves its field once this has succeeded. */
  submit: (pin: string) => Promise<unknown>;
}

/** A PIN, and the one thing that it allows. */
export function PinForm({ placeholder, invalid, button, kind, destructive, submit }: PinFormProps) {
  const { t } = useTranslation();
  const [pin, setPin] = useState('');
  const [tooShort, setTooShort] = useState(false);
  const sending = useMutation({ mutationFn: submit, onSuccess: () => setPin('') });

  function press() {
    setTooShort(!isPin(pin));
    sending.reset();
    if (isPin(pin)) sending.mutate(pin);
  }

  const failure = sending.error ? youthErrorText(t, sending.error) : undefined;
  return (
    <>
      <PinField
        placeholder={placeholder}
        value={pin}
        onChange={setPin}
        error={tooShort ? invalid : failure}
      />
      <Button label={button} kind={kind} destructive={destructive} busy={sending.isPending} onPress={press} />
    </>
  );
}

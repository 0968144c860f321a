import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { PinField } from '@/components/ui/fields/PinField';
import { useTranslation } from '@/i18n';
import { isPin, youthErrorText } from '@/lib/youth';

const choices = [10, 20, 30, 40, 60, 90, 120, 180, 240];

interface DailyLimitCardProps {
  minutes: number;
  submit: (minutes: number, pin: string) => Promise<void>;
}

export function DailyLimitCard({ minutes, submit }: DailyLimitCardProps) {
  const { t } = useTranslation();
  const [pin, setPin] = useState('');
  const [pinMissing, setPinMissing] = useState(false);
  const saving = useMutation({
    mutationFn: (choice: number) => submit(choice, pin),
    onSuccess: () => setPin(''),
  });

  function choose(choice: number) {
    if (choice === minutes || saving.isPending) return;
    setPinMissing(!isPin(pin));
    saving.reset();
    if (isPin(pin)) saving.mutate(choice);
  }

  const failure = saving.error ? youthErrorText(t, saving.error) : undefined;
  return (
    <Card title={t('dom_safety.youth.daily_title')} hint={t('dom_safety.youth.daily_hint', { minutes })}>
      <PinField
        placeholder={t('dom_safety.youth.ph_pin_adjust')}
        value={pin}
        onChange={setPin}
        error={pinMissing ? t('dom_safety.youth.pin_required_for_limits') : failure}
      />
      <View aria-busy={saving.isPending} style={saving.isPending && styles.busy}>
        <ChoiceChips
          label={t('dom_safety.youth.daily_title')}
          choices={choices.map((choice) => ({ value: choice, label: String(choice) }))}
          chosen={minutes}
          onChoose={choose}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({ busy: { opacity: 0.5 } });

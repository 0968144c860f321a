import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Input } from '@/components/ui/Input';
import { spacing } from '@/components/ui/theme';
import { useCountdown } from '@/components/ui/useCountdown';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { smsSendCode } from '@/lib/session';

interface SmsCodeFieldProps {
  phone: string;
  code: string;
  onChangeCode: (code: string) => void;
}

const resendAfter = 60;

/** The field for the code from the text message, and the button that has it sent. */
export function SmsCodeField({ phone, code, onChangeCode }: SmsCodeFieldProps) {
  const { t } = useTranslation();
  const [sending, setSending] = useState(false);
  const [secondsLeft, startCountdown] = useCountdown();

  async function send() {
    if (!phone.trim()) return;
    setSending(true);
    const result = await smsSendCode(phone);
    setSending(false);
    if (result.ok) startCountdown(resendAfter);
    else await dialog.alert(result.error);
  }

  return (
    <View style={styles.row}>
      <Input
        icon="key-outline"
        placeholder={t('auth.code_placeholder')}
        value={code}
        onChangeText={onChangeCode}
        maxLength={6}
        inputMode="numeric"
        autoComplete="sms-otp"
        containerStyle={styles.code}
      />
      <Button
        kind="outlined"
        label={secondsLeft ? t('auth.resend_code', { seconds: secondsLeft }) : t('auth.send_code')}
        busy={sending}
        disabled={secondsLeft > 0}
        onPress={() => void send()}
        style={styles.send}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm },
  code: { flex: 1 },
  send: { minWidth: 120, height: 48 },
});

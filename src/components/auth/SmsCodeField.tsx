import { CodeRow, type CodeRowProps } from '@/components/ui/fields/CodeRow';
import { dialog } from '@/lib/dialog';
import { smsSendCode } from '@/lib/session';

interface SmsCodeFieldProps extends Omit<CodeRowProps, 'onSend'> {
  phone: string;
}

const resendAfter = 60;

/** A code row for whoever proves a phone number to be theirs. */
export function SmsCodeField({ phone, ...row }: SmsCodeFieldProps) {
  async function send() {
    if (!phone.trim()) return 0;
    const result = await smsSendCode(phone);
    if (result.ok) return resendAfter;
    void dialog.alert(result.error);
    return 0;
  }

  return <CodeRow {...row} onSend={send} />;
}

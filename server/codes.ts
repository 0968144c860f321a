import { SMS_CODE } from './auth';
import { Refusal } from './requests';

const resendAfterMs = 60_000;

/** Codes by which the owner of a phone agrees to something, other than signing in. */
export function createCodes() {
  const sentAt = new Map<string, number>();

  return {
    send(phone: string) {
      if (!/^1[3-9]\d{9}$/.test(phone)) {
        throw new Refusal(400, ['Enter a valid mobile number', '请输入有效的手机号'], {
          code: 'invalid_phone',
        });
      }
      const waitMs = (sentAt.get(phone) ?? 0) + resendAfterMs - Date.now();
      if (waitMs > 0) {
        const retry_after = Math.ceil(waitMs / 1000);
        const text = ['Please wait before sending another code', '验证码发送过于频繁，请稍后再试'] as const;
        throw new Refusal(429, text, { code: 'too_frequent', retry_after });
      }
      sentAt.set(phone, Date.now());
      return { sent: true, cooldown_seconds: resendAfterMs / 1000 };
    },

    /** A code is good for one use. */
    use(phone: string, code: string) {
      if (code !== SMS_CODE || !sentAt.delete(phone)) {
        throw new Refusal(400, ['The verification code is wrong', '验证码错误'], { code: 'code_invalid' });
      }
    },
  };
}

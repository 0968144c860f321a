import { useState } from 'react';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { LoadingView } from '@/components/ui/LoadingView';
import { useTranslation } from '@/i18n';
import { useAccountStatus, useChangePassword } from '@/lib/account/queries';
import { dialog } from '@/lib/dialog';
import { hasSentAll } from '@/lib/homework/kept';
import { errorText } from '@/lib/http';
import { useAuth } from '@/lib/session';

type Field = 'old' | 'next' | 'again';

export default function ChangePasswordScreen() {
  const { t } = useTranslation();
  const { logout } = useAuth();
  const account = useAccountStatus();
  const change = useChangePassword();
  const [form, setForm] = useState({ old: '', next: '', again: '' });
  const [errors, setErrors] = useState<Partial<Record<Field, string>>>({});
  const [isSending, setSending] = useState(false);

  // Only who surely has none yet may set one without it.
  const hasPassword = account.data?.has_password ?? true;

  async function save() {
    const { old, next, again } = form;
    const found: typeof errors = {};
    if (hasPassword && !old) found.old = t('dom_safety.pwd.err_old_required');
    if (next.length < 8) found.next = t('dom_safety.pwd.err_new_min');
    if (next !== again) found.again = t('dom_safety.pwd.err_mismatch');
    setErrors(found);
    if (Object.keys(found).length > 0) return;

    // A new password ends the session, and with it goes what is only on this device.
    setSending(true);
    await hasSentAll();
    setSending(false);
    try {
      await change.mutateAsync({ old, next });
    } catch (error) {
      return setErrors({ next: errorText(t, error, t('dom_safety.pwd.change_failed')) });
    }
    await dialog.alert(t('dom_safety.pwd.done_msg'), { title: t('common.success') });
    await logout();
  }

  const field = (name: Field) => ({
    value: form[name],
    error: errors[name],
    secureTextEntry: true,
    onChangeText(text: string) {
      setForm({ ...form, [name]: text });
      setErrors({ ...errors, [name]: undefined });
    },
  });

  const submit = {
    label: t('dom_safety.pwd.confirm'),
    busy: isSending || change.isPending,
    onPress: () => void save(),
  };
  return (
    <ScrollScreen title={t(hasPassword ? 'dom_safety.pwd.title' : 'dom_safety.sec.password_unset')}>
      {account.isPending ? (
        <LoadingView />
      ) : (
        <Card>
          {hasPassword && (
            <Input
              {...field('old')}
              label={t('dom_safety.pwd.old_label')}
              placeholder={t('dom_safety.pwd.err_old_required')}
              autoComplete="current-password"
            />
          )}
          <Input
            {...field('next')}
            label={t('dom_safety.pwd.new_label')}
            placeholder={t('dom_safety.pwd.ph_new')}
            autoComplete="new-password"
          />
          <Input
            {...field('again')}
            label={t('dom_safety.pwd.confirm_label')}
            placeholder={t('dom_safety.pwd.ph_confirm')}
            autoComplete="new-password"
            submit={submit}
          />
          <Button {...submit} />
        </Card>
      )}
    </ScrollScreen>
  );
}

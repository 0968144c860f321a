import { useState } from 'react';

import { Agreements } from '@/components/auth/Agreements';
import { EntryScreen } from '@/components/auth/EntryScreen';
import { useGoBack } from '@/components/frame/useGoBack';
import { Button } from '@/components/ui/Button';
import { Input } from '@/components/ui/fields/Input';
import { useTranslation } from '@/i18n';
import { recordConsentEvent } from '@/lib/consent';
import { dialog } from '@/lib/dialog';
import { useAuth } from '@/lib/session';

export default function RegisterScreen() {
  const { t } = useTranslation();
  const goBack = useGoBack();
  const { register } = useAuth();

  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  const [again, setAgain] = useState('');
  const [agreed, setAgreed] = useState(false);
  const [submitting, setSubmitting] = useState(false);

  async function createAccount() {
    if (password.length < 8) return dialog.alert(t('auth.password_too_short'));
    if (password !== again) return dialog.alert(t('common.password_mismatch'));
    if (!agreed) return dialog.alert(t('dom_tabs.login_agreement_required'));

    setSubmitting(true);
    const result = await register(username, password);
    setSubmitting(false);
    if (!result.ok) return dialog.alert(result.error);
    void recordConsentEvent('terms_privacy');
    void recordConsentEvent('age_gate_14');
  }

  const submit = {
    label: t('common.register'),
    busy: submitting,
    disabled: !username.trim() || !password.trim(),
    onPress: () => void createAccount(),
  };
  return (
    <EntryScreen subtitle={t('auth.register_subtitle')}>
      <Input
        icon="person-outline"
        placeholder={t('common.username')}
        value={username}
        onChangeText={setUsername}
        autoCapitalize="none"
        autoComplete="username-new"
      />
      <Input
        icon="lock-closed-outline"
        placeholder={t('common.password')}
        value={password}
        onChangeText={setPassword}
        secureTextEntry
        autoComplete="new-password"
      />
      <Input
        icon="lock-closed-outline"
        placeholder={t('common.confirm_password')}
        value={again}
        onChangeText={setAgain}
        secureTextEntry
        autoComplete="new-password"
        submit={submit}
      />
      <Agreements onChange={setAgreed} />

      <Button {...submit} />
      <Button kind="link" label={t('auth.back_to_login')} onPress={goBack} />
    </EntryScreen>
  );
}

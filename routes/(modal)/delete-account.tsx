import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useAppleOffered } from '@/components/auth/useAppleOffered';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ChoiceRow } from '@/components/ui/fields/ChoiceRow';
import { Input } from '@/components/ui/fields/Input';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useAccountStatus, useDeleteAccount } from '@/lib/account/queries';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { requestAppleToken } from '@/platform/apple';

export default function DeleteAccountScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const appleOffered = useAppleOffered();
  const account = useAccountStatus();
  const deletion = useDeleteAccount();
  const [method, setMethod] = useState<'password' | 'apple'>('password');
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');

  const lacksPassword = method === 'password' && account.data?.has_password === false;

  async function confirmDeletion() {
    if (method === 'password' && !password) return setError(t('dom_safety.del.err_password'));
    const confirmed = await dialog.confirm({
      title: t('dom_safety.del.confirm'),
      message: t('dom_safety.del.confirm_body'),
      confirmText: t('dom_safety.del.confirm'),
      destructive: true,
    });
    const proof = confirmed && (method === 'password' ? { password } : await askApple());
    if (!proof) return;
    try {
      await deletion.mutateAsync(proof);
    } catch (failure) {
      await dialog.alert(errorText(t, failure, t('dom_safety.del.delete_failed')));
    }
  }

  /** Nothing to say to someone who closes Apple's sheet. */
  async function askApple() {
    const identityToken = await requestAppleToken();
    if (identityToken === 'cancelled') return null;
    if (identityToken) return { identityToken };
    await dialog.alert(t('dom_safety.del.err_no_apple_token'));
    return null;
  }

  const submit = {
    label: t('dom_safety.del.confirm'),
    busy: deletion.isPending,
    onPress: () => void confirmDeletion(),
  };
  return (
    <ScrollScreen title={t('dom_safety.del.title')}>
      <View style={[styles.warning, { backgroundColor: colors.dangerSoft }]}>
        <Icon name="alertTriangle" size={22} color={colors.dangerText} />
        <View style={styles.warningTexts}>
          <Text strong color="dangerText">
            {t('dom_safety.del.title')}
          </Text>
          <Text kind="note" color="dangerText">
            {t('dom_safety.del.warning_body')}
          </Text>
        </View>
      </View>

      <Card title={t('dom_safety.del.choose_method')}>
        <View role="radiogroup">
          <ChoiceRow
            kind="radio"
            label={t('dom_safety.del.method_password')}
            checked={method === 'password'}
            onPress={() => setMethod('password')}
          />
          {appleOffered && (
            <ChoiceRow
              kind="radio"
              label={t('dom_safety.del.method_apple')}
              checked={method === 'apple'}
              onPress={() => setMethod('apple')}
            />
          )}
        </View>

        {lacksPassword || method === 'apple' ? (
          <Text kind="note" color="textSecondary">
            {t(lacksPassword ? 'dom_safety.del.needs_password' : 'dom_safety.del.apple_hint')}
          </Text>
        ) : (
          <Input
            label={t('dom_safety.del.password_confirm_label')}
            placeholder={t('dom_safety.del.ph_password')}
            value={password}
            onChangeText={(text) => {
              setPassword(text);
              setError('');
            }}
            error={error}
            secureTextEntry
            autoComplete="current-password"
            submit={submit}
          />
        )}

        {lacksPassword ? (
          <Button
            label={t('dom_safety.sec.password_unset')}
            onPress={() => router.navigate('/(modal)/change-password')}
          />
        ) : (
          <Button destructive {...submit} />
        )}
      </Card>
    </ScrollScreen>
  );
}

const styles = StyleSheet.create({
  warning: { flexDirection: 'row', gap: spacing.md, padding: spacing.base, borderRadius: borderRadius.base },
  warningTexts: { flex: 1, gap: spacing.xs },
});

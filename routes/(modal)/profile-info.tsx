import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation, type TextKey } from '@/i18n';
import { useSaveNickname } from '@/lib/account/queries';
import { signInMethod } from '@/lib/account/signInMethod';
import { useAuth } from '@/lib/session';
import { copyText } from '@/platform/clipboard';

export default function ProfileInfoScreen() {
  const { t } = useTranslation();
  const { status } = useAuth();
  const save = useSaveNickname();
  const [edited, setEdited] = useState<string | null>(null);
  /** How the last saving or copying went. */
  const [note, setNote] = useState<TextKey | null>(null);

  const { username = '', display_name: saved = '' } = status ?? {};
  const nickname = edited ?? saved;

  function edit(text: string) {
    setEdited(text);
    setNote(null);
  }

  function saveNickname() {
    setNote(null);
    save.mutate(nickname.trim(), {
      onSuccess: () => {
        setNote('profile.info_saved');
        // The saved name is without spaces at its ends. Whatever was typed meanwhile stays.
        setEdited((latest) => (latest === nickname ? nickname.trim() : latest));
      },
      onError: () => setNote('profile.info_save_failed'),
    });
  }

  async function copyId() {
    await copyText(username);
    setNote('profile.info_copied');
  }

  const submit = {
    label: t('profile.info_save'),
    busy: save.isPending,
    disabled: nickname.trim() === saved.trim(),
    onPress: saveNickname,
  };
  return (
    <ScrollScreen title={t('profile.info_title')}>
      <Card title={t('profile.info_nickname')}>
        <Input
          aria-label={t('profile.info_nickname')}
          placeholder={t('profile.info_nickname_placeholder')}
          value={nickname}
          onChangeText={edit}
          maxLength={32}
          submit={submit}
        />
        <View style={styles.saving}>
          <Text role="status" kind="note" color="textSecondary" style={styles.note}>
            {note && t(note)}
          </Text>
          <Button {...submit} style={styles.save} />
        </View>
      </Card>

      <Pressable role="button" onPress={() => void copyId()}>
        <Card title={t('profile.info_account_id')} hint={t('profile.info_account_id_hint')}>
          <View style={styles.id}>
            <Text selectable style={styles.idText}>
              {username || '—'}
            </Text>
            <Text strong color="primary">
              {t('profile.info_copy')}
            </Text>
          </View>
        </Card>
      </Pressable>

      <Card title={t('profile.info_signin')}>
        <Text>{t(signInMethod(username))}</Text>
      </Card>
    </ScrollScreen>
  );
}

const styles = StyleSheet.create({
  saving: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  note: { flex: 1 },
  save: { minWidth: 96 },
  id: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  // Browsers break a long id only where it may become narrower than itself.
  idText: { flex: 1, minWidth: 0 },
});

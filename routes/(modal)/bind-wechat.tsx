import { StyleSheet } from 'react-native';

import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useAccountStatus, useUnbindWeChat } from '@/lib/account/queries';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';

const weChatGreen = '#07C160';

export default function BindWeChatScreen() {
  const { t } = useTranslation();
  const account = useAccountStatus();
  const unbind = useUnbindWeChat();

  async function confirmUnbinding() {
    const confirmed = await dialog.confirm({
      title: t('dom_safety.wechat.unbind'),
      message: t('dom_safety.wechat.unbind_confirm'),
      confirmText: t('dom_safety.wechat.unbind_ok'),
      destructive: true,
      action: unbind.mutateAsync,
      explain: (error) => errorText(t, error, t('dom_safety.wechat.unbind_failed')),
    });
    if (confirmed) await dialog.alert(t('dom_safety.wechat.unbind_done'), { title: t('common.success') });
  }

  const explainBinding = () =>
    dialog.alert(t('dom_safety.wechat.bind_note_body'), {
      title: t('dom_safety.wechat.title'),
      buttonText: t('dom_safety.wechat.got_it'),
    });

  return (
    <ScrollScreen title={t('dom_safety.wechat.title')}>
      <Loaded query={account}>
        {({ has_wechat: isBound }) => (
          <Card style={styles.card}>
            <Icon name="wechat" size={56} color={weChatGreen} />
            <Text role="heading" kind="title">
              {t(isBound ? 'dom_safety.wechat.bound_title' : 'dom_safety.wechat.bind_title')}
            </Text>
            <Text color="textSecondary" centered>
              {t(isBound ? 'dom_safety.wechat.bound_desc' : 'dom_safety.wechat.bind_desc')}
            </Text>
            {isBound ? (
              <Button
                kind="outlined"
                destructive
                label={t('dom_safety.wechat.unbind')}
                onPress={() => void confirmUnbinding()}
                style={styles.button}
              />
            ) : (
              <Button
                label={t('dom_safety.wechat.bind_title')}
                onPress={() => void explainBinding()}
                style={[styles.button, { backgroundColor: weChatGreen }]}
              />
            )}
          </Card>
        )}
      </Loaded>
    </ScrollScreen>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', paddingVertical: spacing.xxl },
  button: { alignSelf: 'stretch', marginTop: spacing.base },
});

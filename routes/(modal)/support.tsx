import { StyleSheet } from 'react-native';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { KEFU_PHONE, SERVICE_HOURS } from '@/lib/contacts';
import { dialog } from '@/lib/dialog';
import { copySupportLink, openWechatSupport } from '@/lib/support';

export default function SupportScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();

  async function contact() {
    if (await openWechatSupport()) return;
    const isCopied = await copySupportLink();
    await dialog.alert(t(isCopied ? 'dom_biz.support_fail_copied' : 'dom_biz.support_fail_retry'), {
      title: t('dom_biz.support_fail_title'),
      buttonText: t('dom_biz.got_it'),
    });
  }

  return (
    <ScrollScreen title={t('dom_biz.support_title')}>
      <Card style={styles.card}>
        <Icon name="headset" size={48} color={colors.primary} style={styles.icon} />
        <Button
          icon="wechat"
          label={t('dom_biz.support_contact_btn')}
          onPress={() => void contact()}
          style={styles.wechat}
        />
        <Text selectable centered style={styles.phone}>
          {t('dom_biz.support_phone_label')} {KEFU_PHONE}
        </Text>
        <Text kind="note" color="textSecondary" centered>
          {t('dom_biz.support_hours_label')} {SERVICE_HOURS}
        </Text>
      </Card>
    </ScrollScreen>
  );
}

const styles = StyleSheet.create({
  card: { paddingVertical: spacing.xl },
  icon: { alignSelf: 'center', marginBottom: spacing.sm },
  // The green by which people know that app.
  wechat: { backgroundColor: '#07C160' },
  phone: { fontWeight: fontWeight.medium },
});

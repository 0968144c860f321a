import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { DownloadProgress } from '@/components/ui/figures/DownloadProgress';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { Overlay } from '@/components/ui/windows/Overlay';
import { useTranslation } from '@/i18n';
import type { AppVersionInfo } from '@/lib/update';
import { installer } from '@/platform/installer';

export interface UpdateCardProps {
  info: AppVersionInfo;
  downloading: boolean;
  downloadProgress: number | null;
  onUpdate: () => void;
  onCancel: () => void;
}

export default function UpdateCard({ info, downloading, downloadProgress, ...actions }: UpdateCardProps) {
  const { t } = useTranslation();
  const title = t('dom_comp.update_found_title');

  return (
    // Neither the back button nor a tap outside closes it.
    <Overlay visible label={title} place="center" onClose={() => undefined}>
      <Card style={styles.card}>
        <Text role="heading" kind="title" centered>
          {title}
        </Text>
        <Text strong color="primary" centered>{`v${info.version}`}</Text>
        {downloading ? <DownloadProgress fraction={downloadProgress} /> : <Offer info={info} {...actions} />}
      </Card>
    </Overlay>
  );
}

function Offer({ info, onUpdate, onCancel }: Pick<UpdateCardProps, 'info' | 'onUpdate' | 'onCancel'>) {
  const { t } = useTranslation();
  // No one is kept out of the app by an update that can't be had from here.
  const isForced = info.force_update && installer !== null && info.download_url !== '';

  return (
    <>
      <Text numberOfLines={6} color="textSecondary">
        {info.release_notes || t('dom_comp.update_default_notes')}
      </Text>
      <View style={styles.buttons}>
        {!isForced && (
          <Button
            kind="outlined"
            label={t('dom_comp.update_later')}
            onPress={onCancel}
            style={styles.button}
          />
        )}
        <Button
          label={t('dom_comp.update_now')}
          disabled={!info.download_url}
          onPress={onUpdate}
          style={styles.button}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  card: { width: 320, maxWidth: '90%', padding: spacing.xl },
  buttons: { flexDirection: 'row', gap: spacing.md, marginTop: spacing.sm },
  button: { flex: 1 },
});

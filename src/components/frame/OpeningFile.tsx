import { StyleSheet } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { DownloadProgress } from '@/components/ui/figures/DownloadProgress';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { Overlay } from '@/components/ui/windows/Overlay';
import { useTranslation } from '@/i18n';
import { opening } from '@/lib/openFile';
import { useSettled } from '@/lib/query';

/** Shows the file that `openFile` has under way. Mounted once, at the root. */
export function OpeningFile() {
  const { t } = useTranslation();
  const file = opening.useValue();
  // Most files are here before a window could be read.
  const isSlow = useSettled(file !== null, 300);
  if (!file || !isSlow) return null;
  return (
    <Overlay visible label={file.name} place="center" onClose={file.cancel}>
      <Card style={styles.card}>
        <Text numberOfLines={2} strong centered>
          {file.name}
        </Text>
        <DownloadProgress fraction={file.fraction} />
        <Button kind="quiet" label={t('common.cancel')} onPress={file.cancel} />
      </Card>
    </Overlay>
  );
}

const styles = StyleSheet.create({ card: { width: 280, padding: spacing.xl } });

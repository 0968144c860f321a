import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { openSettings } from '@/platform/settings';

import { CameraButton } from './CameraButton';

interface CameraNoticeProps {
  /** The system won't ask again. */
  isRefused: boolean;
  onAsk: () => void;
  onGallery: () => void;
}

/** Stands where the camera would be, until it may be used. */
export function CameraNotice({ isRefused, onAsk, onGallery }: CameraNoticeProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.notice}>
      <Icon name="camera" size={48} color="#9CA3AF" />
      {isRefused ? (
        <Text centered style={styles.text}>
          {t('chat.camera_permission_denied')}
        </Text>
      ) : (
        <>
          <Text kind="title" color="white">
            {t('permission.purpose_camera_title')}
          </Text>
          <Text centered style={styles.text}>
            {t('permission.purpose_camera_body')}
          </Text>
          <CameraButton prominent icon="camera" label={t('chat.grant_camera')} onPress={onAsk} />
        </>
      )}
      <CameraButton prominent={isRefused} icon="image" label={t('chat.choose_gallery')} onPress={onGallery} />
      {isRefused && openSettings && <CameraButton label={t('chat.open_settings')} onPress={openSettings} />}
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.base,
    padding: spacing.xxl,
  },
  text: { color: '#D1D5DB' },
});

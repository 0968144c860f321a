import { useEffect, useEffectEvent, useState } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { DocCorrectHost } from '@/components/doc-correct/DocCorrectHost';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { Window } from '@/components/ui/windows/Window';
import { useTranslation } from '@/i18n';
import { prepareDocUri, probeDocSize } from '@/lib/doc-correct';
import { pause } from '@/lib/follow';
import { chooseFromGallery, createPhotoReview, type TakePhoto } from '@/lib/intake';
import { onYouthLock } from '@/lib/youth';
import { askForCamera, getCameraPermission, type CameraPermission, type Facing } from '@/platform/camera';
import { useLightStatusBar } from '@/platform/statusBar';

import { CameraNotice } from './CameraNotice';
import { DocCornerEditor } from './DocCornerEditor';
import { LiveCamera } from './LiveCamera';
import { PhotoReview } from './PhotoReview';

interface PhotoCaptureSheetProps {
  visible: boolean;
  /** "Take Photo", unless told. */
  title?: string;
  /** Takes the confirmed photo. Saving and the next photo wait for it. */
  onPick: TakePhoto;
  onClose: () => void;
  /** Also keeps the photo, as it was taken, in the device's library. */
  saveToGallery?: boolean;
  /** Whether the photographed page can be straightened. */
  allowDocEdit?: boolean;
}

/** The camera over the whole screen: takes or chooses a photo, shows it, and hands it over. */
export function PhotoCaptureSheet({ visible, ...props }: PhotoCaptureSheetProps) {
  // Nothing of the last photo is left when it opens again.
  return visible ? <OpenSheet {...props} /> : null;
}

function OpenSheet({
  title,
  onPick,
  onClose,
  saveToGallery = false,
  allowDocEdit = true,
}: Omit<PhotoCaptureSheetProps, 'visible'>) {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const [photo] = useState(createPhotoReview);
  const review = photo.useReview();
  const { permission, ask } = useCameraPermission();
  const [facing, setFacing] = useState<Facing>('back');
  const [inGallery, setInGallery] = useState(false);

  const isLive = !review && permission === 'granted';

  /** A photo that is still being handed over is no longer wanted. */
  function close() {
    photo.clear();
    onClose();
  }
  const closeWithApp = useEffectEvent(close);
  useEffect(() => onYouthLock(() => closeWithApp()), []);
  useLightStatusBar(!inGallery);

  async function choosePhoto() {
    // The sheet makes room for the system's own windows.
    setInGallery(true);
    await pause(350);
    const chosen = await chooseFromGallery().catch(() => null);
    if (chosen) {
      const uri = await prepareDocUri(chosen.uri);
      const { width, height } = (await probeDocSize(uri)) ?? chosen;
      void photo.begin({ uri, width, height, fileName: chosen.fileName }, allowDocEdit);
    }
    setInGallery(false);
  }

  function body() {
    if (review?.isEditing) {
      return (
        <DocCornerEditor
          photo={review.source}
          detectedQuad={review.corners}
          detecting={review.work !== null}
          onCancel={() => photo.edit(false)}
          onApply={(corners) => void photo.straighten(corners)}
        />
      );
    }
    if (review) {
      return (
        <PhotoReview
          review={review}
          allowDocEdit={allowDocEdit}
          onUndo={photo.undo}
          onAdjust={() => photo.edit(true)}
          onRetake={photo.clear}
          onUse={() => void photo.confirm(onPick, saveToGallery)}
        />
      );
    }
    if (isLive) {
      return (
        <LiveCamera
          facing={facing}
          onPicture={(picture) => void photo.begin(picture, allowDocEdit)}
          onGallery={() => void choosePhoto()}
        />
      );
    }
    // Until the system has told, neither a camera nor a question shows.
    if (!permission) return null;
    return (
      <CameraNotice isRefused={permission === 'refused'} onAsk={ask} onGallery={() => void choosePhoto()} />
    );
  }

  return (
    <>
      {/* Outside the window, so that it stays while the gallery is open. */}
      {allowDocEdit && <DocCorrectHost />}
      <Window
        visible={!inGallery}
        animationType="slide"
        // A swipe that was meant for a corner must not lose the photo.
        onClose={review?.isEditing ? () => photo.edit(false) : close}
      >
        <View style={[styles.sheet, { paddingTop: insets.top }]}>
          <View style={styles.bar}>
            <IconButton icon="x" label={t('common.cancel')} size={24} color="white" onPress={close} />
            <Text role="heading" numberOfLines={1} kind="heading" color="white" centered style={styles.title}>
              {title ?? t('chat.take_photo')}
            </Text>
            {isLive ? (
              <IconButton
                icon="rotateCcw"
                label={t('chat.flip_camera')}
                size={22}
                color="white"
                onPress={() => setFacing(facing === 'back' ? 'front' : 'back')}
              />
            ) : (
              <View style={styles.corner} />
            )}
          </View>

          {body()}
        </View>
      </Window>
    </>
  );
}

/** Null until the system has told. */
function useCameraPermission() {
  const [permission, setPermission] = useState<CameraPermission | null>(null);
  useEffect(() => {
    const check = () =>
      getCameraPermission().then(setPermission, () => setPermission((known) => known ?? 'askable'));
    void check();
    // Who comes back from the system's settings may have changed it there.
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') void check();
    });
    return () => subscription.remove();
  }, []);
  return { permission, ask: () => void askForCamera().then(setPermission, () => undefined) };
}

const styles = StyleSheet.create({
  sheet: { flex: 1, backgroundColor: '#000' },
  bar: { height: 52, flexDirection: 'row', alignItems: 'center', paddingHorizontal: spacing.xs },
  corner: { width: 44 },
  title: {
    flex: 1,
  },
});

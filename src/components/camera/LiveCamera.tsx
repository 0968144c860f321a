import { useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Icon } from '@/components/ui/Icon';
import { borderRadius, fontSize, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { Camera, type Picture, type Shutter } from '@/platform/camera';

interface LiveCameraProps {
  facing: 'back' | 'front';
  onPicture: (picture: Picture) => void;
  onGallery: () => void;
}

export function LiveCamera({ facing, onPicture, onGallery }: LiveCameraProps) {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const camera = useRef<Shutter>(null);
  const isTaking = useRef(false);
  const [failure, setFailure] = useState('');

  async function takePicture() {
    // The second of two quick taps takes no second photo.
    if (isTaking.current || !camera.current) return;
    isTaking.current = true;
    setFailure('');
    try {
      onPicture(await camera.current.takePicture());
    } catch (error) {
      setFailure(error instanceof Error ? error.message : String(error));
    }
    isTaking.current = false;
  }

  const openGallery = () => {
    if (!isTaking.current) onGallery();
  };

  return (
    <View style={styles.fill}>
      <Camera ref={camera} facing={facing} onError={setFailure} />
      {failure ? (
        <Text role="alert" style={styles.failure}>
          {failure}
        </Text>
      ) : null}
      <View style={[styles.bar, { marginBottom: Math.max(insets.bottom, spacing.base) }]}>
        <Pressable
          role="button"
          aria-label={t('chat.choose_gallery')}
          onPress={openGallery}
          style={styles.side}
        >
          <Icon name="image" size={24} color="#FFF" />
        </Pressable>
        <Pressable
          role="button"
          aria-label={t('chat.take_photo')}
          onPress={() => void takePicture()}
          style={({ pressed }) => [styles.ring, pressed && { transform: [{ scale: 0.94 }] }]}
        >
          <View style={styles.shutter} />
        </Pressable>
        <View style={styles.side} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, justifyContent: 'flex-end' },
  failure: {
    margin: spacing.base,
    padding: spacing.md,
    borderRadius: borderRadius.md,
    overflow: 'hidden',
    backgroundColor: '#B91C1C',
    color: '#FFF',
    fontSize: fontSize.sm,
    textAlign: 'center',
  },
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-around' },
  side: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  ring: {
    width: 74,
    height: 74,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 4,
    borderColor: '#FFF',
    borderRadius: borderRadius.full,
  },
  shutter: { width: 58, height: 58, borderRadius: borderRadius.full, backgroundColor: '#FFF' },
});

import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { IconButton } from '@/components/ui/IconButton';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { createStore } from '@/lib/store';
import { Camera, type Facing, type Picture, type Shutter } from '@/platform/camera';

interface LiveCameraProps {
  facing: Facing;
  onPicture: (picture: Picture) => void;
  onGallery: () => void;
}

export function LiveCamera({ facing, onPicture, onGallery }: LiveCameraProps) {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const camera = useRef<Shutter>(null);
  // Outside React, so that the second of two quick taps takes no second photo.
  const [taking] = useState(() => createStore(false));
  const [opened, setOpened] = useState<Facing>();
  const [failed, setFailed] = useState<Facing>();
  const [isLate, setLate] = useState(false);
  const isTaking = taking.useValue();
  const isReady = opened === facing && !isTaking;

  // The system says nothing while another app holds the camera.
  useEffect(() => {
    if (opened === facing) return;
    const timer = setTimeout(() => setLate(true), 5000);
    return () => {
      clearTimeout(timer);
      setLate(false);
    };
  }, [opened, facing]);

  async function takePicture() {
    if (taking.get() || !camera.current) return;
    taking.set(true);
    setFailed(undefined);
    try {
      onPicture(await camera.current.takePicture());
    } catch {
      setFailed(facing);
    }
    taking.set(false);
  }

  const openGallery = () => {
    if (!taking.get()) onGallery();
  };

  return (
    <View style={styles.fill}>
      <Camera ref={camera} facing={facing} onOpen={setOpened} onFailure={setFailed} />
      {(isLate || failed === facing) && (
        <Text role="alert" kind="note" color="white" centered style={styles.failure}>
          {t('chat.camera_failed')}
        </Text>
      )}
      <View style={[styles.bar, { marginBottom: Math.max(insets.bottom, spacing.base) }]}>
        <IconButton
          icon="image"
          label={t('chat.choose_gallery')}
          size={24}
          color="white"
          onPress={openGallery}
          style={styles.side}
        />
        <Pressable
          role="button"
          aria-label={t('chat.take_photo')}
          disabled={!isReady}
          onPress={() => void takePicture()}
          style={({ pressed }) => [styles.ring, pressed && styles.pressed, !isReady && styles.closed]}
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
  },
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-around' },
  side: { width: 52, height: 52 },
  ring: {
    width: 74,
    height: 74,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 4,
    borderColor: '#FFF',
    borderRadius: borderRadius.full,
  },
  pressed: { transform: [{ scale: 0.94 }] },
  closed: { opacity: 0.4 },
  shutter: { width: 58, height: 58, borderRadius: borderRadius.full, backgroundColor: '#FFF' },
});

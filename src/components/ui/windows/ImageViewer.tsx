/*
 * Shows the picture at `uri` in a dark window for as long as `uri` is defined; the caller closes
 * it by taking `uri` away in `onClose`.
 */
import { Image, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { useTranslation } from '@/i18n';
import { useLightStatusBar } from '@/platform/statusBar';

import { Window } from './Window';

/** One picture over the whole screen. Any tap closes it. */
export function ImageViewer({ uri, onClose }: { uri?: string; onClose: () => void }) {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  useLightStatusBar(uri !== undefined);
  // One button fills the window, so the x is only a mark inside it and needs no handler. The image
  // is dropped as soon as `uri` is undefined, even if the window is still fading out.
  return (
    <Window visible={uri !== undefined} transparent animationType="fade" onClose={onClose}>
      <Pressable
        role="button"
        aria-label={t('dom_ws.close_image_preview')}
        onPress={onClose}
        style={styles.backdrop}
      >
        {uri !== undefined && <Image source={{ uri }} resizeMode="contain" style={styles.image} />}
        <Icon name="x" size={26} color="#FFF" style={[styles.close, { top: insets.top + 18 }]} />
      </Pressable>
    </Window>
  );
}

/**
 * The x is placed absolutely and so takes no height from the image.
 */
const styles = StyleSheet.create({
  backdrop: { flex: 1, backgroundColor: 'rgba(0,0,0,0.94)' },
  image: { flex: 1 },
  close: { position: 'absolute', right: 18 },
});

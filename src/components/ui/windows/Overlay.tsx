import { useEffect, useState, type ReactNode } from 'react';
import { Animated, Easing, Platform, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AboveKeyboard } from '@/components/ui/AboveKeyboard';
import { Pressable } from '@/components/ui/Pressable';
import { TapShield } from '@/components/ui/TapShield';
import { useTranslation } from '@/i18n';
import { rememberFocus } from '@/platform/focus';

import { Window } from './Window';

interface OverlayProps {
  visible: boolean;
  /** Called by the back button and, in browsers, by Escape. */
  onClose: () => void;
  /** What screen readers call this window. */
  label?: string;
  /** The content fades in at the centre, rises from the bottom, or comes in from the left. */
  place: 'center' | 'bottom' | 'left';
  /** Whether a tap on the dimmed layer closes, too. */
  closesOutside?: boolean;
  children: ReactNode;
}

/** A window over the whole app that dims what lies below it. Sheets and dialogs stand on it. */
export function Overlay({ visible, onClose, label, place, closesOutside, children }: OverlayProps) {
  const { t } = useTranslation();
  return (
    <Window visible={visible} transparent animationType="fade" onClose={onClose} aria-label={label}>
      {/* While it fades out it is still drawn, but nobody may find it any more. */}
      <AboveKeyboard aria-hidden={!visible} style={styles.dim}>
        <Content place={place}>{children}</Content>
        {visible && <TapShield />}
        {/* Last, so that the focus begins in the content, which lies above. */}
        {closesOutside && (
          <Pressable
            role="button"
            aria-label={t('common.close')}
            onPress={onClose}
            style={StyleSheet.absoluteFill}
          />
        )}
      </AboveKeyboard>
    </Window>
  );
}

function Content({ place, children }: Pick<OverlayProps, 'place' | 'children'>) {
  const [way] = useState(() => new Animated.Value({ center: 0, bottom: 240, left: -240 }[place]));
  useEffect(() => {
    Animated.timing(way, {
      toValue: 0,
      duration: 240,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: Platform.OS !== 'web',
    }).start();
  }, [way]);
  const insets = useSafeAreaInsets();
  // Asked for before a field in the content takes the focus.
  const [returnFocus] = useState(rememberFocus);
  useEffect(() => returnFocus, [returnFocus]);

  return (
    <Animated.View
      pointerEvents="box-none"
      style={[
        styles.content,
        styles[place],
        place === 'center' && { paddingTop: insets.top, paddingBottom: insets.bottom },
        { transform: [place === 'left' ? { translateX: way } : { translateY: way }] },
      ]}
    >
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  dim: { flex: 1, backgroundColor: 'rgba(0,0,0,0.5)' },
  content: { flex: 1, zIndex: 1 },
  center: { alignItems: 'center', justifyContent: 'center' },
  bottom: { justifyContent: 'flex-end' },
  left: { flexDirection: 'row' },
});

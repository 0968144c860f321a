import { useEffect, useState, type ReactNode } from 'react';
import {
  Animated,
  Easing,
  KeyboardAvoidingView,
  Modal,
  Platform,
  Pressable,
  StyleSheet,
  View,
} from 'react-native';

interface OverlayProps {
  visible: boolean;
  /** Called by the phone's back button and, in browsers, by Escape. */
  onClose: () => void;
  /** What screen readers call this window. */
  label?: string;
  /** The content fades in at the centre or rises from the bottom. */
  place: 'center' | 'bottom';
  /** Makes the dimmed layer around the content take taps. */
  onPressOutside?: () => void;
  children: ReactNode;
}

/** A window over the whole app that dims what lies below it. Sheets and dialogs stand on it. */
export function Overlay({ visible, onClose, label, place, onPressOutside, children }: OverlayProps) {
  return (
    <Modal
      visible={visible}
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      animationType="fade"
      onRequestClose={onClose}
      aria-label={label}
    >
      <KeyboardAvoidingView behavior="padding" style={styles.dim}>
        {/* Screen readers have the back button and the controls inside. */}
        {onPressOutside && (
          <Pressable aria-hidden focusable={false} onPress={onPressOutside} style={StyleSheet.absoluteFill} />
        )}
        {place === 'bottom' ? (
          <Rising>{children}</Rising>
        ) : (
          <View pointerEvents="box-none" style={styles.center}>
            {children}
          </View>
        )}
      </KeyboardAvoidingView>
    </Modal>
  );
}

function Rising({ children }: { children: ReactNode }) {
  const [below] = useState(() => new Animated.Value(240));
  useEffect(() => {
    Animated.timing(below, {
      toValue: 0,
      duration: 240,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: Platform.OS !== 'web',
    }).start();
  }, [below]);
  return (
    <Animated.View pointerEvents="box-none" style={[styles.bottom, { transform: [{ translateY: below }] }]}>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  dim: { flex: 1, backgroundColor: 'rgba(0,0,0,0.5)' },
  center: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  bottom: { flex: 1, justifyContent: 'flex-end' },
});

import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

/**
 * Lies over what has just come up under a finger, and takes the second of two quick taps: it was meant for what was
 * there before.
 */
export function TapShield() {
  const [isUp, setUp] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setUp(false), 300);
    return () => clearTimeout(timer);
  }, []);
  return isUp ? <View aria-hidden onStartShouldSetResponder={() => true} style={styles.shield} /> : null;
}

const styles = StyleSheet.create({ shield: { ...StyleSheet.absoluteFill, zIndex: 2 } });

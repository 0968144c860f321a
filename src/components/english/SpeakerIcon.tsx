/*
 * Wraps the speaker icon in a pulse of size and opacity that runs while `active` is true.
 */
import { useEffect, useState } from 'react';
import { Animated, Platform } from 'react-native';

import { Icon } from '@/components/ui/Icon';

interface SpeakerIconProps {
  size: number;
  color: string;
  /** It speaks now. */
  active: boolean;
}

/** A loudspeaker that beats while it is heard. */
export function SpeakerIcon({ size, color, active }: SpeakerIconProps) {
  const [pulse] = useState(() => new Animated.Value(0));

  useEffect(() => {
    if (!active) return;
    // 260 ms each way, so a whole beat takes 520 ms.
    const beat = (toValue: number) =>
      Animated.timing(pulse, { toValue, duration: 260, useNativeDriver: Platform.OS !== 'web' });
    const beats = Animated.loop(Animated.sequence([beat(1), beat(0)]));
    beats.start();
    // Runs when `active` turns false or the icon unmounts. The loop is stopped first, then the
    // value goes back to 0, so the icon doesn't freeze half grown.
    return () => {
      beats.stop();
      pulse.setValue(0);
    };
  }, [active, pulse]);

  // At the peak the opacity is 0.55 and the scale 1.32.
  const between = (from: number, to: number) =>
    pulse.interpolate({ inputRange: [0, 1], outputRange: [from, to] });
  return (
    <Animated.View style={{ opacity: between(1, 0.55), transform: [{ scale: between(1, 1.32) }] }}>
      <Icon name="volume" size={size} color={color} />
    </Animated.View>
  );
}

import { useEffect, useRef, useState } from 'react';
import { Animated, Easing } from 'react-native';

/** Moves to a new share from the one that was shown. The first one stands at once, or long lists would be slow. */
export function useGrowth(share: number, duration = 600): Animated.Value {
  const [value] = useState(() => new Animated.Value(share));
  const shown = useRef(share);
  useEffect(() => {
    if (shown.current === share) return;
    shown.current = share;
    const growth = Animated.timing(value, {
      toValue: share,
      duration,
      easing: Easing.out(Easing.quad),
      useNativeDriver: false,
    });
    growth.start();
    return () => growth.stop();
  }, [value, share, duration]);
  return value;
}

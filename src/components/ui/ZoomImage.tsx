import { useRef, useState } from 'react';
import { ActivityIndicator, Image, StyleSheet, View, type GestureResponderEvent } from 'react-native';

import { useTheme } from './theme';
import { moved, toggled, whole, type Point } from './zoom';

interface ZoomImageProps {
  uri: string;
  label: string;
  onError: () => void;
}

/** A picture that two fingers or a double tap enlarge. Scroll views do that on iPhones only. */
export function ZoomImage({ uri, label, onError }: ZoomImageProps) {
  const { colors } = useTheme();
  const [isLoading, setLoading] = useState(true);
  const [frame, setFrame] = useState({ width: 0, height: 0 });
  const [place, setPlace] = useState(whole);
  /** Where the fingers were when the last of them came or left, and where the picture lay then. */
  const start = useRef({ fingers: [] as Point[], place: whole });
  /** Where the frame lies on the screen. */
  const corner = useRef({ x: 0, y: 0 });
  const lastTap = useRef({ time: 0, x: 0, y: 0 });

  /** From the frame's middle. A second finger may lie outside, so its own view tells nothing. */
  const fingersOf = ({ nativeEvent }: GestureResponderEvent) =>
    nativeEvent.touches.map(({ pageX, pageY }) => ({
      x: pageX - corner.current.x - frame.width / 2,
      y: pageY - corner.current.y - frame.height / 2,
    }));

  function follow(event: GestureResponderEvent) {
    const fingers = fingersOf(event);
    if (fingers.length !== start.current.fingers.length) start.current = { fingers, place };
    else setPlace(moved(start.current.place, start.current.fingers, fingers, frame));
  }

  function tap(event: GestureResponderEvent) {
    const { pageX, pageY, locationX, locationY } = event.nativeEvent;
    corner.current = { x: pageX - locationX, y: pageY - locationY };
    const [finger] = fingersOf(event);
    if (!finger) return;
    const time = Date.now();
    const { time: before, x, y } = lastTap.current;
    const isSecond = time - before < 300 && Math.hypot(finger.x - x, finger.y - y) < 30;
    lastTap.current = { time: isSecond ? 0 : time, ...finger };
    const next = isSecond ? toggled(place, finger, frame) : place;
    setPlace(next);
    start.current = { fingers: [finger], place: next };
  }

  return (
    <View
      role="img"
      aria-label={label}
      onLayout={({ nativeEvent }) => setFrame(nativeEvent.layout)}
      onStartShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={tap}
      onResponderMove={follow}
      style={styles.frame}
    >
      <Image
        source={{ uri }}
        resizeMode="contain"
        onLoad={() => setLoading(false)}
        onError={onError}
        style={[
          styles.image,
          { transform: [{ translateX: place.x }, { translateY: place.y }, { scale: place.scale }] },
        ]}
      />
      {isLoading && <ActivityIndicator color={colors.primary} style={StyleSheet.absoluteFill} />}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { height: 360, overflow: 'hidden' },
  // Touches count from the frame.
  image: { flex: 1, pointerEvents: 'none' },
});

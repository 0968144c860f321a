import { useRef, useState } from 'react';
import { Image, StyleSheet, View, type GestureResponderEvent } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Polygon } from 'react-native-svg';

import { Text } from '@/components/ui/Text';
import { borderRadius, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { Point, Quad } from '@/lib/doc-correct';

import { CameraButton } from './CameraButton';

interface DocCornerEditorProps {
  /** Corners count in its pixels. */
  photo: { uri: string; width?: number; height?: number };
  /** Taken over as long as no handle was touched. Without it, the corners are those of the photo. */
  detectedQuad: Quad | null;
  detecting: boolean;
  onCancel: () => void;
  onApply: (corners: Quad) => void;
}

/** Lays four handles on the corners of a photographed page. */
export function DocCornerEditor({ photo, detectedQuad, detecting, onCancel, onApply }: DocCornerEditorProps) {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const [panel, setPanel] = useState({ width: 0, height: 0 });
  const [placed, setPlaced] = useState<Quad | null>(null);

  const width = photo.width || 4032;
  const height = photo.height || 3024;
  const wholePhoto: Quad = [
    [0, 0],
    [width, 0],
    [width, height],
    [0, height],
  ];
  const corners = placed ?? detectedQuad ?? wholePhoto;
  // Room for the handles on the edge of the photo. At the sides, phones take a swipe for the way back.
  const scale = Math.min((panel.width - 2 * target) / width, (panel.height - target) / height);
  const left = (panel.width - width * scale) / 2;
  const top = (panel.height - height * scale) / 2;
  const onScreen = ([x, y]: Point): Point => [left + x * scale, top + y * scale];

  function place(index: number, [x, y]: Point) {
    const next: Quad = [...corners];
    next[index] = [within(x, width), within(y, height)];
    setPlaced(next);
  }

  return (
    <View style={[styles.editor, { marginBottom: Math.max(insets.bottom, spacing.base) }]}>
      <View style={styles.panel} onLayout={({ nativeEvent }) => setPanel(nativeEvent.layout)}>
        {scale > 0 && (
          <>
            <Image
              source={{ uri: photo.uri }}
              style={[styles.photo, { left, top, width: width * scale, height: height * scale }]}
            />
            <Svg pointerEvents="none" width="100%" height="100%" style={StyleSheet.absoluteFill}>
              <Polygon
                points={corners.map(onScreen).join(' ')}
                fill="#3B82F6"
                fillOpacity={0.12}
                stroke="#3B82F6"
                strokeWidth={2}
              />
            </Svg>
            {corners.map((corner, index) => (
              <Handle
                key={index}
                label={`${t('dom_comp.doc_corners')} ${index + 1}`}
                corner={corner}
                at={onScreen(corner)}
                scale={scale}
                onMove={(to) => place(index, to)}
              />
            ))}
          </>
        )}
        {detecting && (
          <Text role="status" kind="note" color="white" style={styles.badge}>
            {t('dom_comp.doc_busy')}
          </Text>
        )}
      </View>
      <Text kind="note" color="white" centered style={styles.hint}>
        {t('dom_comp.doc_editor_hint')}
      </Text>
      <View style={styles.buttons}>
        <CameraButton label={t('common.cancel')} onPress={onCancel} />
        <CameraButton
          prominent
          label={t('dom_comp.doc_apply')}
          disabled={detecting}
          onPress={() => onApply(corners)}
        />
      </View>
    </View>
  );
}

/** A corner may lie a little outside the photo. */
const within = (value: number, length: number) => Math.min(1.25 * length, Math.max(-0.25 * length, value));

interface HandleProps {
  label: string;
  corner: Point;
  /** Where the corner is drawn. */
  at: Point;
  scale: number;
  onMove: (corner: Point) => void;
}

function Handle({ label, corner, at: [left, top], scale, onMove }: HandleProps) {
  const start = useRef({ corner, finger: corner });
  const fingerOf = ({ nativeEvent }: GestureResponderEvent): Point => [nativeEvent.pageX, nativeEvent.pageY];

  return (
    <View
      role="button"
      aria-label={label}
      onStartShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={(event) => {
        start.current = { corner, finger: fingerOf(event) };
        onMove(corner);
      }}
      onResponderMove={(event) => {
        const [x, y] = fingerOf(event);
        const { corner: from, finger } = start.current;
        onMove([from[0] + (x - finger[0]) / scale, from[1] + (y - finger[1]) / scale]);
      }}
      style={[styles.handle, { left: left - target / 2, top: top - target / 2 }]}
    >
      <View style={styles.disc}>
        <View style={styles.dot} />
      </View>
    </View>
  );
}

const target = 44;

const styles = StyleSheet.create({
  editor: { flex: 1 },
  panel: { flex: 1 },
  photo: { position: 'absolute' },
  handle: {
    position: 'absolute',
    width: target,
    height: target,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disc: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
    backgroundColor: '#FFF',
  },
  dot: { width: 10, height: 10, borderRadius: borderRadius.full, backgroundColor: '#3B82F6' },
  badge: {
    position: 'absolute',
    top: spacing.base,
    alignSelf: 'center',
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: borderRadius.full,
    overflow: 'hidden',
    backgroundColor: 'rgba(0, 0, 0, 0.7)',
  },
  hint: { margin: spacing.base },
  buttons: {
    flexDirection: 'row',
    justifyContent: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.base,
  },
});

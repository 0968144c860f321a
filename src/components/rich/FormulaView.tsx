import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import Svg, { Path, Text as SvgText } from 'react-native-svg';

import { useTheme } from '@/components/ui/theme';
import { plainifyFormula } from '@/lib/markup/formulas/plain';

import { type FormulaShape, shapeFormula } from './formulaShape';

interface Props {
  tex: string;
  fontSize: number;
  color: string;
}

/** A thousandth of the letters' size, which grows as the person wants texts larger. */
const useEm = (fontSize: number) => (fontSize * useWindowDimensions().fontScale) / 1000;

/** A formula in a line of text. It stands on the base line, and what is below that hangs out of it. */
export function InlineFormula({ tex, fontSize, color }: Props) {
  const em = useEm(fontSize);
  const shape = shapeFormula(tex, false);
  if (!shape) return <Source tex={tex} fontSize={fontSize} />;
  return (
    <View
      role="img"
      aria-label={plainifyFormula(tex)}
      style={{ width: shape.width * em, height: shape.ascent * em }}
    >
      <Drawing shape={shape} em={em} color={color} />
    </View>
  );
}

/** A formula of its own, in the middle. A long one can be moved sideways. */
export function DisplayFormula({ tex, fontSize, color }: Props) {
  const em = useEm(fontSize);
  const shape = shapeFormula(tex, true);
  if (!shape) return <Source tex={tex} fontSize={fontSize} />;
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.display}>
      <View
        role="img"
        aria-label={plainifyFormula(tex)}
        style={{ width: shape.width * em, height: (shape.ascent + shape.descent) * em }}
      >
        <Drawing shape={shape} em={em} color={color} />
      </View>
    </ScrollView>
  );
}

/** Tells how much room a formula takes in a line. */
export function useFormulaWidth(fontSize: number) {
  const em = useEm(fontSize);
  return (tex: string) => (shapeFormula(tex, false)?.width ?? 0) * em;
}

/** How high a line must be for a formula in it not to touch the next one. */
export function lineHeightFor(tex: string, fontSize: number): number {
  const shape = shapeFormula(tex, false);
  // The line's own letters reach so far above and below the base line.
  const excess = shape ? Math.max(shape.ascent - 930, shape.descent - 240) : 0;
  return ((1200 + 2 * excess) * fontSize) / 1000;
}

/** Left free around a drawing, whose edges would else be cut off between two pixels. */
const margin = 100;

function Drawing({ shape, em, color }: { shape: FormulaShape; em: number; color: string }) {
  const { outlines, words } = shape;
  const [left, top] = [-margin, -shape.ascent - margin];
  const [width, height] = [shape.width + 2 * margin, shape.ascent + shape.descent + 2 * margin];
  return (
    <Svg
      width={width * em}
      height={height * em}
      viewBox={`${left} ${top} ${width} ${height}`}
      style={[styles.drawing, { left: left * em, top: left * em }]}
    >
      {outlines.map(({ path, line, color: own = color }, index) => (
        <Path
          key={index}
          d={path}
          fill={line ? 'none' : own}
          stroke={line ? own : 'none'}
          strokeWidth={line}
        />
      ))}
      {words.map(({ text, x, y, size, color: own = color }, index) => (
        <SvgText key={index} x={x} y={y} fontSize={size} fill={own}>
          {text}
        </SvgText>
      ))}
    </Svg>
  );
}

/** What can't be typeset shows as it was written. */
function Source({ tex, fontSize }: { tex: string; fontSize: number }) {
  const { colors } = useTheme();
  return <Text style={{ color: colors.error, fontSize, fontFamily: 'monospace' }}>{tex}</Text>;
}

const styles = StyleSheet.create({
  drawing: { position: 'absolute' },
  display: { flexGrow: 1, justifyContent: 'center', paddingVertical: 8 },
});

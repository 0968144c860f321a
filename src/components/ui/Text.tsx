import type { ReactNode, Ref } from 'react';
import {
  PixelRatio,
  Text as NativeText,
  type StyleProp,
  type TextProps as NativeTextProps,
  type TextStyle,
} from 'react-native';

import { fontSize, fontWeight, useTheme, type ColorName } from './theme';

/** Size, height of a line and weight. The height is fixed, since Chinese letters would otherwise make lines taller. */
const kinds = {
  title: { fontSize: fontSize.lg, lineHeight: 28, fontWeight: fontWeight.bold },
  heading: { fontSize: fontSize.md, lineHeight: 24, fontWeight: fontWeight.bold },
  body: { fontSize: fontSize.base, lineHeight: 22 },
  note: { fontSize: fontSize.sm, lineHeight: 20 },
  caption: { fontSize: fontSize.xs, lineHeight: 16 },
  code: { fontSize: fontSize.sm, lineHeight: 20, fontFamily: 'monospace' },
} as const satisfies Record<string, TextStyle>;

type TextKind = keyof typeof kinds;

/** What a style may add to a text: its measures come from `kind` and `size`. */
type TextLook = TextStyle & { fontSize?: never; lineHeight?: never; fontFamily?: never };

interface TextProps extends Omit<NativeTextProps, 'style'> {
  ref?: Ref<NativeText>;
  /** At their usual size: larger letters get more lines, unless their own growth is limited. */
  numberOfLines?: number;
  kind?: TextKind;
  /** For the few sizes that lie between those of the kinds. */
  size?: number;
  strong?: boolean;
  color?: ColorName;
  /** In lines of even length, so that no word is left alone on the last. */
  balanced?: boolean;
  /** In the middle, and balanced. */
  centered?: boolean;
  style?: StyleProp<TextLook>;
}

/** What phones call the balanced strategy. */
const balancedInBrowsers: object = { textWrap: 'balance' };

/** Every text of the app's screens. */
export function Text({
  kind = 'body',
  size,
  strong,
  color = 'text',
  centered,
  balanced = centered,
  style,
  children,
  ...props
}: TextProps) {
  const { colors } = useTheme();
  return (
    <NativeText
      textBreakStrategy={balanced ? 'balanced' : undefined}
      {...props}
      numberOfLines={linesFor(props)}
      style={[
        kinds[kind],
        size !== undefined && { fontSize: size, lineHeight: lineHeightOf(size) },
        strong && { fontWeight: fontWeight.semibold },
        { color: colors[color] },
        centered && { textAlign: 'center' },
        balanced && balancedInBrowsers,
        style,
      ]}
    >
      {straight(children)}
    </NativeText>
  );
}

/** A part of a text that looks or acts differently. What isn't named is as in the text around it. */
export function Span({
  kind,
  strong,
  color,
  style,
  children,
  ...props
}: Omit<TextProps, 'size' | 'balanced' | 'centered'>) {
  const { colors } = useTheme();
  return (
    <NativeText
      {...props}
      style={[
        kind && kinds[kind],
        strong && { fontWeight: fontWeight.semibold },
        color && { color: colors[color] },
        style,
      ]}
    >
      {straight(children)}
    </NativeText>
  );
}

/** Leaves out the signs that turn the direction of writing: behind one, "gpj.apk" reads as "kpa.jpg". */
function straight(children: ReactNode): ReactNode {
  if (typeof children === 'string') return children.replace(/[\u202A-\u202E\u2066-\u2069]/g, '');
  return Array.isArray(children) ? children.map(straight) : children;
}

function linesFor({ numberOfLines, adjustsFontSizeToFit, maxFontSizeMultiplier }: TextProps) {
  if (!numberOfLines || adjustsFontSizeToFit || maxFontSizeMultiplier) return numberOfLines;
  return Math.ceil(numberOfLines * PixelRatio.getFontScale() - 0.2);
}

/** Large letters need less room between their lines. */
const lineHeightOf = (size: number) => Math.round(size * (size < 18 ? 1.45 : 1.3));

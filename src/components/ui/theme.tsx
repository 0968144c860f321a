import { createContext, useContext, type ReactNode } from 'react';
import { Platform, type ViewStyle } from 'react-native';

import type { Tone } from '@/lib/tone';

const palette = {
  background: '#F0F7FF',
  /** The lower end of the home screen's gradient, which starts at `background`. */
  backgroundBottom: '#E1EDFD',
  surface: '#FFFFFF',
  surfaceLight: '#F8FAFC',
  primary: '#4A7DE0',
  primaryLight: '#7BA3F5',
  secondary: '#3E6BC8',
  accent: '#4A7DE0',
  text: '#374151',
  textSecondary: '#6B7280',
  textMuted: '#9CA3AF',
  success: '#34C759',
  warning: '#FF9F0A',
  error: '#FF3B30',
  info: '#4A7DE0',
  border: 'rgba(0, 0, 0, 0.04)',
  borderStrong: 'rgba(0, 0, 0, 0.08)',
  dangerSoft: '#FDECEC',
  warningSoft: '#FFF4E5',
  successSoft: '#E8F8ED',
  infoSoft: '#E8F0FE',
  dangerText: '#B91C1C',
  warningText: '#B45309',
  successText: '#1B8C3A',
  infoText: '#3E6BC8',
  inputBg: '#F5F7FA',
  cardBg: '#FFFFFF',
  /** Stands on coloured buttons and pictures. */
  white: '#FFF',
};

export type ColorName = keyof typeof palette;

/** The colours of letters, of the ground below them, and of a bar or a frame that belongs to them. */
export const toneColors = {
  good: { ink: 'successText', ground: 'successSoft', fill: 'success' },
  busy: { ink: 'infoText', ground: 'infoSoft', fill: 'primary' },
  warning: { ink: 'warningText', ground: 'warningSoft', fill: 'warning' },
  bad: { ink: 'dangerText', ground: 'dangerSoft', fill: 'error' },
  quiet: { ink: 'textSecondary', ground: 'inputBg', fill: 'textMuted' },
} as const satisfies Record<Tone, Record<'ink' | 'ground' | 'fill', ColorName>>;

export interface ThemeValue {
  theme: 'companion' | 'dark';
  isDark: boolean;
  /** There is one theme so far, so this changes nothing. */
  toggle: () => void;
  colors: Readonly<typeof palette>;
}

const companion: ThemeValue = { theme: 'companion', isDark: false, toggle: () => undefined, colors: palette };

const ThemeContext = createContext(companion);

export function ThemeProvider({ children }: { children: ReactNode }) {
  return <ThemeContext value={companion}>{children}</ThemeContext>;
}

export const useTheme = (): ThemeValue => useContext(ThemeContext);

export const spacing = { xs: 4, sm: 8, md: 12, base: 16, lg: 20, xl: 24, xxl: 32, xxxl: 40 } as const;

export const borderRadius = { sm: 8, md: 12, base: 16, lg: 20, xl: 24, full: 9999 } as const;

export const fontSize = { xs: 11, sm: 13, base: 15, md: 17, lg: 20, xl: 24, xxl: 32 } as const;

export const fontWeight = { regular: '400', medium: '500', semibold: '600', bold: '700' } as const;

/** Lines and rows that are longer don't read well. */
export const readableWidth: ViewStyle = { width: '100%', maxWidth: 640, alignSelf: 'center' };

export const shadows = {
  sm: shadow(0.5, 0.04, 1, 1),
  card: shadow(1, 0.06, 3, 2),
  elevated: shadow(2, 0.08, 8, 4),
  nav: shadow(-1, 0.04, 4, 3),
  none: shadow(0, 0, 0, 0),
};

/** Phones draw the elevation, browsers a box shadow. */
function shadow(height: number, opacity: number, radius: number, elevation: number): ViewStyle {
  if (Platform.OS === 'web') return { boxShadow: `0 ${height}px ${radius}px rgba(0, 0, 0, ${opacity})` };
  return {
    shadowColor: '#000',
    shadowOffset: { width: 0, height },
    shadowOpacity: opacity,
    shadowRadius: radius,
    elevation,
  };
}

/**
 * A translucent variant of a colour of three or six hexadecimal digits, with or without its "#".
 * `alpha` is two such digits: "1A" is a tenth.
 */
export function withAlpha(color: string, alpha: string): string {
  const digits = color.replace('#', '');
  return `#${digits.length === 3 ? digits.replace(/./g, '$&$&') : digits}${alpha}`;
}

/*
 * Draws a short text in a rounded box, with the color of both taken from the tone.
 */
import { StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, toneColors, useTheme } from '@/components/ui/theme';
import type { Tone } from '@/lib/tone';

interface BannerProps {
  tone: Tone;
  text: string;
}

/** A line about something that just went wrong or changed. */
export function Banner({ tone, text }: BannerProps) {
  const { colors } = useTheme();
  // Both are names of theme colors, not values: Text takes ink by name, while the View needs
  // ground looked up in colors.
  const { ink, ground } = toneColors[tone];
  return (
    <View style={[styles.banner, { backgroundColor: colors[ground] }]}>
      <Text role="alert" kind="note" color={ink}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { paddingHorizontal: spacing.md, paddingVertical: spacing.sm, borderRadius: borderRadius.md },
});

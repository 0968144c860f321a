import { StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';

interface BannerProps {
  tone: 'danger' | 'warning' | 'neutral';
  text: string;
}

/** A line about something that just went wrong or changed. */
export function Banner({ tone, text }: BannerProps) {
  const { colors } = useTheme();
  const [background, color] = {
    danger: [colors.dangerSoft, 'dangerText'] as const,
    warning: [colors.warningSoft, 'warningText'] as const,
    neutral: [colors.infoSoft, 'infoText'] as const,
  }[tone];
  return (
    <View style={[styles.banner, { backgroundColor: background }]}>
      <Text role="alert" kind="note" color={color}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { paddingHorizontal: spacing.md, paddingVertical: spacing.sm, borderRadius: borderRadius.md },
});

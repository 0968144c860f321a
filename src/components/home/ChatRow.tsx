import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View, type PressableProps } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { initial } from '@/lib/text';

import { useHomeMetrics } from './useHomeMetrics';

interface ChatRowProps extends Omit<PressableProps, 'style' | 'children'> {
  title: string;
  subtitle: string;
}

export function ChatRow({ title, subtitle, ...pressable }: ChatRowProps) {
  const { colors } = useTheme();
  const { row } = useHomeMetrics();

  return (
    <PressableScale
      {...pressable}
      style={[styles.row, { minHeight: row.height - 2, backgroundColor: colors.surface }]}
    >
      <LinearGradient
        colors={[colors.primaryLight, colors.secondary]}
        style={[styles.avatar, { width: row.avatar, height: row.avatar }]}
      >
        <Text
          aria-hidden
          maxFontSizeMultiplier={1.2}
          style={[styles.letter, { fontSize: 0.42 * row.avatar }]}
        >
          {initial(title)}
        </Text>
      </LinearGradient>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.title, { color: colors.text, fontSize: row.title }]}>
          {title}
        </Text>
        <Text numberOfLines={1} style={{ color: colors.textMuted, fontSize: row.subtitle }}>
          {subtitle}
        </Text>
      </View>
      <Icon name="chevronRight" size={18} color={colors.textMuted} />
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.sm,
    paddingHorizontal: 14,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  avatar: { alignItems: 'center', justifyContent: 'center', borderRadius: borderRadius.full },
  letter: { color: '#FFF', fontWeight: fontWeight.bold },
  texts: { flex: 1, gap: 2 },
  title: { fontWeight: fontWeight.semibold },
});

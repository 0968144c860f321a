import { StyleSheet, View } from 'react-native';

import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme, type ColorName } from '@/components/ui/theme';

interface StatProps {
  value: string | number;
  label: string;
  color?: ColorName;
  /** Of the value's letters. */
  size?: number;
  /** A white card of its own, not a part of one. */
  raised?: boolean;
  /** Leads to what was counted. */
  onPress?: () => void;
}

/** A number over what it says. Several in a row share its width. */
export function Stat({ value, label, color, size = 20, raised, onPress }: StatProps) {
  const { colors } = useTheme();
  const look = [styles.stat, raised && [styles.raised, { backgroundColor: colors.surface }]];
  const content = (
    <>
      <Text numberOfLines={1} adjustsFontSizeToFit size={size} strong color={color}>
        {value}
      </Text>
      <Text numberOfLines={2} kind="note" color="textSecondary" centered>
        {label}
      </Text>
    </>
  );
  if (onPress) {
    return (
      <PressableScale onPress={onPress} style={look}>
        {content}
      </PressableScale>
    );
  }
  return (
    <View accessible style={look}>
      {content}
    </View>
  );
}

const styles = StyleSheet.create({
  stat: { flex: 1, alignItems: 'center', gap: 2 },
  raised: {
    paddingHorizontal: spacing.sm,
    paddingVertical: 14,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
});

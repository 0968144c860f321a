import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, useTheme } from '@/components/ui/theme';

/** How many things wait; nothing where none do. */
export function CountBadge({ count, style }: { count: number; style?: StyleProp<ViewStyle> }) {
  const { colors } = useTheme();
  if (count <= 0) return null;
  return (
    <View style={[styles.badge, { backgroundColor: colors.error }, style]}>
      <Text maxFontSizeMultiplier={1.2} kind="caption" color="white" style={styles.count}>
        {count > 99 ? '99+' : count}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    minWidth: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 5,
    borderRadius: borderRadius.full,
  },
  count: { fontWeight: fontWeight.bold },
});

import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';

/** One of a few things that were done today, side by side. */
export function TodayStat({ icon, label }: { icon: IconName; label: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.stat}>
      <Icon name={icon} size={22} color={colors.primary} />
      <Text kind="note" centered>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({ stat: { flex: 1, alignItems: 'center', gap: spacing.xs } });

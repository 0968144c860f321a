import { StyleSheet, Text, View } from 'react-native';

import { Icon, type IconName } from './Icon';
import { spacing, useTheme } from './theme';

interface EmptyViewProps {
  message: string;
  icon?: IconName;
}

export function EmptyView({ message, icon = 'document-outline' }: EmptyViewProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.area, { backgroundColor: colors.background }]}>
      <Icon name={icon} size={48} color={colors.textSecondary} />
      <Text style={[styles.message, { color: colors.textSecondary }]}>{message}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.xl },
  message: { marginTop: spacing.base, fontSize: 16, textAlign: 'center' },
});

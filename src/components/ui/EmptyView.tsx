import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from './Icon';
import { Text } from './Text';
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
      <Text size={16} color="textSecondary" centered style={styles.message}>
        {message}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.xl },
  message: { marginTop: spacing.base },
});

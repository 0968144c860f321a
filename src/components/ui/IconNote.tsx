import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from './Icon';
import { Text } from './Text';
import { spacing, useTheme, type ColorName } from './theme';

/** A small explanation behind a sign of what it is about. */
export function IconNote({
  icon,
  text,
  color = 'textSecondary',
}: {
  icon: IconName;
  text: string;
  color?: ColorName;
}) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Icon name={icon} size={16} color={colors[color]} style={styles.icon} />
      <Text kind="note" color={color} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm },
  // In the middle of the first line.
  icon: { marginTop: 2 },
  text: { flex: 1, minWidth: 0 },
});

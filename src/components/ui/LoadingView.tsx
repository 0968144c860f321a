import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { spacing, useTheme } from './theme';

export function LoadingView({ message }: { message?: string }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.area, { backgroundColor: colors.background }]}>
      <ActivityIndicator size="large" color={colors.primary} />
      {message ? <Text style={[styles.message, { color: colors.textSecondary }]}>{message}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.xl },
  message: { marginTop: spacing.md, fontSize: 14, textAlign: 'center' },
});

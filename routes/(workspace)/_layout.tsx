import { Stack } from 'expo-router';

import { useTheme } from '@/components/ui/theme';

export default function WorkspaceLayout() {
  const { colors } = useTheme();
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }} />
  );
}

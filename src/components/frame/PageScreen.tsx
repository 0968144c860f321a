import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { HeaderBar } from '@/components/ui/HeaderBar';
import { useTheme } from '@/components/ui/theme';

import { useGoBack } from './useGoBack';

/** A screen under a header that leads back, for content that fills it and scrolls by itself. */
export function PageScreen({ title, children }: { title: string; children: ReactNode }) {
  const { colors } = useTheme();
  const goBack = useGoBack();
  return (
    <View style={[styles.screen, { backgroundColor: colors.background }]}>
      <HeaderBar title={title} onBack={goBack} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });

import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AboveKeyboard } from '@/components/ui/AboveKeyboard';
import { Text } from '@/components/ui/Text';
import { fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

/** The frame of the screens by which people come in: the app's name, what this is about, and a form. */
export function EntryScreen({ subtitle, children }: { subtitle: string; children: ReactNode }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const safeArea = { paddingTop: insets.top + 56, paddingBottom: insets.bottom + spacing.xl };

  return (
    <LinearGradient colors={[colors.backgroundBottom, colors.background]} style={styles.screen}>
      <AboveKeyboard style={styles.screen}>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={[styles.content, safeArea]}>
          <View style={styles.head}>
            <Text role="heading" size={36} color="primary" centered style={styles.name}>
              {t('common.app_name')}
            </Text>
            <Text color="textSecondary" centered>
              {subtitle}
            </Text>
          </View>
          {children}
        </ScrollView>
      </AboveKeyboard>
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: {
    flexGrow: 1,
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    gap: spacing.base,
    paddingHorizontal: spacing.xl,
  },
  head: { gap: spacing.sm, marginBottom: spacing.xl },
  name: { fontWeight: fontWeight.bold },
});

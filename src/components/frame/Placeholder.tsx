import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { EmptyView } from '@/components/ui/EmptyView';
import { HeaderBar } from '@/components/ui/HeaderBar';
import { useTheme } from '@/components/ui/theme';
import { useTranslation, type TextKey } from '@/i18n';

/** Stands where a screen is still to come: it names that screen and leads back. */
export function Placeholder({ title }: { title: TextKey }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();

  return (
    <View style={[styles.screen, { backgroundColor: colors.background }]}>
      <HeaderBar title={t(title)} onBack={router.canGoBack() ? router.back : undefined} />
      <EmptyView message={t('common.coming_soon')} />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });

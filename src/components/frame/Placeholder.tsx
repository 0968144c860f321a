import { StyleSheet, View } from 'react-native';

import { EmptyView } from '@/components/ui/EmptyView';
import { HeaderBar } from '@/components/ui/HeaderBar';
import { useTheme } from '@/components/ui/theme';
import { useTranslation, type TextKey } from '@/i18n';

import { useGoBack } from './useGoBack';

interface PlaceholderProps {
  title: TextKey;
  /** A tab has nothing to go back to. */
  isTab?: boolean;
}

/** Stands where a screen is still to come: it names that screen and leads back. */
export function Placeholder({ title, isTab = false }: PlaceholderProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const goBack = useGoBack();

  return (
    <View style={[styles.screen, { backgroundColor: colors.background }]}>
      <HeaderBar title={t(title)} onBack={isTab ? undefined : goBack} />
      <EmptyView message={t('common.coming_soon')} />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });

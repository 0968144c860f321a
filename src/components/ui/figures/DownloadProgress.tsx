import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { Meter } from './Meter';

/** `fraction` is null where nobody tells the size. */
export function DownloadProgress({ fraction }: { fraction: number | null }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const percent = Math.round((fraction ?? 0) * 100);

  return (
    <View style={styles.progress}>
      <ActivityIndicator size="large" color={colors.primary} />
      <Text color="textSecondary">
        {fraction === null
          ? t('dom_comp.update_downloading_unsized')
          : t('dom_comp.update_downloading', { percent })}
      </Text>
      {fraction !== null && (
        <Meter
          percent={percent}
          color={colors.primary}
          trackColor={colors.infoSoft}
          height={8}
          style={styles.bar}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  progress: { alignItems: 'center', gap: spacing.md },
  bar: { alignSelf: 'stretch' },
});

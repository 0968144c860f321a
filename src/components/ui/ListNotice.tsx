import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n';

import { Button } from './Button';
import { Text } from './Text';
import { spacing, useTheme } from './theme';

interface ListNoticeProps {
  /** A spinner where there is none. */
  text?: string;
  onRetry?: () => void;
}

/** What a sheet shows in place of a list. `LoadingView` and its like do the same for a whole screen. */
export function ListNotice({ text, onRetry }: ListNoticeProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={styles.area}>
      {text ? (
        <Text role={onRetry ? 'alert' : undefined} color="textSecondary" centered>
          {text}
        </Text>
      ) : (
        <ActivityIndicator color={colors.primary} aria-label={t('common.loading')} />
      )}
      {onRetry && <Button kind="quiet" label={t('common.retry')} onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  area: {
    minHeight: 120,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    padding: spacing.lg,
  },
});

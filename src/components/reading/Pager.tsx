import { StyleSheet, View } from 'react-native';

import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface PagerProps {
  current: number;
  total: number;
  onGo: (page: number) => void;
}

export function Pager({ current, total, onGo }: PagerProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const step = (to: number, label: string) => {
    const isThere = to >= 1 && to <= total;
    return (
      <IconButton
        icon={to < current ? 'chevronLeft' : 'chevronRight'}
        label={label}
        size={20}
        color="primary"
        disabled={!isThere}
        onPress={() => onGo(to)}
        style={styles.button}
      />
    );
  };
  return (
    <View style={[styles.row, { backgroundColor: colors.surface, borderColor: colors.borderStrong }]}>
      {step(current - 1, t('dom_ws.prev_page'))}
      <Text kind="note" color="textSecondary" centered style={styles.place}>
        {t('reading.page', { cur: current, total })}
      </Text>
      {step(current + 1, t('dom_ws.next_page'))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  button: { width: 56 },
  place: { minWidth: 88, fontVariant: ['tabular-nums'] },
});

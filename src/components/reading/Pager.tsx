import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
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
      <Pressable
        role="button"
        aria-label={label}
        disabled={!isThere}
        onPress={() => onGo(to)}
        style={styles.button}
      >
        <Icon
          name={to < current ? 'chevronLeft' : 'chevronRight'}
          color={isThere ? colors.primary : colors.textMuted}
        />
      </Pressable>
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
  button: { width: 56, height: 44, alignItems: 'center', justifyContent: 'center' },
  place: { minWidth: 88, fontVariant: ['tabular-nums'] },
});

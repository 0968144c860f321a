import { StyleSheet, View } from 'react-native';

import { ColorGround } from '@/components/ui/ColorGround';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { yuan } from '@/lib/partner/money';

interface BalanceCardProps {
  available_cents: number;
  frozen_cents: number;
  total_earned_cents: number;
}

/** What a partner can withdraw, and what they have earned in all. */
export function BalanceCard({ available_cents, frozen_cents, total_earned_cents }: BalanceCardProps) {
  const { t } = useTranslation();
  const small = [
    { label: t('distribution.frozen'), cents: frozen_cents },
    { label: t('distribution.total_earned'), cents: total_earned_cents },
  ];
  return (
    <ColorGround style={styles.card}>
      <View accessible>
        <Text kind="note" color="white">
          {t('distribution.balance')}
        </Text>
        <Text numberOfLines={1} adjustsFontSizeToFit size={32} strong color="white">
          {`¥${yuan(available_cents)}`}
        </Text>
      </View>
      <View style={styles.row}>
        {small.map(({ label, cents }) => (
          <View key={label} accessible style={styles.half}>
            <Text kind="note" color="white">
              {label}
            </Text>
            <Text numberOfLines={1} adjustsFontSizeToFit kind="heading" color="white">
              {`¥${yuan(cents)}`}
            </Text>
          </View>
        ))}
      </View>
    </ColorGround>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.lg, borderRadius: borderRadius.base, ...shadows.card },
  row: { flexDirection: 'row', gap: spacing.md },
  half: { flex: 1 },
});

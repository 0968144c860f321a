import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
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
  const { colors } = useTheme();
  const small = [
    { label: t('distribution.frozen'), cents: frozen_cents },
    { label: t('distribution.total_earned'), cents: total_earned_cents },
  ];
  return (
    <LinearGradient
      colors={[colors.primary, colors.secondary]}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={styles.card}
    >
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
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.lg, borderRadius: borderRadius.base, ...shadows.card },
  row: { flexDirection: 'row', gap: spacing.md },
  half: { flex: 1 },
});

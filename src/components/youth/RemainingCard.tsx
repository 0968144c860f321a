import { StyleSheet, Text } from 'react-native';

import { Card } from '@/components/ui/Card';
import { fontSize, fontWeight, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useYouthState, type YouthSettings } from '@/lib/youth';

/** Minutes and seconds: "2:05". */
function clockText(remaining: number | null): string {
  if (remaining === null) return '—';
  const seconds = Math.max(0, Math.floor(remaining));
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}

export function RemainingCard({ settings }: { settings: YouthSettings }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { remainingSeconds } = useYouthState();

  return (
    <Card title={t('dom_safety.youth.remaining_title')}>
      <Text style={[styles.time, { color: colors.primary }]}>{clockText(remainingSeconds)}</Text>
      <Text style={[styles.note, { color: colors.textSecondary }]}>
        {t('dom_safety.youth.curfew_note', { ...settings.curfew })}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  time: { fontSize: fontSize.xxl, fontWeight: fontWeight.bold, fontVariant: ['tabular-nums'] },
  note: { fontSize: fontSize.sm, lineHeight: 20 },
});

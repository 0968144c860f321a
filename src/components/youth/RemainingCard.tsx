import { StyleSheet } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { fontWeight } from '@/components/ui/theme';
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
  const { remainingSeconds } = useYouthState();

  return (
    <Card title={t('dom_safety.youth.remaining_title')}>
      <Text size={32} color="primary" style={styles.time}>
        {clockText(remainingSeconds)}
      </Text>
      <Text kind="note" color="textSecondary">
        {t('dom_safety.youth.curfew_note', { ...settings.curfew })}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  time: { fontWeight: fontWeight.bold, fontVariant: ['tabular-nums'] },
});

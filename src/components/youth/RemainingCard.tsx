import { StyleSheet } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { fontWeight } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { minutesText } from '@/lib/time';
import { useYouthState, type YouthSettings } from '@/lib/youth';

export function RemainingCard({ settings }: { settings: YouthSettings }) {
  const { t } = useTranslation();
  const { remainingSeconds } = useYouthState();

  return (
    <Card title={t('dom_safety.youth.remaining_title')}>
      <Text size={32} color="primary" style={styles.time}>
        {remainingSeconds === null ? '—' : minutesText(Math.max(0, remainingSeconds))}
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

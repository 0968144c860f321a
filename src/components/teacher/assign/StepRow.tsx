import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface StepRowProps {
  /** How far the choice is. */
  label: string;
  onBack?: () => void;
  disabled: boolean;
  onNext: () => void;
}

/** Leads on from a step of choices, and back. */
export function StepRow({ label, onBack, disabled, onNext }: StepRowProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.row}>
      {onBack && <Button kind="quiet" label={t('teacher.prev')} onPress={onBack} />}
      <Text numberOfLines={1} kind="note" color="textSecondary" style={styles.label}>
        {label}
      </Text>
      <Button label={t('teacher.next')} disabled={disabled} onPress={onNext} style={styles.next} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  label: { flex: 1 },
  next: { paddingHorizontal: spacing.xl },
});

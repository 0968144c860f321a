import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface SubmitRowProps {
  label: string;
  busy?: boolean;
  disabled?: boolean;
  onSubmit: () => void;
  onCancel: () => void;
}

/** The end of a form: the way out, and the step that the form is for. */
export function SubmitRow({ onSubmit, onCancel, ...submit }: SubmitRowProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.row}>
      <Button kind="quiet" label={t('common.cancel')} onPress={onCancel} />
      <Button {...submit} onPress={onSubmit} style={styles.submit} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  submit: { flex: 1 },
});

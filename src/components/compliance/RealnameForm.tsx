import { StyleSheet, Text } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/Input';
import { fontSize, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useSubmitRealname, type Proof } from '@/lib/compliance';
import { errorText } from '@/lib/http';

interface RealnameFormProps {
  proof: Proof;
  onChange: (proof: Proof) => void;
  onBack: () => void;
  /** The server has verified the person. */
  onDone: () => void;
}

export function RealnameForm({ proof, onChange, onBack, onDone }: RealnameFormProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { mutate, data: status, error, isPending } = useSubmitRealname();

  const isComplete = proof.name.trim().length >= 2 && /^\d{17}[\dX]$/.test(proof.idNumber.trim());
  const failure = error
    ? errorText(t, error)
    : status && !status.verified && t('dom_tabs.realname_unverified');

  return (
    <>
      <Card>
        <Input
          label={`${t('dom_safety.realname.field_name')} *`}
          placeholder={t('dom_safety.realname.ph_name')}
          value={proof.name}
          onChangeText={(name) => onChange({ ...proof, name })}
          maxLength={32}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
        />
        <Input
          label={`${t('dom_safety.realname.field_id')} *`}
          placeholder={t('dom_safety.realname.ph_id')}
          value={proof.idNumber}
          onChangeText={(text) => onChange({ ...proof, idNumber: text.toUpperCase() })}
          maxLength={18}
          autoCapitalize="characters"
          autoCorrect={false}
          autoComplete="off"
          error={failure || undefined}
        />
        <Text style={[styles.hint, { color: colors.textMuted }]}>{t('dom_safety.realname.burn_hint')}</Text>
      </Card>
      <Button
        label={t('dom_safety.realname.submit_verify')}
        disabled={!isComplete}
        busy={isPending}
        onPress={() => mutate(proof, { onSuccess: ({ verified }) => verified && onDone() })}
      />
      <Button kind="link" label={t('teacher.prev')} onPress={onBack} />
    </>
  );
}

const styles = StyleSheet.create({
  hint: { fontSize: fontSize.sm, lineHeight: 20 },
});

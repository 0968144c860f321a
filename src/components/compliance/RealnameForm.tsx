import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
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

const idLength = 18;

export function RealnameForm({ proof, onChange, onBack, onDone }: RealnameFormProps) {
  const { t } = useTranslation();
  const { mutate, data: status, error, isPending } = useSubmitRealname();

  const isIdNumber = /^\d{17}[\dX]$/.test(proof.idNumber.trim());

  function failure() {
    if (proof.idNumber.length === idLength && !isIdNumber) return t('dom_safety.realname.err_id_format');
    if (error) return errorText(t, error);
    return status && !status.verified ? t('dom_tabs.realname_unverified') : undefined;
  }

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
          maxLength={idLength}
          autoCapitalize="characters"
          autoCorrect={false}
          autoComplete="off"
          error={failure()}
        />
        <Text kind="note" color="textSecondary">
          {t('dom_safety.realname.burn_hint')}
        </Text>
      </Card>
      <Button
        label={t('dom_safety.realname.submit_verify')}
        disabled={!isIdNumber || proof.name.trim().length < 2}
        busy={isPending}
        onPress={() => mutate(proof, { onSuccess: ({ verified }) => verified && onDone() })}
      />
      <Button kind="link" label={t('teacher.prev')} onPress={onBack} />
    </>
  );
}

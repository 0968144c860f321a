import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { useTranslation } from '@/i18n';

interface ContactCardProps {
  placeholder: string;
  value: string;
  onChange: (contact: string) => void;
}

/** How to reach someone who wants an answer. */
export function ContactCard({ placeholder, value, onChange }: ContactCardProps) {
  const { t } = useTranslation();
  return (
    <Card title={t('dom_safety.contact_label')} aside={t('dom_safety.optional')}>
      <Input
        placeholder={placeholder}
        value={value}
        onChangeText={onChange}
        maxLength={256}
        autoCapitalize="none"
      />
    </Card>
  );
}

import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';

interface WindowSwitchProps {
  days: number;
  onChange: (days: number) => void;
}

/** Whether a report looks back over a week or a month. */
export function WindowSwitch({ days, onChange }: WindowSwitchProps) {
  const { t } = useTranslation();
  return (
    <ViewSwitch
      kind="radio"
      views={[
        { value: '7', label: t('teacher.last_7d') },
        { value: '30', label: t('teacher.last_30d') },
      ]}
      current={String(days)}
      onChange={(value) => onChange(Number(value))}
    />
  );
}

import { StyleSheet } from 'react-native';

import { Button } from '@/components/ui/Button';
import { ChoiceRow } from '@/components/ui/fields/ChoiceRow';
import { ListNotice } from '@/components/ui/ListNotice';
import { spacing, useTheme } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import type { LlmSelection } from '@/lib/settings/client';
import { useLlmOptions } from '@/lib/settings/queries';

interface ModelPickerProps {
  visible: boolean;
  onClose: () => void;
  /** `null` leaves the choice to the server. */
  value: LlmSelection | null;
  onChange: (value: LlmSelection | null) => void;
}

export function ModelPicker({ value, onChange, ...sheet }: ModelPickerProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { data: options } = useLlmOptions({ enabled: sheet.visible });

  return (
    <BottomSheet
      {...sheet}
      title={t('model.select_model')}
      footer={<Button label={t('common.done')} onPress={sheet.onClose} style={styles.done} />}
    >
      {options ? (
        <>
          <ChoiceRow
            kind="radio"
            icon="thermometer"
            label={t('model.system_default')}
            checked={value === null}
            onPress={() => onChange(null)}
          />
          {options.map(({ profile_id, model_id, profile_name, model_name, provider }) => (
            <ChoiceRow
              key={`${profile_id}-${model_id}`}
              kind="radio"
              icon="settings"
              iconColor={colors.primary}
              label={profile_name}
              detail={provider ? `${model_name} · ${provider}` : model_name}
              checked={value?.profile_id === profile_id && value.model_id === model_id}
              onPress={() => onChange({ profile_id, model_id })}
            />
          ))}
          {options.length === 0 && <ListNotice text={t('model.no_models')} />}
        </>
      ) : (
        <ListNotice />
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ done: { marginTop: spacing.sm } });

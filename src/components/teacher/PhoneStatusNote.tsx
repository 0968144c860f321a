import { ActivityIndicator } from 'react-native';

import { Button } from '@/components/ui/Button';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';
import type { usePhoneStatus } from '@/lib/teacher/classes/queries';

/** Tells what a student's number stands for. */
export function PhoneStatusNote({ check }: { check: ReturnType<typeof usePhoneStatus> }) {
  const { t } = useTranslation();
  const { colors } = useTheme();

  if (check.isPending || check.isFetching) return <ActivityIndicator size="small" color={colors.primary} />;
  if (check.error) {
    return (
      <>
        <Text role="alert" kind="note" color="error">
          {errorText(t, check.error)}
        </Text>
        <Button kind="link" label={t('common.retry')} onPress={() => void check.refetch()} />
      </>
    );
  }
  switch (check.data) {
    case 'new':
      return <IconNote icon="checkCircle" color="successText" text={t('teacher.status_new')} />;
    case 'existing_unbound':
      return <IconNote icon="messageCircle" text={t('teacher.status_existing_unbound')} />;
    case 'invalid':
      return <IconNote icon="messageCircle" text={t('teacher.not_bindable')} />;
    case 'bound_other':
    case 'bound_self':
      return (
        <Text role="alert" kind="note" color="error">
          {t(`teacher.phone_${check.data}`)}
        </Text>
      );
    default:
      return null;
  }
}

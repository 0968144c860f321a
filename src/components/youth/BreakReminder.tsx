import { StyleSheet } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';
import { Overlay } from '@/components/ui/windows/Overlay';
import { useTranslation } from '@/i18n';
import { endBreakReminder, useYouthLock } from '@/lib/youth';

/** Tells a student who has learned long enough to rest. */
export function BreakReminder() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { breakMinutes } = useYouthLock();
  if (breakMinutes === null) return null;
  const title = t('dom_comp.youth_break_title', { min: breakMinutes });

  return (
    <Overlay visible onClose={endBreakReminder} label={title} place="center">
      <Card style={styles.card}>
        <Icon name="coffee" size={40} color={colors.primary} style={styles.icon} />
        <Text role="heading" kind="heading" centered>
          {title}
        </Text>
        <Text color="textSecondary" centered>
          {t('dom_comp.youth_break_body')}
        </Text>
        <Button label={t('dom_comp.youth_break_ok')} onPress={endBreakReminder} />
      </Card>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  card: { width: '80%', maxWidth: 360 },
  icon: { alignSelf: 'center' },
});

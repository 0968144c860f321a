/*
 * Shows what came of a passed real-name check and what follows from the person's age. The first
 * card says "passed" whatever `status` holds, so the parent must render this only after a pass.
 * Below it comes a card for minors or one for adults, and last the button that leaves.
 */
import { useRouter } from 'expo-router';
import { StyleSheet } from 'react-native';

import { useGoBack } from '@/components/frame/useGoBack';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { RealnameStatus } from '@/lib/compliance';

interface RealnameResultProps {
  /**
   * `is_minor` is compared with `true` and with `false`, so a status where it is neither shows no
   * card about age. An adult whose `youth_locked` is set reads `adult_still_youth`, otherwise
   * `adult_cleared`.
   */
  status: RealnameStatus;
  /**
   * Can be reached only when `is_minor` is true and `can_reverify` is set, as its button sits
   * inside the card for minors.
   */
  onVerifyAgain: () => void;
}

export function RealnameResult({ status, onVerifyAgain }: RealnameResultProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  // Serves the last button alone. The youth page is opened through `router` instead.
  const goBack = useGoBack();

  return (
    <>
      <Card style={styles.passed}>
        <Icon name="checkmark-circle" size={64} color={colors.success} />
        <Text role="heading" kind="title">
          {t('dom_safety.realname.passed_title')}
        </Text>
        {status.masked_name && (
          <Text kind="note" color="textSecondary">
            {t('dom_safety.realname.verified_as', { name: status.masked_name })}
          </Text>
        )}
      </Card>

      {status.is_minor === true && (
        <Card
          title={t('dom_safety.realname.minor_on_title')}
          hint={t('dom_safety.realname.minor_on_body')}
          style={{ backgroundColor: colors.warningSoft }}
        >
          <Button
            label={t('dom_safety.realname.view_youth')}
            onPress={() => router.navigate('/(modal)/youth')}
          />
          {status.can_reverify && (
            <Button
              kind="outlined"
              icon="refresh"
              label={t('dom_safety.realname.reverify')}
              onPress={onVerifyAgain}
            />
          )}
        </Card>
      )}
      {status.is_minor === false && (
        <Card style={{ backgroundColor: colors.successSoft }}>
          <Text kind="note" color="successText">
            {t(
              status.youth_locked
                ? 'dom_safety.realname.adult_still_youth'
                : 'dom_safety.realname.adult_cleared',
            )}
          </Text>
        </Card>
      )}
      <Button label={t('common.done')} onPress={goBack} />
    </>
  );
}

const styles = StyleSheet.create({
  passed: { alignItems: 'center', gap: spacing.sm, paddingVertical: spacing.xl },
});

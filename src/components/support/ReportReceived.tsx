/*
 * Confirms a submitted report from the receipt it is handed: the reference the person can select
 * and copy, and the number of days to expect until an answer. Below the card are two ways on: the
 * reporting centre, opened through `openReportingCentre`, and back. It keeps no state and sends
 * nothing itself, so it relies wholly on the receipt being there.
 */
import { StyleSheet } from 'react-native';

import { useGoBack } from '@/components/frame/useGoBack';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { openReportingCentre, type ReportReceipt } from '@/lib/support';

/** What follows on a report, and where to go on with it. */
export function ReportReceived({ receipt }: { receipt: ReportReceipt }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const goBack = useGoBack();

  // `||` rather than `??` below makes an empty `reportId` fall back to the unknown-ticket text
  // too, so the line for the number is never blank.
  return (
    <>
      <Card style={styles.card}>
        <Icon name="checkmark-circle" size={64} color={colors.success} />
        <Text role="heading" kind="title">
          {t('dom_safety.report.success_title')}
        </Text>
        <Text kind="note" color="textSecondary" centered>
          {t('dom_safety.report.ticket_no')}
        </Text>
        <Text selectable kind="heading" color="primary">
          {receipt.reportId || t('dom_safety.report.unknown_ticket')}
        </Text>
        <Text kind="note" color="textSecondary" centered>
          {t('dom_safety.report.success_note', { days: receipt.slaDays })}
        </Text>
      </Card>
      <Button
        destructive
        label={t('dom_safety.report.to_12377')}
        onPress={() => void openReportingCentre(t)}
      />
      <Button kind="outlined" label={t('common.back')} onPress={goBack} />
    </>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: spacing.sm, paddingVertical: spacing.xl },
});

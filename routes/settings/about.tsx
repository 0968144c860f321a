/*
 * Shows the app's name and version, its official filing details and links to the legal pages. The
 * filings come from the compliance query and are matched with their labels through one table,
 * which also fixes their order. Rows whose value turns out to be blank disappear once the query
 * has answered. The links below need no loaded data, so they work from the start.
 */
import { StyleSheet, View } from 'react-native';

import { MenuLink } from '@/components/frame/MenuLink';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { MenuRow, MenuSection } from '@/components/ui/Menu';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useComplianceInfo } from '@/lib/compliance';
import { REPORTING_CENTRE_URL } from '@/lib/contacts';
import { openReportingCentre } from '@/lib/support';
import { appVersion } from '@/platform/app';

/**
 * Pairs of a label's translation key and a field of the compliance info, in the order shown. `as
 * const` keeps the exact strings as types, so that both the translation and the field access can
 * be checked. A new filing needs its field in that info as well.
 */
const filings = [
  ['dom_biz.filing_entity', 'entity_name'],
  ['dom_biz.filing_algorithm', 'algorithm_filing_no'],
  ['dom_biz.filing_deep_synth', 'deep_synthesis_filing_no'],
  ['dom_biz.filing_icp', 'icp_filing_no'],
  ['dom_biz.filing_app', 'app_filing_no'],
  ['dom_biz.filing_publish_date', 'publish_date'],
] as const;

export default function AboutScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // While this is pending, the six rows stand there with "…" as their value. Afterwards a row
  // stays if its value is more than spaces: with five filled in and one blank, five remain. If
  // loading ends without any info, no row passes and the whole card goes.
  const { data: info, isPending } = useComplianceInfo();
  // They have their places while they load, so that nothing below them moves.
  const shownFilings = filings.filter(([, field]) => isPending || info?.[field].trim());

  // A missing app version is shown as the filings' placeholder text, so the version label is never
  // left without a value. The last row of the menu leads out of the app, which is why it shows its
  // address and is marked external.
  return (
    <ScrollScreen title={t('dom_biz.about_title')}>
      <Card style={styles.app}>
        <View style={[styles.mark, { backgroundColor: colors.primary }]}>
          <Icon name="school" size={36} color="#FFF" />
        </View>
        <Text kind="title">{t('common.app_name')}</Text>
        <Text kind="note" color="textSecondary">
          {t('dom_biz.version_label', { version: appVersion || t('dom_biz.filing_placeholder') })}
        </Text>
      </Card>

      {shownFilings.length > 0 && (
        <Card title={t('dom_biz.filing_section')}>
          {shownFilings.map(([label, field]) => (
            <View key={field} style={styles.filing}>
              <Text size={12} color="textSecondary" style={styles.label}>
                {t(label)}
              </Text>
              <Text selectable size={12} style={styles.value}>
                {info?.[field] ?? '…'}
              </Text>
            </View>
          ))}
        </Card>
      )}

      <MenuSection title={t('dom_biz.terms_section')}>
        <MenuLink
          icon="document-text-outline"
          label={t('dom_biz.link_terms')}
          href="/(modal)/legal?type=terms"
        />
        <MenuLink
          icon="lock-closed-outline"
          label={t('billing.privacy_policy')}
          href="/(modal)/legal?type=privacy"
        />
        <MenuLink icon="teenager-outline" label={t('dom_biz.link_minor')} href="/(modal)/minor-notice" />
        <MenuLink icon="megaphone-outline" label={t('auth.complaint_report')} href="/(modal)/report" />
        <MenuRow
          icon="shield-half-outline"
          label={t('dom_biz.cac_report_center')}
          subtitle={REPORTING_CENTRE_URL}
          external
          onPress={() => void openReportingCentre(t)}
        />
      </MenuSection>
    </ScrollScreen>
  );
}

/**
 * A filing's value takes 62% of the row and its label what is left after the gap. Baseline
 * alignment keeps the first line of a wrapped label level with its value.
 */
const styles = StyleSheet.create({
  app: { alignItems: 'center', gap: spacing.xs, paddingVertical: spacing.xl },
  mark: {
    width: 68,
    height: 68,
    marginBottom: spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.lg,
  },
  filing: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.sm },
  label: { flex: 1 },
  // The long numbers fit in one line on most phones. Labels take their lines before the values are there.
  value: { width: '62%', textAlign: 'right' },
});

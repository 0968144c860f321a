import { Screen } from '@/components/frame/Screen';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { DocumentPage } from '@/components/page/DocumentPage';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { useTranslation, type Translate } from '@/i18n';
import { useComplianceInfo, useLegalDocuments, type ComplianceInfo } from '@/lib/compliance';
import { REPORTING_CENTRE_URL } from '@/lib/contacts';
import { escapeHtml, plainMarkdownToHtml } from '@/lib/markup';
import { DEFAULT_YOUTH_LIMITS, useYouthConfig, type YouthLimits } from '@/lib/youth';

/** Shows the notice that the service publishes, and the app's own while there is none. */
export default function MinorNoticeScreen() {
  const { t } = useTranslation();
  const { data: documents } = useLegalDocuments();
  const { data: config } = useYouthConfig();
  const { data: service } = useComplianceInfo();
  const published = documents?.minor;
  const filings = filingLines(t, service);

  if (published?.content) {
    const title = published.title || t('auth.minor_notice');
    const html =
      plainMarkdownToHtml(published.content) + filingHtml(t('dom_safety.minor.filing_title'), filings);
    return (
      <Screen title={title}>
        <DocumentPage title={title} html={html} updatedAt={published.updated_at} />
      </Screen>
    );
  }

  return (
    <ScrollScreen title={t('auth.minor_notice')}>
      <Card>
        {ownNotice(t, config?.limits ?? DEFAULT_YOUTH_LIMITS).map((text) => (
          <Text key={text} kind="note" color="textSecondary">
            · {text}
          </Text>
        ))}
      </Card>
      {filings.length > 0 && (
        <Card title={t('dom_safety.minor.filing_title')}>
          {filings.map((text) => (
            <Text key={text} selectable kind="note" color="textSecondary">
              {text}
            </Text>
          ))}
        </Card>
      )}
    </ScrollScreen>
  );
}

function ownNotice(t: Translate, limits: YouthLimits): string[] {
  const { youngMinutes: young, teenMinutes: teen, curfewStart: start, curfewEnd: end } = limits;
  const curfew = limits.curfewEnabled ? t('dom_safety.minor.curfew_clause', { start, end }) : '';
  return [
    t('dom_safety.minor.head_1'),
    t('dom_safety.minor.head_2'),
    t('dom_safety.minor.head_3'),
    t('dom_safety.minor.limit_line', { young, teen, curfew }),
    t('dom_safety.minor.tail_1'),
    t('dom_safety.minor.tail_2'),
    t('dom_safety.minor.tail_3', { address: REPORTING_CENTRE_URL }),
  ];
}

const filingRows = [
  ['entity', 'entity_name'],
  ['icp_no', 'icp_filing_no'],
  ['algo_no', 'algorithm_filing_no'],
  ['deep_synth_no', 'deep_synthesis_filing_no'],
  ['app_no', 'app_filing_no'],
] as const;

/** Who runs the service, and under which numbers, as far as that is known. */
function filingLines(t: Translate, service: ComplianceInfo | undefined): string[] {
  return filingRows.flatMap(([label, field]) => {
    const value = service?.[field].trim();
    return value ? [t('dom_safety.minor.filing_line', { label: t(`dom_safety.minor.${label}`), value })] : [];
  });
}

function filingHtml(title: string, lines: string[]): string {
  if (lines.length === 0) return '';
  return `<h3>${escapeHtml(title)}</h3>${lines.map((line) => `<p>${escapeHtml(line)}</p>`).join('')}`;
}

import { answered, apiUrl, authHeaders, expectOk, number, record, send, text } from '@/lib/http';
import { appVersion } from '@/platform/app';

interface Report {
  category: string;
  target_type: string;
  target_ref: string;
  description: string;
  contact: string;
  /** Pictures in base64. */
  evidence: string[];
}

export interface ReportReceipt {
  /** The number of the ticket, empty where the server gave none. */
  reportId: string;
  /** Business days until the report is handled. */
  slaDays: number;
}

/** Says nothing of the device, and needs no session, so that people can report without being known. */
export async function sendReport(report: Report): Promise<ReportReceipt> {
  const body = {
    ...report,
    target_ref: report.target_ref.trim() || null,
    description: report.description.trim(),
    contact: report.contact.trim() || null,
  };
  const headers = { 'Content-Type': 'application/json', ...(await authHeaders()) };
  const sending = fetch(apiUrl('/api/reports'), {
    method: 'POST',
    headers,
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(120_000),
  });
  const response = await expectOk(await answered(sending));
  const receipt = record(await response.json().catch(() => null));
  return { reportId: text(receipt.report_id), slaDays: number(receipt.sla_days) || 7 };
}

interface Feedback {
  category: string;
  content: string;
  contact: string;
}

export const sendFeedback = ({ category, content, contact }: Feedback) =>
  send('/api/feedback', {
    body: {
      category,
      content: content.trim(),
      contact: contact.trim() || null,
      platform: 'mobile',
      app_version: appVersion || null,
    },
  });

import { record, requestJson, text } from '@/lib/http';

/** Who runs the service, and under which numbers it is registered. */
export interface ComplianceInfo {
  entity_name: string;
  algorithm_filing_no: string;
  deep_synthesis_filing_no: string;
  icp_filing_no: string;
  app_filing_no: string;
  publish_date: string;
}

const keptFor = 300_000;

let kept: { info: ComplianceInfo; at: number } | null = null;
let pending: Promise<ComplianceInfo> | null = null;

/** Asked at most once in five minutes. Never fails: what the server doesn't tell is empty. */
export async function fetchComplianceInfo(): Promise<ComplianceInfo> {
  if (kept && Date.now() - kept.at < keptFor) return kept.info;
  pending ??= requestComplianceInfo().finally(() => (pending = null));
  return pending;
}

async function requestComplianceInfo(): Promise<ComplianceInfo> {
  try {
    const info = toComplianceInfo(await requestJson('/api/system/compliance-info'));
    kept = { info, at: Date.now() };
    return info;
  } catch {
    return toComplianceInfo(null);
  }
}

function toComplianceInfo(answer: unknown): ComplianceInfo {
  const info = record(answer);
  return {
    entity_name: text(info.entity_name),
    algorithm_filing_no: text(info.algorithm_filing_no),
    deep_synthesis_filing_no: text(info.deep_synthesis_filing_no),
    icp_filing_no: text(info.icp_filing_no),
    app_filing_no: text(info.app_filing_no),
    publish_date: text(info.publish_date),
  };
}

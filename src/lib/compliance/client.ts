import type { Language } from '@/i18n';
import { isNotFound, record, RequestError, requestJson, text } from '@/lib/http';

export interface RealnameStatus {
  verified: boolean;
  masked_name: string | null;
  /** Null where the age is not known. */
  is_minor: boolean | null;
  youth_locked: boolean;
  can_reverify: boolean;
}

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

export const getRealnameStatus = async () => toRealnameStatus(await requestJson('/api/auth/realname'));

/** What a person tells to prove their age. */
export interface Proof {
  name: string;
  idNumber: string;
  /** To the use of both for this one purpose. */
  consent: boolean;
}

/** The name and number go out once and are kept nowhere. Gives the status that follows from them. */
export async function submitRealname({ name, idNumber, consent }: Proof): Promise<RealnameStatus> {
  const body = { name: name.trim(), id_number: idNumber.trim().toUpperCase(), consent };
  try {
    const answer = await requestJson('/api/auth/realname', { body });
    return await getRealnameStatus().catch(() => toRealnameStatus(answer));
  } catch (error) {
    // An earlier try may have succeeded while its answer got lost.
    if (!(error instanceof RequestError) || error.status !== 409) throw error;
    const status = await getRealnameStatus().catch(() => null);
    if (!status?.verified) throw error;
    return status;
  }
}

function toRealnameStatus(answer: unknown): RealnameStatus {
  const status = record(answer);
  const isExempt = Boolean(status.overseas_exempt);
  return {
    verified: isExempt || Boolean(status.verified),
    masked_name: text(status.masked_name) || null,
    is_minor: typeof status.is_minor === 'boolean' ? status.is_minor : null,
    youth_locked: !isExempt && Boolean(status.youth_locked),
    can_reverify: Boolean(status.can_reverify),
  };
}

/** A text that the service publishes, in Markdown. */
export interface LegalDocument {
  title: string;
  /** Empty where nothing but tags came. */
  content: string;
  /** The day of the last change, empty where unknown. */
  updated_at: string;
}

type LegalType = 'terms' | 'privacy' | 'minor';
export type LegalDocuments = Partial<Record<string, LegalDocument>>;

export async function fetchLegalDocuments(): Promise<LegalDocuments> {
  const documents = record(await requestJson('/api/system/legal-documents'));
  return Object.fromEntries(Object.entries(documents).map(([name, value]) => [name, toDocument(value)]));
}

/** A server that has no guide yet says that there is none. */
export async function fetchUserGuide(): Promise<LegalDocument> {
  try {
    return toDocument(await requestJson('/api/system/user-guide'));
  } catch (error) {
    if (isNotFound(error)) return toDocument(null);
    throw error;
  }
}

function toDocument(value: unknown): LegalDocument {
  const { title, content, updated_at } = record(value);
  const markdown = text(content).trim();
  const hasWords = markdown.replace(/<[^>]*>/g, '').trim() !== '';
  return {
    title: text(title).trim(),
    content: hasWords ? markdown : '',
    updated_at: text(updated_at).split('T')[0] ?? '',
  };
}

const nothing: LegalDocument = { title: '', content: '', updated_at: '' };

/** The document in this language, or in the other where it has no text in this one. */
export function pickLocalizedDoc(
  documents: LegalDocuments,
  type: LegalType,
  language: Language,
): LegalDocument {
  const chinese = documents[type];
  const english = documents[`${type}_en`];
  const choices = language === 'zh' ? [chinese, english] : [english, chinese];
  return choices.find((choice) => choice?.content) ?? choices.find(Boolean) ?? nothing;
}

import {
  first,
  isNotFound,
  list,
  number,
  readMs,
  record,
  requestJson,
  segment,
  send,
  text,
  thing,
} from '@/lib/http';
import { uploadMultipart, type UploadFile, type UploadWatch } from '@/lib/upload';

/** A collection of documents that the AI can draw on. */
export interface KnowledgeBase {
  /** How chats and pickers name it: by its id where it is public and mounted, else by its name. */
  ref: string;
  /** How the market names it, where it is public. */
  id: string;
  name: string;
  /** "user", "admin", "teacher", or "public" for a public one that the person has mounted. */
  source: string;
  /** Shared by a teacher. */
  assigned: boolean;
  /** The person may not delete it. */
  read_only: boolean;
  is_public: boolean;
  description: string;
  provenance_label: string;
  document_count: number;
  /** As the server writes it; empty before the first time. */
  last_indexed_at: string;
  status: string;
}

export interface NewKnowledgeBase {
  name: string;
  provider: string;
  description?: string;
  visibility: 'public' | 'private';
  files: UploadFile[];
}

export interface KnowledgeFile {
  name: string;
  /** In bytes. */
  size: number;
  mime_type: string;
  /** Where the server offers the file directly, if it does. */
  url: string;
}

export interface ReindexProgress {
  status: string;
  /** From 0 to 1. */
  progress: number | undefined;
}

export interface KbSearchResult {
  kb_name: string;
  sources: { content: string }[];
}

/** A public knowledge base of the market. */
export interface MarketKb {
  id: string;
  name: string;
  description: string;
  creator_display_name: string;
  /** How many people use it. */
  mount_users: number;
}

/** What there is to know about a public knowledge base before it is used in a scene. */
export interface MarketQuote {
  id: string;
  name: string;
  description: string;
  creator_display_name: string;
  file_count: number;
  /** The person uses it in some scene, perhaps another. */
  mounted_any: boolean;
  already_mounted: boolean;
}

/** Where a public knowledge base can be used. */
type MountScope =
  'session' | 'partner' | 'book' | 'mastery_topic' | 'exam_paper' | 'cowriter_doc' | 'workspace';

/** A row of the pickers. */
export interface PickableKb {
  ref: string;
  name: string;
  isPublic: boolean;
  description: string;
  /** A public one that is not mounted yet has to be, before a scene can use it. */
  mounted: boolean;
}

const path = '/api/knowledge-bases';
const basePath = (nameOrId: string) => `${path}/${segment(nameOrId)}`;

export async function listKnowledgeBases(): Promise<KnowledgeBase[]> {
  const answer = await requestJson(path, { query: { include_public_mounted: 1 } });
  return list(answer, 'knowledge_bases').map(toKnowledgeBase);
}

/** `null` where there is none of that name. */
export async function getKnowledgeBase(name: string): Promise<KnowledgeBase | null> {
  try {
    return toKnowledgeBase(await requestJson(basePath(name)));
  } catch (error) {
    if (isNotFound(error)) return null;
    throw error;
  }
}

/** The first file founds it and the others follow, so a failure on the way may leave one with fewer files. */
export async function createKnowledgeBase(
  { name, provider, description = '', visibility, files }: NewKnowledgeBase,
  watch?: UploadWatch,
): Promise<void> {
  const rag_provider = provider || 'llamaindex';
  const founding = { path, fields: { name, rag_provider, description, visibility } };
  const adding = { path: `${basePath(name)}/upload`, fields: { rag_provider } };
  await uploadMultipart(
    files.map((file, index) => ({ ...(index === 0 ? founding : adding), file })),
    watch,
  );
}

export async function uploadFiles(name: string, files: UploadFile[], watch?: UploadWatch): Promise<void> {
  await uploadMultipart(
    files.map((file) => ({ path: `${basePath(name)}/upload`, file })),
    watch,
  );
}

export async function deleteKnowledgeBase(name: string): Promise<void> {
  await send(basePath(name), { method: 'DELETE' });
}

export async function listKnowledgeBaseFiles(name: string): Promise<KnowledgeFile[]> {
  return list(await requestJson(`${basePath(name)}/files`), 'files').map((value) => {
    const file = record(value);
    return {
      name: text(file.name),
      size: number(file.size),
      mime_type: text(file.mime_type),
      url: text(file.url),
    };
  });
}

export async function deleteKnowledgeFile(name: string, fileName: string): Promise<void> {
  await send(`${basePath(name)}/files/${segment(fileName)}`, { method: 'DELETE' });
}

export async function reindexKnowledgeBase(name: string): Promise<void> {
  await send(`${basePath(name)}/reindex`, { method: 'POST' });
}

/** `null` where the server can't tell. */
export async function getReindexProgress(name: string): Promise<ReindexProgress | null> {
  const answer = await requestJson(`${basePath(name)}/progress`).catch(() => null);
  if (!answer) return null;
  const state = record(answer);
  return {
    status: text(state.status),
    progress: number(first(state, 'progress', 'percentage'), undefined),
  };
}

/** Extensions; an empty list where the server can't tell. */
export async function getSupportedFileTypes(): Promise<string[]> {
  const answer = await requestJson(`${path}/supported-file-types`).catch(() => null);
  return list(answer, 'extensions', 'file_types').map((extension) => text(extension));
}

/** Ids; an empty list where the server can't tell. */
export async function getRagProviders(): Promise<string[]> {
  const answer = await requestJson(`${path}/rag-providers`).catch(() => null);
  return list(answer, 'providers').map((provider) => text(provider) || text(record(provider).id));
}

export async function searchKnowledgeBases(query: string, top_k = 3): Promise<KbSearchResult[]> {
  const answer = await requestJson(`${path}/search-all`, { body: { query, top_k }, waitMs: readMs });
  return list(answer, 'results').map((value) => {
    const result = record(value);
    return { kb_name: text(result.kb_name), sources: list(result.sources).map(toPassage) };
  });
}

export async function searchSingleKB(
  name: string,
  query: string,
  top_k = 5,
): Promise<KbSearchResult['sources']> {
  const answer = await requestJson(`${basePath(name)}/search`, { body: { query, top_k }, waitMs: readMs });
  return list(answer, 'sources').map(toPassage);
}

export async function listMarket(query = ''): Promise<MarketKb[]> {
  const answer = await requestJson(`${path}/market`, { query: { q: query.trim() || undefined } });
  return list(answer, 'knowledge_bases').map((value) => {
    const base = record(value);
    return {
      id: text(base.id),
      name: text(base.name),
      description: publicDescription(base.description),
      creator_display_name: text(base.creator_display_name),
      mount_users: number(base.mount_users),
    };
  });
}

export async function quoteMarketKb(
  id: string,
  scope: MountScope = 'session',
  scopeId = '',
): Promise<MarketQuote> {
  const query = { scope_type: scope, scope_id: scopeId || undefined };
  const quote = thing(await requestJson(`${basePath(id)}/quote`, { query }), 'name');
  return {
    id: text(quote.id, id),
    name: text(quote.name),
    description: publicDescription(quote.description),
    creator_display_name: text(quote.creator_display_name),
    file_count: number(quote.file_count),
    mounted_any: quote.mounted_any === true,
    already_mounted: quote.already_mounted === true,
  };
}

export async function mountMarketKb(id: string, scope: MountScope, scopeId: string): Promise<void> {
  await send(`${basePath(id)}/mount`, {
    body: { scope_type: scope, scope_id: scopeId, confirm: true },
  });
}

/** Gives the state that the server then holds. */
export async function setKbPublic(name: string, isPublic: boolean): Promise<boolean> {
  const body = { is_public: isPublic };
  const answer = record(await requestJson(`${basePath(name)}/public`, { method: 'PUT', body }));
  return typeof answer.is_public === 'boolean' ? answer.is_public : isPublic;
}

/** What a person can choose from: their own, then the market, of which they may be told nothing. */
export async function listPickableKbs({ withAssigned = true } = {}): Promise<PickableKb[]> {
  const [own, market] = await Promise.all([listKnowledgeBases(), listMarket().catch(() => [])]);
  return marketMergeRows(withAssigned ? own : own.filter((base) => !isAssigned(base)), market);
}

/** Given by a teacher or the school. */
const isAssigned = ({ source, assigned }: KnowledgeBase) =>
  source !== 'public' && (assigned || source === 'admin' || source === 'teacher');

export function marketMergeRows(
  own: Pick<KnowledgeBase, 'ref' | 'id' | 'name' | 'description' | 'source'>[],
  market: Pick<MarketKb, 'id' | 'name' | 'description'>[],
): PickableKb[] {
  const rows = new Map<string, PickableKb>();
  for (const { ref, name, description, source } of own) {
    const isPublic = source === 'public';
    if (!rows.has(ref)) rows.set(ref, { ref, name, description, isPublic, mounted: isPublic });
  }
  for (const { id, name, description } of market) {
    // What the person has published is among their own already.
    if (!rows.has(id) && !own.some((base) => base.id === id && base.name === name))
      rows.set(id, { ref: id, name, description, isPublic: true, mounted: false });
  }
  return [...rows.values()];
}

function toKnowledgeBase(value: unknown): KnowledgeBase {
  const base = record(value);
  const metadata = record(base.metadata);
  const statistics = record(base.statistics);
  const name = text(base.name);
  const source = text(base.source);
  const counts = [
    statistics.raw_documents,
    statistics.file_count,
    statistics.total_files,
    statistics.files,
    statistics.document_count,
    base.file_count,
    base.total_files,
  ];
  return {
    ref: source === 'public' ? text(base.id, name) : name,
    id: text(base.id),
    name,
    source,
    assigned: base.assigned === true,
    read_only: base.read_only === true,
    is_public: (base.is_public ?? metadata.is_public) === true,
    description: text(metadata.description),
    provenance_label: text(metadata.provenance_label),
    document_count: counts.map(Number).find(Number.isFinite) ?? 0,
    last_indexed_at: text(statistics.last_indexed_at || statistics.updated_at),
    status: text(base.status),
  };
}

const toPassage = (value: unknown) => ({ content: text(record(value).content) });

/** Without the text that the server puts where the creator wrote none. */
function publicDescription(value: unknown): string {
  const description = text(value).trim();
  return /^knowledge\s+base:/i.test(description) ? '' : description;
}

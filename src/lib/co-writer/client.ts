import { list, number, record, requestJson, segment, text, thing } from '@/lib/http';

/** What a person writes: a title and a text without any markup. */
export interface Writing {
  title: string;
  content: string;
}

export interface CoWriterDocument extends Writing {
  id: string;
  /** How long it is. 0 where the server doesn't say. */
  word_count: number;
  /** In seconds. */
  updated_at: number;
  /** "done", or anything else while someone still works on it. */
  status: string;
}

export const editActions = ['rewrite', 'shorten', 'expand'] as const;

export type EditAction = (typeof editActions)[number];

export interface EditWish {
  text: string;
  instruction: string;
  action?: EditAction;
  source?: string;
  /** The knowledge base to write from. */
  kb_name?: string;
}

const path = '/api/documents';
const pathOf = (id: string) => `${path}/${segment(id)}`;

export async function listDocuments(): Promise<CoWriterDocument[]> {
  return list(record(await requestJson(path)).documents).map(toDocument);
}

export async function createDocument({ title, content = '' }: Partial<Writing> = {}) {
  return toDocument(thing(await requestJson(path, { body: { title: title ?? null, content } }), 'id'));
}

export const getDocument = async (id: string) => toDocument(thing(await requestJson(pathOf(id)), 'id'));

/** What is not given stays as it is. Gives the document as it now is, as far as the server says so. */
export async function updateDocument(
  id: string,
  { title, content }: Partial<Writing>,
): Promise<CoWriterDocument | undefined> {
  const body = { title: title ?? null, content: content ?? null };
  const answer = record(await requestJson(pathOf(id), { method: 'PUT', body }));
  return answer.id ? toDocument(answer) : undefined;
}

/** Whether the server has deleted it. */
export async function deleteDocument(id: string): Promise<boolean> {
  return record(await requestJson(pathOf(id), { method: 'DELETE' })).deleted === true;
}

/** The text as the AI would have it; empty where it has nothing to say. */
export async function editText(
  { text: original, instruction, action = 'rewrite', source, kb_name }: EditWish,
  signal?: AbortSignal,
): Promise<string> {
  const body = {
    text: original,
    instruction,
    action,
    source: source ?? null,
    kb_name: kb_name ?? null,
  };
  return text(record(await requestJson(`${path}/actions/edit`, { body, signal })).edited_text);
}

function toDocument(value: unknown): CoWriterDocument {
  const { id, title, content, word_count, updated_at, status } = record(value);
  return {
    id: text(id),
    title: text(title),
    content: text(content),
    word_count: number(word_count),
    updated_at: number(updated_at),
    status: text(status),
  };
}

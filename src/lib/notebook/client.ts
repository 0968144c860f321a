/*
 * Talks to the server about notebooks and their records. Reading functions turn each untyped
 * answer into a Notebook or NotebookRecord field by field, so the rest of the app can rely on the
 * types; writing functions send a request and give nothing back. Whoever needs the id of something
 * just made has to read the notebooks again.
 */
import { list, number, record, requestJson, segment, send, text, thing } from '@/lib/http';

/** A notebook in which the app's features save what is worth keeping. */
export interface Notebook {
  id: string;
  name: string;
  description: string;
  /**
   * Counts 0 where the server leaves it out, which looks the same as an empty notebook.
   */
  record_count: number;
  /** "book" or another name, and a colour; both may be empty. */
  icon: string;
  color: string;
}

/**
 * Listing gives notebooks without their records; only getNotebook reads these.
 */
interface OpenNotebook extends Notebook {
  records: NotebookRecord[];
}

export interface NotebookRecord {
  id: string;
  /** "book", "chat", "quiz", "kb", "cowriter", "tutorbot", or a kind that the app doesn't know yet. */
  type: string;
  title: string;
  summary: string;
  /** All that was saved, in Markdown with formulas. */
  output: string;
  kb_name: string;
  /** Unix seconds. */
  created_at: number | undefined;
}

export interface AddRecordRequest {
  /**
   * One request can save the same record in several notebooks.
   */
  notebook_ids: string[];
  record_type: 'chat';
  title: string;
  /**
   * The person's own messages among the chosen ones, joined by blank lines.
   */
  user_query: string;
  output: string;
  metadata: {
    source: 'chat';
    capability: string;
    session_id: string;
    /**
     * Counts the whole conversation, while message_count counts only the chosen messages: 5 and 3
     * where three of five are saved.
     */
    total_message_count: number;
    message_count: number;
    /**
     * Positions in the whole conversation, counted from 0 and in rising order.
     */
    selected_message_indexes: number[];
  };
}

const path = '/api/notebooks';

export async function listNotebooks(): Promise<Notebook[]> {
  // An answer without a list of notebooks gives an empty list, not an error.
  return list(await requestJson(path), 'notebooks').map(toNotebook);
}

export async function getNotebook(id: string): Promise<OpenNotebook> {
  const notebook = thing(await requestJson(`${path}/${segment(id)}`), 'id');
  return { ...toNotebook(notebook), records: list(notebook.records).map(toNotebookRecord) };
}

export async function createNotebook(notebook: { name: string }): Promise<void> {
  await send(path, { body: notebook });
}

export async function saveChatToNotebook(request: AddRecordRequest): Promise<void> {
  await send(`${path}/actions/add-record`, { body: request });
}

export async function deleteNotebook(id: string): Promise<void> {
  await send(`${path}/${segment(id)}`, { method: 'DELETE' });
}

export async function deleteNotebookRecord(notebookId: string, recordId: string): Promise<void> {
  await send(`${path}/${segment(notebookId)}/records/${segment(recordId)}`, { method: 'DELETE' });
}

function toNotebook(value: unknown): Notebook {
  const notebook = record(value);
  return {
    id: text(notebook.id),
    name: text(notebook.name),
    description: text(notebook.description),
    record_count: number(notebook.record_count),
    icon: text(notebook.icon),
    color: text(notebook.color),
  };
}

/**
 * The title and output must come through unchanged, since saveChatOnce compares them with what it
 * sent to find a record already saved. A missing time stays undefined instead of becoming 0, which
 * would look like a record from 1970.
 */
function toNotebookRecord(value: unknown): NotebookRecord {
  const saved = record(value);
  return {
    id: text(saved.id),
    type: text(saved.type),
    title: text(saved.title),
    summary: text(saved.summary),
    output: text(saved.output),
    kb_name: text(saved.kb_name),
    created_at: number(saved.created_at, undefined),
  };
}

import { record, requestJson, segment, text } from '@/lib/http';

/** A person's own text, without any markup. */
export interface CoWriterDocument {
  title: string;
  content: string;
}

const pathOf = (id: string) => `/api/documents/${segment(id)}`;

export async function getDocument(id: string): Promise<CoWriterDocument> {
  const { title, content } = record(await requestJson(pathOf(id)));
  return { title: text(title), content: text(content) };
}

export async function updateDocument(id: string, { title, content }: CoWriterDocument): Promise<void> {
  await requestJson(pathOf(id), { method: 'PUT', body: { title, content } });
}

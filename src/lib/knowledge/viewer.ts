import { ask, expectOk, fileUrl, segment } from '@/lib/http';

import type { KnowledgeFile } from './client';

/** A text that is too long to be shown whole is `long`, and one that isn't in UTF-8 is `encoded`. */
type FileKind = 'text' | 'long' | 'encoded' | 'image' | 'pdf' | 'binary';

/** One file, ready to be shown. */
export interface KnowledgeFileView {
  filename: string;
  kind: FileKind;
  mime: string;
  size: number;
  /** For a picture on the screen. Never log it: it carries the session. */
  url: string;
  /** The whole content, of short texts only. */
  text?: string;
}

const textExtensions = new Set(
  (
    'txt md markdown json csv tsv log py js ts tsx jsx java c cpp h hpp go rs rb php sh bash zsh yaml yml toml ini ' +
    'conf cfg env html htm xml css scss less sql graphql proto tex rst adoc'
  ).split(' '),
);
const imageExtensions = new Set(['png', 'jpg', 'jpeg', 'gif', 'webp', 'bmp', 'svg']);

/** In bytes. Cheap phones take too long over more, or end the app. */
const longestText = 200_000;

export function classifyFile(name: string, mimeType = '', size = 0): FileKind {
  const mime = mimeType.toLowerCase();
  const extension = name.slice(name.lastIndexOf('.') + 1).toLowerCase();
  if (mime.startsWith('image/')) return 'image';
  if (mime.includes('pdf')) return 'pdf';
  if (textExtensions.has(extension)) return size > longestText ? 'long' : 'text';
  if (imageExtensions.has(extension)) return 'image';
  return extension === 'pdf' ? 'pdf' : 'binary';
}

/** Where a file can be fetched with the session: a whole address, or a path on the API server. */
export const fileAddress = (baseName: string, { name, url }: KnowledgeFile) =>
  url || `/api/knowledge-bases/${segment(baseName)}/files/${segment(name)}`;

export async function fetchKnowledgeFile(baseName: string, file: KnowledgeFile): Promise<KnowledgeFileView> {
  const address = fileAddress(baseName, file);
  const view: KnowledgeFileView = {
    filename: file.name,
    kind: classifyFile(file.name, file.mime_type, file.size),
    mime: file.mime_type || 'application/octet-stream',
    size: file.size,
    url: fileUrl(address),
  };
  if (view.kind !== 'text') return view;
  const text = await ask(address, {}, async (answer) => (await expectOk(answer)).text());
  // Files from Chinese Windows are often in GBK, of which phones can't read a word.
  return text.includes('\ufffd') ? { ...view, kind: 'encoded' } : { ...view, text };
}

import { apiFetch, apiUrl, expectOk, mediaUrl, segment } from '@/lib/http';

import type { KnowledgeFile } from './client';

export type FileKind = 'text' | 'image' | 'pdf' | 'binary';

/** One file, ready to be shown. */
export interface KnowledgeFileView {
  filename: string;
  kind: FileKind;
  mime: string;
  size: number;
  /** Opens in a viewer or a browser. Never log it: it carries the session. */
  url: string;
  /** The whole content, of texts only. */
  text?: string;
}

const textExtensions = new Set(
  (
    'txt md markdown json csv tsv log py js ts tsx jsx java c cpp h hpp go rs rb php sh bash zsh yaml yml toml ini ' +
    'conf cfg env html htm xml css scss less sql graphql proto tex rst adoc'
  ).split(' '),
);
const imageExtensions = new Set(['png', 'jpg', 'jpeg', 'gif', 'webp', 'bmp', 'svg']);

export function classifyFile(name: string, mimeType = ''): FileKind {
  const mime = mimeType.toLowerCase();
  const extension = name.slice(name.lastIndexOf('.') + 1).toLowerCase();
  if (mime.startsWith('image/')) return 'image';
  if (mime.includes('pdf')) return 'pdf';
  if (textExtensions.has(extension)) return 'text';
  if (imageExtensions.has(extension)) return 'image';
  return extension === 'pdf' ? 'pdf' : 'binary';
}

export async function fetchKnowledgeFile(baseName: string, file: KnowledgeFile): Promise<KnowledgeFileView> {
  const address = file.url || apiUrl(`/api/knowledge-bases/${segment(baseName)}/files/${segment(file.name)}`);
  const view: KnowledgeFileView = {
    filename: file.name,
    kind: classifyFile(file.name, file.mime_type),
    mime: file.mime_type || 'application/octet-stream',
    size: file.size,
    url: mediaUrl(address),
  };
  if (view.kind === 'text') view.text = await (await expectOk(await apiFetch(address))).text();
  return view;
}

import { first, list, number, record, text, type Json } from '@/lib/http';

import { isRecord } from './events';
import type { MessageAttachment, StreamEvent } from './types';

/** The files that a turn has made, each once. */
export function extractArtifactAttachments(events: readonly StreamEvent[]): MessageAttachment[] {
  const files = events.flatMap(filesIn).map(record);
  const urls = files.map(({ url }) => text(url));
  return files.filter((_, index) => urls[index] && urls.indexOf(urls[index]) === index).map(toAttachment);
}

function filesIn({ type, metadata }: StreamEvent): unknown[] {
  if (type === 'sources') {
    return list(metadata.sources).filter((source) => {
      const kind = record(source).type;
      return kind === 'artifact' || kind === 'workspace_item';
    });
  }
  if (type !== 'tool_result' || !isRecord(metadata.tool_metadata)) return [];
  const items = list(metadata.tool_metadata.workspace_items);
  return items.length > 0 ? items : list(metadata.tool_metadata.artifacts);
}

function toAttachment(file: Json): MessageAttachment {
  const mime_type = text(file.mime_type);
  return {
    type: mime_type.startsWith('image/') ? 'image' : 'document',
    filename: text(first(file, 'filename'), 'file') || 'file',
    mime_type,
    url: text(file.url),
    size_bytes: number(file.size_bytes, undefined),
    generated: file.generated !== false,
  };
}

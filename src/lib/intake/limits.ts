import { number, record, requestJson } from '@/lib/http';

/** In bytes. */
export interface AttachmentLimits {
  maxFileBytes: number;
  maxTotalBytes: number;
}

const megabyte = 1024 * 1024;
const usualLimits: AttachmentLimits = { maxFileBytes: 20 * megabyte, maxTotalBytes: 25 * megabyte };

let serverLimits: AttachmentLimits | null = null;

/**
 * What the files of one message may weigh. Never fails: until the server has said so, the usual limits hold, also
 * where it takes longer than anyone wants to wait for a photo to appear.
 */
export async function fetchChatAttachmentLimits(): Promise<AttachmentLimits> {
  if (serverLimits) return serverLimits;
  return new Promise((resolve) => {
    const patience = setTimeout(resolve, 2000, usualLimits);
    void askForLimits().then((limits) => {
      clearTimeout(patience);
      resolve(limits);
    });
  });
}

async function askForLimits(): Promise<AttachmentLimits> {
  const answer = await requestJson('/api/settings/chat-attachments', { cache: 'no-store' }).catch(() => null);
  const { max_file_bytes, max_total_bytes } = record(record(answer).effective);
  const limits = { maxFileBytes: number(max_file_bytes), maxTotalBytes: number(max_total_bytes) };
  if (limits.maxFileBytes <= 0 || limits.maxTotalBytes < limits.maxFileBytes) return usualLimits;
  return (serverLimits = limits);
}

/** Takes files in their order while they fit. Those of unknown size count nothing. */
export function splitByAttachmentLimits<File extends { size?: number }>(
  files: readonly File[],
  bytesHeld: number,
  { maxFileBytes, maxTotalBytes }: AttachmentLimits,
) {
  const split = { accepted: [] as File[], overFile: [] as File[], overTotal: [] as File[] };
  let total = bytesHeld;
  for (const file of files) {
    const size = Math.max(0, number(file.size));
    if (size > maxFileBytes) split.overFile.push(file);
    else if (total + size > maxTotalBytes) split.overTotal.push(file);
    else {
      split.accepted.push(file);
      total += size;
    }
  }
  return split;
}

/** Whole megabytes, for messages. */
export const toMb = (bytes: number) => Math.max(1, Math.round(bytes / megabyte));

/** Kilobytes with their unit, for lists of files. */
export const toKb = (bytes: number) => `${(bytes / 1024).toFixed(1)} KB`;

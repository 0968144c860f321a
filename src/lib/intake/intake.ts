import { t, type TextKey } from '@/i18n';
import { MAX_UPLOAD_FILE_BYTES } from '@/lib/upload';
import { readBase64 } from '@/platform/files';

import { fetchChatAttachmentLimits, splitByAttachmentLimits, toMb, type AttachmentLimits } from './limits';

/** A photo or document that a person has picked. */
export interface PickedFile {
  /** Empty where it can't be read. */
  uri: string;
  name: string;
  mimeType: string;
  /** In bytes, 0 where it is not known. */
  size: number;
  /** The content, for what goes out inside a message. */
  base64?: string;
}

export interface IntakeRules {
  limits: () => Promise<AttachmentLimits>;
  tooLarge: TextKey;
  /** Whether the content is read, too. Uploads stream it from the file. */
  withContent: boolean;
}

export const forMessages: IntakeRules = {
  limits: fetchChatAttachmentLimits,
  tooLarge: 'chat.attachment_too_large',
  withContent: true,
};

export const forUploads: IntakeRules = {
  limits: async () => ({ maxFileBytes: MAX_UPLOAD_FILE_BYTES, maxTotalBytes: Infinity }),
  tooLarge: 'knowledge.file_too_large',
  withContent: false,
};

/** Lets in what fits beside the files that are held, and says why the others stay out. */
export async function admit(
  files: readonly PickedFile[],
  held: readonly PickedFile[],
  { limits, tooLarge, withContent }: IntakeRules,
): Promise<{ admitted: PickedFile[]; refusals: string[] }> {
  if (files.length === 0) return { admitted: [], refusals: [] };
  const { maxFileBytes, maxTotalBytes } = await limits();
  const bytesHeld = held.reduce((sum, { size }) => sum + size, 0);
  const split = splitByAttachmentLimits(files, bytesHeld, { maxFileBytes, maxTotalBytes });

  const admitted: PickedFile[] = [];
  const unreadable: PickedFile[] = [];
  for (const file of split.accepted) {
    const base64 = withContent ? file.base64 || (await readBase64(file.uri).catch(() => '')) : undefined;
    (file.uri === '' || base64 === '' ? unreadable : admitted).push({ ...file, base64 });
  }
  return {
    admitted,
    refusals: [
      ...refusal(tooLarge, split.overFile, maxFileBytes),
      ...refusal('chat.attachment_total_too_large', split.overTotal, maxTotalBytes),
      ...refusal('chat.attachment_read_failed', unreadable),
    ],
  };
}

/** One line for all files with the same fate. It names the first. */
function refusal(key: TextKey, [first, ...others]: readonly PickedFile[], limit = 0): string[] {
  if (!first) return [];
  const line = t(key, { name: first.name, max: toMb(limit) });
  return [others.length ? `${line} (+${others.length})` : line];
}

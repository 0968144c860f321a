import { t } from '@/i18n';
import { apiUrl, appClientHeaders, authHeaders, expectJson, RequestError, whileSignedIn } from '@/lib/http';
import { fileSize, postFile } from '@/platform/upload';

export interface UploadFile {
  /** Of a file on this device. */
  uri: string;
  name: string;
  type?: string;
}

/** One file and where it goes. */
interface Upload {
  /** On the API server. */
  path: string;
  file: UploadFile;
  fieldName?: string;
  fields?: Record<string, string>;
}

/** Hears how far an upload is. */
export interface UploadWatch {
  onProgress?: (bytesSent: number, bytesInAll: number) => void;
  /** Called after each file that the server has taken. A later one may still fail. */
  onAccepted?: () => void;
}

export const MAX_UPLOAD_FILE_BYTES = 200 * 1024 * 1024;

/**
 * Sends files one after another, each streamed from the device, and gives the JSON of the answers. Nothing goes out
 * unless all files can be sent. The first failure ends it, and what was accepted before stays on the server.
 */
export async function uploadMultipart(
  uploads: Upload[],
  { onProgress, onAccepted }: UploadWatch = {},
): Promise<unknown[]> {
  if (uploads.length === 0) throw new Error('No files');
  const checked: (Upload & { size: number })[] = [];
  for (const upload of uploads) checked.push({ ...upload, size: await sizeToSend(upload.file) });
  const total = checked.reduce((sum, { size }) => sum + size, 0) || 1;

  const answers: unknown[] = [];
  let accepted = 0;
  for (const { path, file, size, fieldName = 'files', fields = {} } of checked) {
    const response = await postFile(
      apiUrl(path),
      { ...file, name: safeFileName(file.name), fieldName },
      {
        fields,
        headers: { ...appClientHeaders(), ...(await authHeaders()) },
        // The device counts the frame of the form as well.
        onProgress: (sent) => onProgress?.(accepted + Math.min(sent, size), total),
      },
    ).catch((error: unknown) => {
      throw new RequestError(`Network error: ${error}`, { status: 0 });
    });
    answers.push(await expectJson(await whileSignedIn(response)).catch(tellWithoutBlanks));
    accepted += size;
    onAccepted?.();
  }
  return answers;
}

/** The server puts blanks around some reasons. */
function tellWithoutBlanks(error: unknown): never {
  if (!(error instanceof RequestError)) throw error;
  throw new RequestError(error.message, { ...error, reason: error.reason.trim() });
}

async function sizeToSend({ uri, name }: UploadFile): Promise<number> {
  const size = await fileSize(uri);
  if (size === null) throw unreadable(name);
  if (size > MAX_UPLOAD_FILE_BYTES) {
    throw new RequestError(`"${name}" exceeds the per-file upload limit`, {
      status: 0,
      reason: t('knowledge.file_too_large', { name, max: MAX_UPLOAD_FILE_BYTES / 1024 / 1024 }),
    });
  }
  return size;
}

/** What is told of a file that can't be read. */
export const unreadable = (name: string) =>
  new RequestError(`File is missing or unreadable: ${name}`, {
    status: 0,
    reason: t('chat.attachment_read_failed', { name }),
  });

/** A name never leads into another folder, here or on the server. */
export function safeFileName(name: string): string {
  const piece = name.replace(/[/\\]/g, '_');
  return /^\.{0,2}$/.test(piece) ? 'file' : piece;
}

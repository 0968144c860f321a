import { Directory, File, Paths, UploadType } from 'expo-file-system';

import { fileIn } from './files';

export interface FilePart {
  uri: string;
  /** What the server reads, whatever the file is called on the device. It is one piece of a path. */
  name: string;
  type?: string;
  /** The form field that carries the file. */
  fieldName: string;
}

export interface FormOptions {
  fields: Record<string, string>;
  headers: Record<string, string>;
  onProgress: (bytesSent: number) => void;
}

/** In bytes, or null where there is no such file. */
export async function fileSize(uri: string): Promise<number | null> {
  const file = new File(uri);
  return file.exists ? file.size : null;
}

/** Posts a form with one file, which the device reads piece by piece. Fails where no answer comes. */
export async function postFile(
  url: string,
  { uri, name, type, fieldName }: FilePart,
  { fields, headers, onProgress }: FormOptions,
): Promise<Response> {
  const original = new File(uri);
  const staging = new Directory(
    Paths.cache,
    'upload-staging',
    `${Date.now()}-${Math.random().toString(36).slice(2, 8)}`,
  );
  try {
    // The device sends a file by the name that it has there.
    const file = original.name === name ? original : await copyTo(staging, name, original);
    const { status, body } = await file.upload(url, {
      uploadType: UploadType.MULTIPART,
      headers,
      fieldName,
      mimeType: type,
      parameters: fields,
      onProgress: ({ bytesSent }) => onProgress(bytesSent),
    });
    return new Response(body || null, { status });
  } finally {
    if (staging.exists) staging.delete();
  }
}

async function copyTo(folder: Directory, name: string, original: File): Promise<File> {
  folder.create({ intermediates: true });
  const copy = fileIn(folder, name);
  await original.copy(copy);
  return copy;
}

/** The addresses of the files that this page has used, each made once. */
const addresses = new Map<string, string>();
const store = async () => caches.open('files');

export async function readBase64(uri: string): Promise<string> {
  if (!/^(blob|data):/.test(uri)) throw new Error('This is no file of the device');
  const file = await (await fetch(uri)).blob();
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).replace(/^.*?,/, ''));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

export const deleteFile = async (uri: string): Promise<void> => URL.revokeObjectURL(uri);

export async function writeCacheFile(
  path: string,
  content: Uint8Array<ArrayBuffer> | string,
): Promise<string> {
  // Private windows keep nothing, but can still use the file.
  await store()
    .then((files) => files.put(`/${path}`, new Response(content)))
    .catch(() => undefined);
  return addressOf(path, new Blob([content]));
}

export async function findCacheFile(path: string): Promise<string | null> {
  const known = addresses.get(path);
  if (known) return known;
  const kept = await (await store()).match(`/${path}`);
  return kept ? addressOf(path, await kept.blob()) : null;
}

export async function readCacheText(path: string): Promise<string> {
  const kept = await (await store()).match(`/${path}`);
  if (!kept) throw new Error('There is no such file');
  return kept.text();
}

export async function deleteCacheFile(path: string): Promise<void> {
  URL.revokeObjectURL(addresses.get(path) ?? '');
  addresses.delete(path);
  await (await store()).delete(`/${path}`);
}

export async function clearCacheFiles(): Promise<void> {
  addresses.forEach((address) => URL.revokeObjectURL(address));
  addresses.clear();
  await caches.delete('files');
}

function addressOf(path: string, content: Blob): string {
  const address = URL.createObjectURL(content);
  addresses.set(path, address);
  return address;
}

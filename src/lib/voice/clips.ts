/*
 * Keeps the latest clips of speech in the cache folder, next to an index that leads from the key
 * of a text to its file. The index is read from the disk once and lives in `loadedIndex` from then
 * on; changes go through `saveIndex`.
 */
import { deleteCacheFile, findCacheFile, readCacheText, writeCacheFile } from '@/platform/files';

import { parseTtsIndex, ttsCacheKey, upsertAndPrune, type TtsCacheIndex } from './ttsCache';

/** Sound as the server sent it. */
export interface Sound {
  bytes: Uint8Array<ArrayBuffer>;
  extension: string;
}

const folder = 'qv-tts-cache';
const indexFile = `${folder}/index.json`;
const mostClips = 50;

let loadedIndex: TtsCacheIndex | null = null;

/** The address of the clip that was kept for exactly this text. */
export async function findClip(text: string): Promise<string | null> {
  const key = ttsCacheKey(text);
  const kept = (await loadIndex())[key];
  if (!kept) return null;
  const uri = await findCacheFile(`${folder}/${kept.file}`).catch(() => null);
  // The system may have emptied the cache, so an entry without its file is dropped.
  if (!uri) await forgetClip(text);
  return uri;
}

export async function keepClip(text: string, { bytes, extension }: Sound): Promise<string> {
  const key = ttsCacheKey(text);
  const file = `${key}.${extension}`;
  // The file comes before its entry: if this write fails, the index stays as it was.
  const uri = await writeCacheFile(`${folder}/${file}`, bytes);
  const { index, evicted } = upsertAndPrune(await loadIndex(), key, file, Date.now(), mostClips);
  for (const old of evicted) void deleteCacheFile(`${folder}/${old}`).catch(() => undefined);
  await saveIndex(index);
  return uri;
}

export async function forgetClip(text: string): Promise<void> {
  const { [ttsCacheKey(text)]: _forgotten, ...others } = await loadIndex();
  await saveIndex(others);
}

async function loadIndex(): Promise<TtsCacheIndex> {
  const stored = loadedIndex ? null : await readCacheText(indexFile).catch(() => null);
  // Whoever changed the index while it was read knows better.
  return (loadedIndex ??= parseTtsIndex(stored));
}

async function saveIndex(index: TtsCacheIndex) {
  // Set before the write, so that a failing disk or a caller in between still finds the new index.
  loadedIndex = index;
  await writeCacheFile(indexFile, JSON.stringify(index)).catch(() => undefined);
}

import { parseJson, record } from '@/lib/http';

/** The clips that are kept on the device: by the key of the text, the file's name and when it was stored. */
export type TtsCacheIndex = Readonly<Record<string, { file: string; t: number }>>;

/** Two 32-bit hashes over the text, as 16 hexadecimal digits. Stored clips are found by it, so it can't change. */
export function ttsCacheKey(text: string): string {
  let first = 2166136261;
  let second = 16777619;
  for (let index = 0; index < text.length; index += 1) {
    const unit = text.charCodeAt(index);
    first = Math.imul(first ^ unit, 16777619);
    second = Math.imul(second + unit + ((second << 5) | (second >>> 27)), 2246822507);
  }
  return [first, second].map((hash) => (hash >>> 0).toString(16).padStart(8, '0')).join('');
}

/** Whatever can't be read is left out. */
export function parseTtsIndex(raw?: string | null): TtsCacheIndex {
  const entries = Object.entries(record(parseJson(raw ?? ''))).flatMap(([key, entry]) => {
    const { file, t } = record(entry);
    return typeof file === 'string' && typeof t === 'number' ? [[key, { file, t }] as const] : [];
  });
  return Object.fromEntries(entries);
}

/** Adds a clip, and names the files of the oldest ones that have to make room for it. */
export function upsertAndPrune(
  index: TtsCacheIndex,
  key: string,
  file: string,
  t: number,
  limit: number,
): { index: TtsCacheIndex; evicted: string[] } {
  const entries = Object.entries({ ...index, [key]: { file, t } });
  const oldest = [...entries].sort(([, a], [, b]) => a.t - b.t).slice(0, Math.max(0, entries.length - limit));
  return {
    index: Object.fromEntries(entries.filter((entry) => !oldest.includes(entry))),
    evicted: oldest.map(([, entry]) => entry.file),
  };
}

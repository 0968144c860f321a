import { first, parseJson, record, text, type Json } from '@/lib/http';
import { cut } from '@/lib/text';

const longest = 80;

/** The first line of a dictionary's definition, which begins with the part of speech where one is given. */
export function cleanDef(definition = '', pos = ''): string {
  const line = definition.split('\n').find((each) => each.trim()) ?? '';
  const meaning = line.trim().replace(/^(?:[a-z]{1,6}\.\s*)+/i, '');
  const label = pos.trim().replace(/\.?$/, '.');
  const whole = `${label === '.' ? '' : label} ${meaning}`.replace(/\s+/g, ' ').trim();
  return cut(whole, longest) === whole ? whole : cut(whole, longest - 1);
}

/** Cuts a sentence so that every second piece is the word, in whatever capitals it stands there. */
export function splitAt(sentence: string, word: string): string[] {
  if (!word.trim()) return [sentence];
  return sentence.split(new RegExp(`(${word.replace(/[^\w\s]/g, '\\$&')})`, 'i'));
}

export interface Confusable {
  w: string;
  note: string;
}

/**
 * A word that is easily confused with another. It comes as a record, as a bare word, or as a record written into a text
 * in one of several ways. Nothing where no English word can be read out of it.
 */
export function formatConfusable(entry: unknown): Confusable | null {
  const found = typeof entry === 'string' ? readText(entry.trim()) : record(entry);
  const w = text(first(found, 'word', 'target', 'en'))
    .trim()
    .toLowerCase();
  const note = text(first(found, 'note', 'explanation', 'distinction_zh', 'distinction', 'zh')).trim();
  return /^[a-z][a-z' \d-]{0,40}$/.test(w) ? { w, note } : null;
}

const readText = (entry: string): Json =>
  entry.startsWith('{') ? record(parseJson(entry) ?? readLoosely(entry)) : { word: entry };

/** Takes what looks like a field out of a record whose quotes are not those of JSON. */
function readLoosely(entry: string): Json {
  const single = entry.matchAll(/(["'])(\w+)\1\s*:\s*'((?:\\.|''|[^'\\])*)'/g);
  const double = entry.matchAll(/(")(\w+)"\s*:\s*"((?:\\.|[^"\\])*)"/g);
  return Object.fromEntries(
    [...single, ...double].map(([, , name = '', value = '']) => [name, value.replaceAll("\\'", "'")]),
  );
}

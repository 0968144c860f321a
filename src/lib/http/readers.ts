/**
 * Small readers that make the server's JSON into fixed records. The server is tolerant in what it sends:
 * numbers come as texts, lists bare or wrapped, fields may be missing.
 */
export type Json = Readonly<Record<string, unknown>>;

const isRecord = (value: unknown): value is Json =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The value as a record, an empty one where it is none. */
export const record = (value: unknown): Json => (isRecord(value) ? value : {});

/**
 * One thing that was asked for by its id, or was just made. An answer without an id is something else, and a failure:
 * an empty thing in its place would look as if all in it were gone.
 */
export function thing(answer: unknown, ...idNames: string[]): Json {
  const found = record(answer);
  if (!text(first(found, ...idNames))) throw new Error(`The answer has no ${idNames[0]}`);
  return found;
}

/** What a thing can't be without, such as the questions of an exam: where there are none, the answer is something else. */
export function things(answer: unknown, ...names: string[]): Json[] {
  const found = records(answer, ...names);
  if (found.length === 0) throw new Error(`The answer has no ${names[0]}`);
  return found;
}

/** A list that comes bare or under one of these names; an empty one where there is none. */
export function list(value: unknown, ...names: string[]): unknown[] {
  const found = Array.isArray(value) ? value : first(record(value), ...names);
  return Array.isArray(found) ? found : [];
}

/** The records of such a list, without whatever else is in it. */
export const records = (value: unknown, ...names: string[]): Json[] => list(value, ...names).filter(isRecord);

/** The first of these fields that holds something. */
export function first(source: Json, ...names: string[]): unknown {
  return names.map((name) => source[name]).find((value) => value !== undefined && value !== null);
}

/** A record whose names the server makes up, with every value read in the same way. */
export const eachOf = <Value>(value: unknown, read: (item: unknown) => Value): Record<string, Value> =>
  Object.fromEntries(Object.entries(record(value)).map(([name, item]) => [name, read(item)]));

/** JSON that stands in a text; `null` where it is none. */
export function parseJson(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return null;
  }
}

export function text(value: unknown, fallback = ''): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : fallback;
}

/** 0 where the value is no number, unless another fallback is given, which may also be `undefined`. */
export function number<Fallback = number>(
  value: unknown,
  ...given: [fallback?: Fallback]
): number | Fallback {
  const read = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
  if (typeof read === 'number' && Number.isFinite(read)) return read;
  return given.length > 0 ? (given[0] as Fallback) : 0;
}

/** A whole number that is not negative. */
export const count = (value: unknown, fallback = 0): number =>
  Math.max(0, Math.round(number(value, fallback)));

export function oneOf<Choice extends string>(
  value: unknown,
  choices: readonly Choice[],
  fallback: Choice,
): Choice {
  return choices.find((choice) => choice === value) ?? fallback;
}

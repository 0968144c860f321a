/** Addresses of other screens and calls, where an agent's own would stand. */
const reserved = ['create', 'souls', 'recent'];

const slug = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');

/** An agent's id by its name. One without Latin letters and digits has a number in their place, always the same. */
export function slugify(name: string): string {
  const words = slug(name);
  if (words) return words;
  let hash = 0;
  for (let index = 0; index < name.length; index += 1) hash = (hash << 5) - hash + name.charCodeAt(index);
  return `bot-${Math.abs(hash).toString(36).padStart(6, '0').slice(0, 8)}`;
}

export const soulIdOf = (name: string, now: number): string => slug(name) || `soul-${now}`;

/** The id itself where nothing else has it; otherwise with the first number that is free. */
export function freeId(id: string, taken: readonly string[]): string {
  const isFree = (candidate: string) => !taken.includes(candidate);
  if (isFree(id)) return id;
  let number = 2;
  while (!isFree(`${id}-${number}`)) number += 1;
  return `${id}-${number}`;
}

export const freeBotId = (name: string, taken: readonly string[]): string =>
  freeId(slugify(name), [...reserved, ...taken]);

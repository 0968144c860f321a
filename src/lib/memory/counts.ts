import { MEMORY_L3_KEYS, MEMORY_SURFACES, type MemorySnapshot } from './client';

/** How much is remembered. A number is missing where something that belongs to it could not be read. */
export function countMemory({ l1, l2, l3 }: MemorySnapshot) {
  const surfaces = MEMORY_SURFACES.map((surface) => ({ surface, count: l1.get(surface)?.entities.length }));
  return {
    surfaces,
    L1: sum(surfaces.map(({ count }) => count)),
    L2: sum(MEMORY_SURFACES.map((surface) => l2.get(surface)?.entries.length)),
    L3: sum(MEMORY_L3_KEYS.map((key) => l3.get(key)?.entries.length)),
  };
}

const sum = (counts: (number | undefined)[]) =>
  counts.reduce(
    (total, count) => (total === undefined || count === undefined ? undefined : total + count),
    0,
  );

import { onUserChange } from '@/lib/session';

import { getReadingPosition, saveReadingPosition, type ReadingPosition } from './client';

/** Places that the server doesn't have yet, by material: they are newer than what it knows. */
const unsaved = new Map<string, ReadingPosition>();
const sending = new Set<string>();

onUserChange(() => unsaved.clear());

/** Keeps where someone reads. One request at a time, so that the last place stays the last. */
export async function savePlace(materialId: string, locator: number, percentage: number): Promise<void> {
  unsaved.set(materialId, { locator, percentage, source_anchor: '' });
  if (sending.has(materialId)) return;
  sending.add(materialId);
  try {
    for (let place = unsaved.get(materialId); place; place = unsaved.get(materialId)) {
      await saveReadingPosition(materialId, place);
      if (unsaved.get(materialId) === place) unsaved.delete(materialId);
    }
  } catch {
    // The next place is sent in its stead, and until then this device remembers it.
  } finally {
    sending.delete(materialId);
  }
}

/** The unit where someone stopped, on whatever device; 0 for none. */
export async function findPlace(materialId: string): Promise<number> {
  return (unsaved.get(materialId) ?? (await getReadingPosition(materialId))).locator;
}

import { readDraft, useDraftAutosave } from '@/lib/drafts';
import { isRefusal, list, number, record } from '@/lib/http';
import { onUserChange } from '@/lib/session';

import { getReadingPosition, saveReadingPosition, type ReadingPosition } from './client';

/** How far someone has read. */
export type Place = Pick<ReadingPosition, 'locator' | 'percentage'>;

/** A place that lies on this device until the server has it. */
interface KeptPlace extends Place {
  /** The units that the server can have unless another device goes on. None where that isn't known. */
  after: number[];
}

const placeKey = (materialId: string) => `reading-place-${materialId}`;

/** The unit that the server has, by material, and those that were sent since without an answer. */
const sent = new Map<string, Set<number>>();
onUserChange(() => sent.clear());

/** Gives what keeps the place of someone who reads. */
export function usePlaceKeeper(materialId: string) {
  const draft = useDraftAutosave<KeptPlace>({
    key: placeKey(materialId),
    save: async ({ locator, percentage }) => {
      sent.get(materialId)?.add(locator);
      await saveReadingPosition(materialId, { locator, percentage, source_anchor: '' });
      sent.set(materialId, new Set([locator]));
    },
    onError: (error) => {
      if (isRefusal(error)) draft.stop();
    },
  });
  return (locator: number, percentage: number) =>
    draft.mark({ locator, percentage, after: [...(sent.get(materialId) ?? [])] });
}

/** Where someone stopped, on whatever device; in unit 0 for nowhere. */
export async function findPlace(materialId: string): Promise<Place> {
  const draft = record(await readDraft(placeKey(materialId)));
  const kept = { locator: number(draft.locator), percentage: number(draft.percentage) };
  const after = list(draft.after);
  try {
    const there = await getReadingPosition(materialId);
    sent.set(materialId, new Set([there.locator]));
    const hasGoneOn = after.length > 0 && !after.includes(there.locator);
    return hasGoneOn || !kept.locator ? there : kept;
  } catch (error) {
    if (kept.locator) return kept;
    throw error;
  }
}

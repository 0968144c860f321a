import { readDraft, useDraftAutosave } from '@/lib/drafts';
import { isRefusal, list, number, record } from '@/lib/http';
import { onUserChange } from '@/lib/session';

import { getReadingPosition, saveReadingPosition } from './client';

/** A place that lies on this device until the server has it. */
interface KeptPlace {
  locator: number;
  percentage: number;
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

/** The unit where someone stopped, on whatever device; 0 for none. */
export async function findPlace(materialId: string): Promise<number> {
  const draft = record(await readDraft(placeKey(materialId)));
  const kept = number(draft.locator);
  const after = list(draft.after);
  try {
    const there = (await getReadingPosition(materialId)).locator;
    sent.set(materialId, new Set([there]));
    const hasGoneOn = after.length > 0 && !after.includes(there);
    return hasGoneOn ? there : kept || there;
  } catch (error) {
    if (kept) return kept;
    throw error;
  }
}

import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import { AppState } from 'react-native';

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

/**
 * Gives what keeps the place of someone who reads. When they come back to the text, from another app or another screen,
 * `onReadOn` hears where they have read on to on another device.
 */
export function usePlaceKeeper(materialId: string, onReadOn: (place: Place) => void) {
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
  const keep = (locator: number, percentage: number) =>
    draft.mark({ locator, percentage, after: [...(sent.get(materialId) ?? [])] });

  const lookAgain = useEffectEvent(async () => {
    // What is saved meanwhile would take the other device's place back.
    draft.lock();
    const place = await findNewerPlace(materialId);
    if (place) {
      keep(place.locator, place.percentage);
      onReadOn(place);
    }
    draft.unlock();
  });
  const isFocused = useIsFocused();
  const wasLeft = useRef(false);
  useEffect(() => {
    if (!isFocused) {
      wasLeft.current = true;
      return;
    }
    if (wasLeft.current) void lookAgain();
    const listener = AppState.addEventListener('change', (state) => {
      if (state === 'active') void lookAgain();
    });
    return () => listener.remove();
  }, [isFocused]);

  return keep;
}

/** The place that the server has, if this device neither heard of it nor sent it. */
async function findNewerPlace(materialId: string): Promise<Place | undefined> {
  const known = new Set(sent.get(materialId));
  if (known.size === 0) return undefined;
  const there = await getReadingPosition(materialId).catch(() => undefined);
  if (!there?.locator || known.has(there.locator)) return undefined;
  sent.set(materialId, new Set([there.locator]));
  return there;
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

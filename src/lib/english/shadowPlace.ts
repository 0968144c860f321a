import AsyncStorage from '@react-native-async-storage/async-storage';

import { list, number, parseJson, record, text } from '@/lib/http';

import { BANDS, DEFAULT_BAND, DEFAULT_SHELF, SHELVES, UPGRADE_STREAK, type Band } from './shadow';

/* Where someone stands in reading along, kept on this device. */

const SHELF_KEY = 'eng.shadow.shelf';
const BAND_KEY = 'eng.shadow.band';
const RESUME_KEY = 'eng.shadow.resume';
const RECENT_KEY = 'eng.shadow.recent';

/** The sentence to go on with. */
export interface ShadowResumePoint {
  shelf: string;
  band: string;
  scene_id: string;
  i: number;
}

export interface ShadowPlace {
  shelf: string;
  band: Band;
  /** Whether this device knows it from an earlier visit. */
  isKnown: boolean;
  resume: ShadowResumePoint | null;
}

/** What can't be read is as if nothing was kept. */
const read = (key: string) => AsyncStorage.getItem(key).catch(() => null);
const write = (key: string, value: string) => void AsyncStorage.setItem(key, value).catch(() => undefined);

export async function readShadowPlace(): Promise<ShadowPlace> {
  const [shelf, band, resume] = await Promise.all([SHELF_KEY, BAND_KEY, RESUME_KEY].map(read));
  const knownShelf = SHELVES.find((each) => each === shelf);
  return {
    shelf: knownShelf ?? DEFAULT_SHELF,
    band: BANDS.find((each) => each === band) ?? DEFAULT_BAND,
    isKnown: knownShelf !== undefined,
    resume: toResumePoint(resume),
  };
}

export function keepShelfAndBand(shelf: string, band: Band): void {
  write(SHELF_KEY, shelf);
  write(BAND_KEY, band);
}

export const keepResumePoint = (point: ShadowResumePoint): void => write(RESUME_KEY, JSON.stringify(point));

/** Adds the average of a set to the last ones, and gives them. */
export async function addRecentAverage(average: number): Promise<number[]> {
  const before = parseJson((await read(RECENT_KEY)) ?? '[]');
  const recent = [...list(before).map((each) => number(each)), average].slice(-UPGRADE_STREAK);
  write(RECENT_KEY, JSON.stringify(recent));
  return recent;
}

function toResumePoint(stored: string | null | undefined): ShadowResumePoint | null {
  const { shelf, band, scene_id, i } = record(parseJson(stored ?? ''));
  if (!text(scene_id)) return null;
  return { shelf: text(shelf), band: text(band), scene_id: text(scene_id), i: Math.max(0, number(i)) };
}

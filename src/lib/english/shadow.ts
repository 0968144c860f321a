import type { Translate } from '@/i18n';

import type { PastShadowRun, ShadowRun, ShadowSentence } from './shadowClient';
import type { SceneCard } from './speakingClient';

export const SHELVES = ['primary', 'junior', 'senior', 'cet4', 'adult'] as const;
export const BANDS = ['intro', 'core', 'challenge'] as const;
export type Band = (typeof BANDS)[number];

export const DEFAULT_SHELF = 'senior';
export const DEFAULT_BAND: Band = 'intro';

/** So many sets in a row with such an average are reason enough to try the next band. */
export const UPGRADE_STREAK = 3;
export const UPGRADE_AVG = 85;

/** The score of the last attempt at a sentence. */
export interface ShadowSentenceScore {
  /** `null` where the pronunciation was not scored. */
  pron: number | null;
  /** A fraction from 0 to 1. */
  acc: number;
}

/** By sentence; those that were not read have none. */
export type ShadowScores = readonly (ShadowSentenceScore | undefined)[];

/** What is read: a set of a shelf, or a drill for one sound. */
export interface ShadowSet {
  card?: SceneCard;
  focus?: string;
  rows: readonly ShadowSentence[];
}

/** A shelf that an address or the server names may be unknown; it then shows as it is. */
export function shelfLabel(t: Translate, shelf: string): string {
  const known = SHELVES.find((each) => each === shelf);
  return known ? t(`english.shadow.shelf.${known}`) : shelf;
}

export function bandLabel(t: Translate, band: string): string {
  const known = BANDS.find((each) => each === band);
  return known ? t(`english.shadow.band.${known}`) : band;
}

/** "Warm-up 01": the server numbers the sets of a band from 80 on. */
function setNumber(sceneId: string): string | undefined {
  const [, digits] = /_(\d+)$/.exec(sceneId) ?? [];
  return digits && String(Math.max(1, Number(digits) - 79)).padStart(2, '0');
}

export function setLabel(card: Pick<SceneCard, 'scene_id' | 'title'>, band: string): string {
  const place = setNumber(card.scene_id);
  return place ? `${band} ${place}` : card.title || band;
}

export function runLabel(t: Translate, { scene_id, drill, band }: PastShadowRun): string {
  if (drill) return t('english.stats.sh_drill_run', { focus: scene_id.replace(/^drill_/, '') });
  const place = setNumber(scene_id);
  return place ? `${bandLabel(t, band || DEFAULT_BAND)} ${place}` : scene_id || bandLabel(t, band);
}

/** In percent: how it sounded or, where that was not scored, how much of it was right. */
export const scoreOf = ({ pron, acc }: ShadowSentenceScore): number => pron ?? Math.round(acc * 100);

export const setAvg = (scores: ShadowScores): number => average(given(scores).map(scoreOf)) ?? 0;

const given = (scores: ShadowScores) => scores.filter((score) => score !== undefined);

function average(numbers: readonly number[]): number | null {
  if (numbers.length === 0) return null;
  return Math.round(numbers.reduce((sum, each) => sum + each, 0) / numbers.length);
}

export function runOf(
  { card, focus }: ShadowSet,
  shelf: string,
  band: string,
  scores: ShadowScores,
): ShadowRun {
  const read = given(scores);
  return {
    card_id: card?.id || null,
    scene_id: focus === undefined ? (card?.scene_id ?? '') : `drill_${focus}`,
    shelf,
    band,
    sentences_n: read.length,
    avg_pron: average(read.flatMap(({ pron }) => (pron === null ? [] : [pron]))),
    avg_acc: average(read.map(({ acc }) => Math.round(acc * 100))) ?? 0,
    drill: focus !== undefined,
  };
}

/** The band to try next, once the last sets all went well. */
export function nextBand(band: Band, recent: readonly number[]): Band | undefined {
  const isReady = recent.length === UPGRADE_STREAK && recent.every((each) => each >= UPGRADE_AVG);
  return isReady ? BANDS[BANDS.indexOf(band) + 1] : undefined;
}

import type { Translate } from '@/i18n';

import type { SceneCard, SceneCardGroups } from './speakingClient';

export const SPEAKING_LEVEL_ORDER = ['primary', 'junior', 'senior', 'college', 'adult'] as const;
export const SPEAKING_EXAM_ORDER = ['zhongkao', 'cet', 'postgrad', 'ielts', 'toefl'] as const;

const SPEAKING_TILES = [
  { bg: '#E8F8ED', fg: '#1B8C3A' },
  { bg: '#E8F0FE', fg: '#3E6BC8' },
  { bg: '#F0EBFB', fg: '#7C5CD6' },
  { bg: '#FFF4E5', fg: '#B45309' },
  { bg: '#FDECEC', fg: '#B91C1C' },
] as const;

export const speakingTile = (index: number) => SPEAKING_TILES[index % 5] ?? SPEAKING_TILES[0];

/** The place of an exam among the known ones, or behind them. */
export function examIndex(exam: string): number {
  const index = SPEAKING_EXAM_ORDER.findIndex((known) => known === exam);
  return index < 0 ? SPEAKING_EXAM_ORDER.length : index;
}

/** An address may name a level or an exam that this app does not know; it then shows as it is. */
export function levelLabel(t: Translate, level: string): string {
  const known = SPEAKING_LEVEL_ORDER.find((each) => each === level);
  return known ? t(`english.speaking.lv_${known}`) : level;
}

export function examLabel(t: Translate, exam: string): string {
  const known = SPEAKING_EXAM_ORDER.find((each) => each === exam);
  return known ? t(`english.speaking.ex_${known}`) : exam;
}

export function anchorLabel(t: Translate, level: string): string {
  const known = SPEAKING_LEVEL_ORDER.find((each) => each === level);
  return known ? t(`english.speaking.anchor_${known}`) : level;
}

/** A title without the level that it ends with, such as "At the café·B1#2". */
export function cleanCardTitle(title: string, levelVariant = ''): string {
  const variant = levelVariant && `·${levelVariant}`.toLowerCase();
  const at = variant ? title.toLowerCase().lastIndexOf(variant) : -1;
  const rest = at < 0 ? undefined : title.slice(at + variant.length);
  const named = rest === '' || rest?.startsWith('#') ? title.slice(0, at) : title;
  return named.replace(/·[a-z][a-z0-9]*(#\d+)?$/i, '').trim() || title.trim();
}

/** The levels for which there are scenes, each with some of their titles. */
export const levelRows = ({ scene }: SceneCardGroups) =>
  SPEAKING_LEVEL_ORDER.flatMap((level, index) => {
    const { count = 0, samples = [] } = scene[level] ?? {};
    const titles = samples.map((title) => cleanCardTitle(title, level)).filter(Boolean);
    return count > 0 ? [{ level, count, samples: titles.slice(0, 3), tile: speakingTile(index) }] : [];
  });

export const examRows = ({ exam: exams }: SceneCardGroups) =>
  SPEAKING_EXAM_ORDER.flatMap((exam, index) => {
    const count = exams[exam]?.count ?? 0;
    return count > 0 ? [{ exam, count, tile: speakingTile(index) }] : [];
  });

/** Topics are numbered by the server where it does, from 1. */
export function topicNumber({ scene_id }: Pick<SceneCard, 'scene_id'>, index: number): number {
  const [, digits] = /_(\d+)$/.exec(scene_id) ?? [];
  return (digits === undefined ? index : Number(digits)) + 1;
}

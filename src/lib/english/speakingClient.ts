import { eachOf, list, number, parseJson, record, requestJson, segment, text, type Json } from '@/lib/http';

import { englishPath, type HistoryPage } from './client';
import { toSentence, type ShadowSentence } from './shadowClient';

/** A scene to talk about, a topic of an oral exam, or a set of sentences to read along. */
export interface SceneCard {
  id: number;
  /** Stays the same in every version of the card. */
  scene_id: string;
  title: string;
  level_variant: string;
  task_points: { goal: string; triggers: string[] }[];
  role_card: { setting: string; ai: string };
  sentences: ShadowSentence[];
}

export interface SceneCardGroups {
  /** By school level. */
  scene: Record<string, { count: number; samples: string[] }>;
  /** By exam. */
  exam: Record<string, { count: number }>;
}

export interface SpeakingSession {
  id: number;
  /** Empty for a free call. */
  card_title: string;
  /** "exam", or "live". */
  mode: string;
  /** Unix seconds. */
  started_at: number | undefined;
  seconds: number;
  /** From 0 to 100, once the call was reviewed. */
  display_total: number | null;
  /** Words of the learner's bank that were used in the call. */
  reuse: { word: string; ok: boolean }[];
}

export interface SpeakingSummary {
  week_n: number;
  week_sec: number;
  week_avg: number | null;
  all_n: number;
  all_sec: number;
}

export interface SpeakingReview {
  display_total: number | null;
  /** From 0 to 100, by dimension. */
  dims: Record<string, number> | null;
  encouragement: string;
  better_versions: { quote: string; better: string }[];
  corrections: Correction[];
}

export interface Correction {
  /** "grammar", "word", "pronunciation" or another one. */
  kind: string;
  /** Whether it was corrected during the call already, where that is known. */
  fixed_in_session: boolean | undefined;
  quote: string;
  fix: string;
  note: string;
}

const scenes = `${englishPath}/scene-cards`;
const speaking = `${englishPath}/speaking`;

export async function listSceneCards(wanted: {
  kind: string;
  level?: string;
  /** Only those that can be read along, of this band. */
  shadow?: boolean;
  band?: string;
}): Promise<SceneCard[]> {
  const query = {
    kind: wanted.kind,
    level: wanted.level || undefined,
    shadow: wanted.shadow ? 1 : undefined,
    band: wanted.band || undefined,
  };
  return list(await requestJson(scenes, { query }), 'cards').map(toSceneCard);
}

export async function getSceneCardGroups(): Promise<SceneCardGroups> {
  const groups = record(record(await requestJson(`${scenes}/groups`)).groups);
  return {
    scene: eachOf(groups.scene, (group) => {
      const { count, samples } = record(group);
      return { count: number(count), samples: texts(samples) };
    }),
    exam: eachOf(groups.exam, (group) => ({ count: number(record(group).count) })),
  };
}

export async function getSceneCard(cardId: number): Promise<SceneCard> {
  return toSceneCard(record(await requestJson(`${scenes}/${segment(cardId)}`)).card);
}

export async function listSpeakingSessions(
  limit = 20,
  offset = 0,
): Promise<HistoryPage<SpeakingSession, SpeakingSummary>> {
  const page = record(await requestJson(`${speaking}/sessions`, { query: { limit, offset } }));
  const summary = record(page.summary);
  return {
    items: list(page.items).map(toSession),
    total: number(page.total),
    summary: {
      week_n: number(summary.week_n),
      week_sec: number(summary.week_sec),
      week_avg: number(summary.week_avg, null),
      all_n: number(summary.all_n),
      all_sec: number(summary.all_sec),
    },
  };
}

export async function getSpeakingSession(sessionId: number): Promise<SpeakingSession> {
  return toSession(await requestJson(`${speaking}/sessions/${segment(sessionId)}`));
}

/** The AI looks at a call once; later requests get the same review. */
export async function reviewSpeaking(sessionId: number): Promise<SpeakingReview> {
  const address = `${speaking}/sessions/${segment(sessionId)}/review`;
  const review = record(record(await requestJson(address, { method: 'POST' })).review);
  return {
    display_total: number(review.display_total, null),
    dims: review.dims ? eachOf(review.dims, (score) => number(score)) : null,
    encouragement: text(review.encouragement),
    better_versions: list(review.better_versions)
      .map(record)
      .map(({ quote, better }) => ({ quote: text(quote), better: text(better) })),
    corrections: list(review.corrections).map(record).map(toCorrection),
  };
}

function toSceneCard(value: unknown): SceneCard {
  const card = record(value);
  const role = record(card.role_card);
  return {
    id: number(card.id),
    scene_id: text(card.scene_id),
    title: text(card.title),
    level_variant: text(card.level_variant),
    task_points: list(card.task_points)
      .map(record)
      .map(({ goal, triggers }) => ({ goal: text(goal), triggers: texts(triggers) })),
    role_card: { setting: text(role.setting), ai: text(role.ai) },
    sentences: sentencesOf(card.materials),
  };
}

/** What is said of a sentence stands at the same place of another list, and only counts if it names that sentence. */
function sentencesOf(materials: unknown): ShadowSentence[] {
  const { sentences, sent_meta } = record(typeof materials === 'string' ? parseJson(materials) : materials);
  const about = list(sent_meta).map(toSentence);
  return list(sentences)
    .map((sentence) => text(sentence))
    .map((en, index) => (about[index]?.en === en ? about[index] : { en, focus: [] }));
}

function toSession(value: unknown): SpeakingSession {
  const session = record(value);
  return {
    id: number(session.id),
    card_title: text(session.card_title),
    mode: text(session.mode),
    started_at: number(session.started_at, undefined),
    seconds: number(session.seconds),
    display_total: number(session.display_total, null),
    reuse: list(session.reuse)
      .map(record)
      .map(({ word, ok }) => ({ word: text(word), ok: ok === true })),
  };
}

const toCorrection = ({ kind, fixed_in_session, quote, fix, note }: Json): Correction => ({
  kind: text(kind),
  fixed_in_session: typeof fixed_in_session === 'boolean' ? fixed_in_session : undefined,
  quote: text(quote),
  fix: text(fix),
  note: text(note),
});

const texts = (value: unknown) => list(value).map((item) => text(item));

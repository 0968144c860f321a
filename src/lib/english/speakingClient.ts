import {
  eachOf,
  list,
  number,
  parseJson,
  record,
  requestJson,
  segment,
  sendJson,
  text,
  type Json,
} from '@/lib/http';

import { englishPath } from './client';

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

export interface ShadowSentence {
  en: string;
  /** The sounds that it practises. */
  focus: string[];
}

export interface SceneCardGroups {
  /** By school level. */
  scene: Record<string, { count: number; samples: string[] }>;
  /** By exam. */
  exam: Record<string, { count: number }>;
}

/** A page of a history, with figures over all of it. */
export interface HistoryPage<Item, Summary> {
  items: Item[];
  total: number;
  summary: Summary;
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

export interface ShadowRead {
  audioB64: string;
  format: string;
  targetText: string;
  durationS: number;
  wordIds?: number[];
  cardId?: number;
  sessionId?: number;
}

export interface ShadowReadResult {
  /** A fraction from 0 to 1. */
  accuracy: number;
  /** `null` where the pronunciation was not scored. */
  pronunciation: {
    overall: number;
    words: { word: string; score: number; tip: string }[];
    comment: string;
  } | null;
  /** The sentence word by word: "ok", "missing", "replaced" by what was heard, or another state. */
  diff: { word: string; state: string; heard: string }[];
  transcript: string;
}

/** A set of sentences that was read to its end. */
export interface ShadowRun {
  /** `null` for a drill. */
  card_id: number | null;
  scene_id: string;
  shelf: string;
  band: string;
  sentences_n: number;
  avg_pron: number | null;
  /** In percent. */
  avg_acc: number;
  drill: boolean;
}

export interface PastShadowRun extends ShadowRun {
  id: number;
  /** Unix seconds. */
  completed_at: number | undefined;
}

export interface ShadowSummary {
  week_n: number;
  week_avg_pron: number | null;
  all_n: number;
  all_sentences: number;
}

export interface VoiceProfile {
  total_word_samples: number;
  unlocked: boolean;
  classes: { class: string; avg: number; samples: number }[];
}

const scenes = `${englishPath}/scene-cards`;
const speaking = `${englishPath}/speaking`;

/** A sentence as speech, an MP3 clip in base64; empty while there is none. */
export async function getSentenceAudio(sentence: string): Promise<string> {
  const answer = await requestJson(`${englishPath}/sentence-audio`, { body: { text: sentence } });
  const { status, audio_b64 } = record(answer);
  return status === 'ready' ? text(audio_b64) : '';
}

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

export async function createDrill(level: string, focus: string, size = 6): Promise<ShadowSentence[]> {
  const answer = await requestJson(`${scenes}/drill`, { body: { level, focus, size } });
  return list(answer, 'sentences').map(toSentence);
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

/** Scores a sentence that was read aloud. */
export async function submitShadow(read: ShadowRead): Promise<ShadowReadResult> {
  const body = {
    audio_b64: read.audioB64,
    format: read.format,
    target_text: read.targetText,
    duration_s: read.durationS,
    word_ids: read.wordIds ?? [],
    card_id: read.cardId || undefined,
    session_id: read.sessionId || undefined,
  };
  const result = record(await requestJson(`${speaking}/shadow`, { body }));
  const pronunciation = record(result.pronunciation);
  return {
    accuracy: number(result.accuracy),
    pronunciation: result.pronunciation
      ? {
          overall: number(pronunciation.overall),
          words: list(pronunciation.words)
            .map(record)
            .map(({ word, score, tip }) => ({ word: text(word), score: number(score), tip: text(tip) })),
          comment: text(pronunciation.comment),
        }
      : null,
    diff: list(result.diff)
      .map(record)
      .map(({ word, state, heard }) => ({ word: text(word), state: text(state), heard: text(heard) })),
    transcript: text(result.transcript),
  };
}

export async function submitShadowRun(run: ShadowRun): Promise<void> {
  await sendJson(`${speaking}/shadow-runs`, run);
}

export async function listShadowRuns(
  limit = 20,
  offset = 0,
): Promise<HistoryPage<PastShadowRun, ShadowSummary>> {
  const page = record(await requestJson(`${speaking}/shadow-runs`, { query: { limit, offset } }));
  const summary = record(page.summary);
  return {
    items: list(page.items).map(record).map(toShadowRun),
    total: number(page.total),
    summary: {
      week_n: number(summary.week_n),
      week_avg_pron: number(summary.week_avg_pron, null),
      all_n: number(summary.all_n),
      all_sentences: number(summary.all_sentences),
    },
  };
}

export async function getVoiceProfile(): Promise<VoiceProfile> {
  const profile = record(await requestJson(`${speaking}/voice-profile`));
  return {
    total_word_samples: number(profile.total_word_samples),
    unlocked: profile.unlocked === true,
    classes: list(profile.classes)
      .map(record)
      .map((sound) => ({ class: text(sound.class), avg: number(sound.avg), samples: number(sound.samples) })),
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

function toSentence(value: unknown): ShadowSentence {
  const { en, focus } = record(value);
  return { en: text(en), focus: texts(focus) };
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

const toShadowRun = (run: Json): PastShadowRun => ({
  id: number(run.id),
  card_id: number(run.card_id, null),
  scene_id: text(run.scene_id),
  shelf: text(run.shelf),
  band: text(run.band),
  sentences_n: number(run.sentences_n),
  avg_pron: number(run.avg_pron, null),
  avg_acc: number(run.avg_acc),
  drill: run.drill === true,
  completed_at: number(run.completed_at, undefined),
});

const texts = (value: unknown) => list(value).map((item) => text(item));

import { list, number, readMs, record, requestJson, send, text, type Json } from '@/lib/http';

import { englishPath, type HistoryPage } from './client';

/* Reading along: sentences that are heard, read aloud and scored. */

export interface ShadowSentence {
  en: string;
  /** The sounds that it practises. */
  focus: string[];
}

interface ShadowRead {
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

interface ShadowSummary {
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

const speaking = `${englishPath}/speaking`;

/** A sentence as speech, an MP3 clip in base64; empty while there is none. */
export async function getSentenceAudio(sentence: string): Promise<string> {
  const answer = await requestJson(`${englishPath}/sentence-audio`, {
    body: { text: sentence },
    waitMs: readMs,
  });
  const { status, audio_b64 } = record(answer);
  return status === 'ready' ? text(audio_b64) : '';
}

export async function createDrill(level: string, focus: string, size = 6): Promise<ShadowSentence[]> {
  const answer = await requestJson(`${englishPath}/scene-cards/drill`, {
    body: { level, focus, size },
    waitMs: readMs,
  });
  return list(answer, 'sentences').map(toSentence);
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
  const result = record(await requestJson(`${speaking}/shadow`, { body, waitMs: 60_000 }));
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
  await send(`${speaking}/shadow-runs`, { body: run });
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

export function toSentence(value: unknown): ShadowSentence {
  const { en, focus } = record(value);
  return { en: text(en), focus: list(focus).map((sound) => text(sound)) };
}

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

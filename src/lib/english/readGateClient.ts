import { list, number, record, requestJson, send, text } from '@/lib/http';

import { englishPath } from './client';

/** When words have to be read aloud. */
export interface ReadGateConfig {
  /** Words that were skipped and still have to be read. */
  pending_count: number;
  /** Attempts after which a word may be skipped. */
  retry_limit: number;
  /** Whether reviews end with reading the word, too. */
  review_enabled: boolean;
}

export interface PendingWord {
  word_id: number;
  word: string;
  phonetic_us: string;
  phonetic_uk: string;
}

export type ReadStage = 'learning' | 'quiz' | 'review';

interface WordRead {
  audioB64: string;
  format: string;
  wordId: number;
  stage: ReadStage;
  durationS: number;
  /** The word was played to the learner before. */
  assisted?: boolean;
}

export interface WordReadResult {
  score: number;
  /** Whether this word was heard, and what else. */
  heard_ok: boolean;
  heard: string;
  tip: string;
  passed: boolean;
  attempts: number;
}

const path = `${englishPath}/speaking`;

export async function getReadGateConfig(): Promise<ReadGateConfig> {
  const config = record(await requestJson(`${path}/read-gate`));
  return {
    pending_count: number(config.pending_count),
    retry_limit: number(config.retry_limit, 3),
    review_enabled: config.review_enabled === true,
  };
}

export async function submitWordRead(read: WordRead): Promise<WordReadResult> {
  const body = {
    audio_b64: read.audioB64,
    format: read.format,
    word_id: read.wordId,
    stage: read.stage,
    duration_s: read.durationS,
    assisted: read.assisted ?? false,
  };
  // It is one word, and nobody can leave it before the answer is there.
  const result = record(await requestJson(`${path}/word-read`, { body, waitMs: 20_000 }));
  return {
    score: number(result.score),
    heard_ok: result.heard_ok === true,
    heard: text(result.heard),
    tip: text(result.tip),
    passed: result.passed === true,
    attempts: number(result.attempts),
  };
}

/** Leaves a word for later: it is pending then. */
export async function skipWordRead(wordId: number): Promise<void> {
  await send(`${path}/word-read/skip`, { body: { word_id: wordId }, waitMs: 10_000 });
}

export async function getPendingWords(): Promise<PendingWord[]> {
  return list(await requestJson(`${path}/pending-words`), 'words')
    .map(record)
    .map(({ word_id, word, phonetic_us, phonetic_uk }) => ({
      word_id: number(word_id),
      word: text(word),
      phonetic_us: text(phonetic_us),
      phonetic_uk: text(phonetic_uk),
    }));
}

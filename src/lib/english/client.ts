import {
  eachOf,
  list,
  number,
  oneOf,
  readMs,
  record,
  requestJson,
  segment,
  send,
  text,
  thing,
  things,
  type Json,
} from '@/lib/http';

/*
 * Words: their banks, cards and questions, when each is due, how they sound, and the learner's figures.
 * Grammar, reading aloud, speaking and reading along have clients of their own beside this one.
 */

export interface WordBank {
  id: number;
  /** May be empty; then the slug names the bank. */
  title: string;
  slug: string;
  /** The list that it stands in: "standard" (by school level), "subject" or "scene". */
  type: string;
  /** The group within that list, empty where there is none. */
  grp: string;
  word_count: number;
  /** Missing where the person has not begun with it. */
  learned: number | undefined;
  mastered: number;
  /** The server's suggestion for who has not chosen yet. */
  default_pick: boolean;
}

/** "new_word" shows a word for the first time; all others are asked as a question. */
const wordKinds = ['new_word', 'first_test', 'review', 'consolidate', 'quiz_round'] as const;
export type WordKind = (typeof wordKinds)[number];

/** A word that is due at some time, in Unix seconds. */
export interface DueWord {
  kind: WordKind;
  word_id: number;
  due_at: number;
  /** From 1 to 3 in a quiz. */
  round_no: number | null;
}

/** An English text with its translation, which may be empty. */
export interface Phrase {
  en: string;
  zh: string;
}

export interface WordCard {
  word: string;
  /** Transcriptions without slashes; either may be empty. */
  phonetic_uk: string;
  phonetic_us: string;
  /** Several lines, as dictionaries have them. */
  definition_zh: string;
  pos: string;
  examples: Phrase[];
  collocations: Phrase[];
  /** Words that are easily confused with this one, in one of several forms: see `formatConfusable`. */
  confusables: unknown[];
}

export interface WordQuestion {
  /** "audio_spell", "def_spell", "cn_to_word", "form_pick", "audio_pick", "word_to_cn", or one that is typed. */
  question_type: string;
  stem: string;
  /** Empty where the answer is typed. */
  options: { text: string; is_word_form: boolean }[];
  answer: string;
  definition_zh: string;
  phonetic: string;
  hint: string;
  /** The word to speak as soon as the question shows; may be empty. */
  audio_word: string;
}

/** How the server names a question about a word. */
type QuestionKind = Exclude<WordKind, 'new_word' | 'quiz_round'> | 'quiz' | 'instant_check';

export interface WordAnswer {
  wordId: number;
  kind: Exclude<QuestionKind, 'instant_check'> | 'instant';
  round?: number | null;
  questionType: string;
  correct: boolean;
  latencyMs: number;
  hinted: boolean;
}

/** When the word comes back, in Unix seconds; 0 where it doesn't. */
export interface WordSchedule {
  fsrs_due: number;
  consolidate_due_at: number;
  quiz_round: number;
  quiz_next_at: number;
}

/** The learner's figures of words and grammar, all counted by the server. */
export interface EnglishStats {
  stages: Record<string, number>;
  due: { review_backlog: number };
  today: {
    first_tests: number;
    reviews: number;
    reviews_ok: number;
    quiz_cleared: number;
    learned: number | undefined;
    reviewed_words: number;
    mastered: number | undefined;
  };
  /** `null` where the learner has done none. */
  grammar: GrammarStats | null;
}

export interface GrammarStats {
  totals: { items: number; topics_touched: number };
  stages: Record<string, number>;
  due: { review_due: number };
  today: { attempts: number; ok: number; reviews: number; reviews_ok: number };
}

/** A page of a history, with figures over all of it. */
export interface HistoryPage<Item, Summary> {
  items: Item[];
  total: number;
  summary: Summary;
}

export const englishPath = '/api/english';
const path = englishPath;

export async function listBanks({ type, level }: { type?: string; level?: string } = {}): Promise<
  WordBank[]
> {
  const query = { type: type || undefined, level: level || undefined };
  return list(await requestJson(`${path}/wordbanks`, { query }), 'banks').map(toBank);
}

export async function getQueue(bankId: number): Promise<DueWord[]> {
  const answer = await requestJson(`${path}/queue`, { query: { bank_id: bankId } });
  return list(answer, 'items').map(record).filter(isKnownKind).map(toDueWord);
}

export async function startQuiz(bankId: number, count = 10): Promise<DueWord[]> {
  const answer = await requestJson(`${path}/quiz/start`, {
    body: { bank_id: bankId, count },
    waitMs: readMs,
  });
  return list(answer, 'plan')
    .map(record)
    .flatMap(({ word_id, rounds }) =>
      list(rounds)
        .map(record)
        .map(({ round, due_at }) => toDueWord({ kind: 'quiz_round', word_id, due_at, round_no: round })),
    );
}

export async function getWordCard(wordId: number): Promise<WordCard> {
  return toWordCard(thing(record(await requestJson(`${path}/word/${segment(wordId)}/card`)).word, 'word'));
}

/** Tells the server that a new word was shown. */
export async function exposeWord(wordId: number, bankId: number): Promise<void> {
  await send(`${path}/exposure`, { body: { word_id: wordId, bank_id: bankId }, waitMs: readMs });
}

export async function getQuestion({
  wordId,
  kind,
  round,
  lastType,
  seq,
}: {
  wordId: number;
  kind: QuestionKind;
  round?: number | null;
  lastType?: string;
  seq?: number;
}): Promise<WordQuestion> {
  const query = { kind, round: round ?? undefined, last_type: lastType || undefined, seq };
  const question = toQuestion(await requestJson(`${path}/word/${segment(wordId)}/question`, { query }));
  // Those of other kinds can also be answered in writing.
  if (kind === 'instant_check') things(question.options);
  return question;
}

export async function submitAnswer(answer: WordAnswer): Promise<WordSchedule> {
  const body = {
    word_id: answer.wordId,
    kind: answer.kind,
    round: answer.round ?? null,
    question_type: answer.questionType,
    correct: answer.correct,
    latency_ms: answer.latencyMs,
    hinted: answer.hinted,
  };
  const schedule = record(await requestJson(`${path}/answer`, { body, waitMs: readMs }));
  return {
    fsrs_due: number(schedule.fsrs_due),
    consolidate_due_at: number(schedule.consolidate_due_at),
    quiz_round: number(schedule.quiz_round),
    quiz_next_at: number(schedule.quiz_next_at),
  };
}

/** The address of a word's sound, empty while there is none. */
export async function getWordAudio(word: string, accent: 'us' | 'uk'): Promise<string> {
  const { status, url } = record(await requestJson(`${path}/word-audio`, { query: { word, accent } }));
  return status === 'ready' ? text(url) : '';
}

export async function reportContent(report: {
  targetKind: string;
  targetRef: string;
  note: string;
}): Promise<void> {
  const { targetKind, targetRef, note } = report;
  await send(`${path}/reports`, {
    body: { target_kind: targetKind, target_ref: targetRef, note },
  });
}

/** `offset` is that of the device's time from UTC, in seconds: see `utcOffset`. */
export async function getStats(offset: number): Promise<EnglishStats> {
  const stats = record(await requestJson(`${path}/stats`, { query: { utc_offset_s: offset } }));
  const today = record(stats.today);
  return {
    stages: counts(stats.stages),
    due: { review_backlog: number(record(stats.due).review_backlog) },
    today: {
      first_tests: number(today.first_tests),
      reviews: number(today.reviews),
      reviews_ok: number(today.reviews_ok),
      quiz_cleared: number(today.quiz_cleared),
      learned: number(today.learned, undefined),
      reviewed_words: number(today.reviewed_words),
      mastered: number(today.mastered, undefined),
    },
    grammar: stats.grammar ? toGrammarStats(record(stats.grammar)) : null,
  };
}

function toBank(value: unknown): WordBank {
  const bank = record(value);
  return {
    id: number(bank.id),
    title: text(bank.title),
    slug: text(bank.slug),
    type: text(bank.type),
    grp: text(bank.grp),
    word_count: number(bank.word_count),
    learned: number(bank.learned, undefined),
    mastered: number(bank.mastered),
    default_pick: bank.default_pick === true,
  };
}

/** A later server may send what this app can't show. */
const isKnownKind = ({ kind }: Json) => wordKinds.some((known) => known === kind);

const toDueWord = ({ kind, word_id, due_at, round_no }: Json): DueWord => ({
  kind: oneOf(kind, wordKinds, 'review'),
  word_id: number(word_id),
  due_at: number(due_at),
  round_no: number(round_no, null),
});

function toWordCard(value: unknown): WordCard {
  const card = record(value);
  return {
    word: text(card.word),
    phonetic_uk: text(card.phonetic_uk),
    phonetic_us: text(card.phonetic_us),
    definition_zh: text(card.definition_zh),
    pos: text(card.pos),
    examples: list(card.examples).map(toPhrase),
    collocations: list(card.collocations).map(toPhrase),
    confusables: list(card.confusables),
  };
}

function toPhrase(value: unknown): Phrase {
  const { en, zh } = record(value);
  return { en: typeof value === 'string' ? value : text(en), zh: text(zh) };
}

function toQuestion(value: unknown): WordQuestion {
  const question = record(value);
  return {
    question_type: text(question.question_type),
    stem: text(question.stem),
    options: list(question.options).map((option) => ({
      text: typeof option === 'string' ? option : text(record(option).text),
      is_word_form: record(option).is_word_form === true,
    })),
    answer: text(question.answer),
    definition_zh: text(question.definition_zh),
    phonetic: text(question.phonetic),
    hint: text(question.hint),
    audio_word: text(question.audio_word),
  };
}

function toGrammarStats(grammar: Json): GrammarStats {
  const totals = record(grammar.totals);
  const today = record(grammar.today);
  return {
    totals: { items: number(totals.items), topics_touched: number(totals.topics_touched) },
    stages: counts(grammar.stages),
    due: { review_due: number(record(grammar.due).review_due) },
    today: {
      attempts: number(today.attempts),
      ok: number(today.ok),
      reviews: number(today.reviews),
      reviews_ok: number(today.reviews_ok),
    },
  };
}

const counts = (value: unknown) => eachOf(value, (count) => number(count));

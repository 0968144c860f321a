import { pause } from '@/lib/follow';
import { reread } from '@/lib/query';
import { createStore } from '@/lib/store';

import { exposeWord, getQuestion, getQueue, getWordCard, startQuiz, submitAnswer } from './client';
import {
  learn,
  openSession,
  questionKind,
  type LearnEvent,
  type LearnResult,
  type LearnTask,
} from './session';
import { prepareWordSound } from './wordSound';

/** For the figures of the day, which every new word and every answer changes. */
export const statsKey = ['english', 'stats'];

/** How long the colours of a check are seen before the card moves. */
const glance = 650;

/** What can be fetched before it is needed, since the server only gives it. */
type Reading = Extract<LearnTask, { do: 'load word' | 'load check' }>;
const isReading = (task: LearnTask | null): task is Reading =>
  task?.do === 'load word' || task?.do === 'load check';

/** Runs a session: does what it asks for, and tells it what came of that. */
export function createVisit(bankId: number, isQuiz: boolean) {
  const session = createStore(openSession(isQuiz));
  /** By the task that needs it. */
  const ahead = new Map<string, Promise<LearnResult>>();
  let isOpen = false;

  function tell(event: LearnEvent) {
    const before = session.get();
    const after = learn(before, event, Date.now() / 1000);
    if (after === before) return;
    session.set(after);
    if (after.task && after.task !== before.task) void run(after.task);
    else if (!after.task) readAhead();
  }

  async function run(task: LearnTask) {
    const result = await perform(task).catch((error: unknown): LearnResult => ({ type: 'failed', error }));
    if (isOpen && session.get().task === task) tell(result);
  }

  /** While someone reads a card, fetches what their next tap will ask for. */
  function readAhead() {
    const now = session.get();
    const [gate] = now.gates;
    const taps: LearnEvent[] = gate ? [{ type: 'read done', gate }] : [{ type: 'turn' }, { type: 'next' }];
    for (const tap of taps) {
      const { task } = learn(now, tap, Date.now() / 1000);
      const key = JSON.stringify(task);
      if (!isReading(task) || ahead.has(key)) continue;
      const reading = read(task);
      ahead.set(key, reading);
      // The tap itself tries again.
      reading.catch(() => ahead.delete(key));
    }
  }

  async function perform(task: LearnTask): Promise<LearnResult> {
    switch (task.do) {
      case 'start quiz':
        return { type: 'quiz planned', words: await startQuiz(bankId) };
      case 'load queue':
        return { type: 'queue loaded', words: await getQueue(bankId) };
      case 'load check':
      case 'load word': {
        const result = await (ahead.get(JSON.stringify(task))?.catch(() => null) ?? null);
        ahead.clear();
        const loaded = result ?? (await read(task));
        if (loaded.type === 'card loaded') await expose(loaded.item.word_id);
        return loaded;
      }
      case 'report check': {
        const { wordId, correct } = task;
        const check = { kind: 'instant', questionType: 'form_pick', latencyMs: 0, hinted: false } as const;
        // It is not scored, so nobody waits for it, and nothing is lost where it doesn't arrive.
        submitAnswer({ ...check, wordId, correct }).catch(() => undefined);
        await pause(glance);
        return { type: 'check reported' };
      }
      case 'submit answer': {
        const schedule = await submitAnswer(task.answer);
        void reread(statsKey);
        return { type: 'answer graded', schedule };
      }
    }
  }

  async function expose(wordId: number) {
    await exposeWord(wordId, bankId);
    void reread(statsKey);
  }

  return {
    session,
    tell,
    open() {
      isOpen = true;
      const { task } = session.get();
      if (task) void run(task);
    },
    /** What is still under way changes nothing any more. */
    close: () => void (isOpen = false),
  };
}

async function read(task: Reading): Promise<LearnResult> {
  if (task.do === 'load check') {
    const { wordId, seq } = task;
    const { stem, options, answer } = await getQuestion({ wordId, kind: 'instant_check', seq });
    return { type: 'check loaded', check: { stem, options: options.map(({ text }) => text), answer } };
  }
  const { item, seq } = task;
  const { word_id: wordId, round_no: round } = item;
  if (item.kind === 'new_word') {
    const card = await getWordCard(wordId);
    soundOf(card.word);
    return { type: 'card loaded', item, card };
  }
  const question = await getQuestion({ wordId, kind: questionKind(item), round, seq });
  soundOf(question.audio_word);
  return { type: 'question loaded', item, question };
}

/** A card that speaks does so as soon as it shows. */
function soundOf(word: string) {
  if (word) prepareWordSound(word, 'us').catch(() => undefined);
}

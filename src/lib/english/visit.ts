import { queryClient } from '@/lib/query';
import { createStore } from '@/lib/store';

import {
  exposeWord,
  getQuestion,
  getQueue,
  getWordCard,
  startQuiz,
  submitAnswer,
  type DueWord,
} from './client';
import {
  learn,
  openSession,
  questionKind,
  type LearnEvent,
  type LearnResult,
  type LearnTask,
} from './session';

/** For the figures of the day, which every new word and every answer changes. */
export const statsKey = ['english', 'stats'];

/** How long the colours of a check are seen before the card moves. */
const glance = 650;

/** Runs a session: does what it asks for, and tells it what came of that. */
export function createVisit(bankId: number, isQuiz: boolean) {
  const session = createStore(openSession(isQuiz));
  let isOpen = false;

  function tell(event: LearnEvent) {
    const before = session.get();
    const after = learn(before, event, Date.now() / 1000);
    if (after === before) return;
    session.set(after);
    if (after.task && after.task !== before.task) void run(after.task);
  }

  async function run(task: LearnTask) {
    const result = await perform(task).catch((error: unknown): LearnResult => ({ type: 'failed', error }));
    if (isOpen && session.get().task === task) tell(result);
  }

  async function perform(task: LearnTask): Promise<LearnResult> {
    switch (task.do) {
      case 'start quiz':
        return { type: 'quiz planned', words: await startQuiz(bankId) };
      case 'load queue':
        return { type: 'queue loaded', words: await getQueue(bankId) };
      case 'load word':
        return loadWord(task.item, task.seq);
      case 'load check': {
        const { wordId, seq } = task;
        const { stem, options, answer } = await getQuestion({ wordId, kind: 'instant_check', seq });
        return { type: 'check loaded', check: { stem, options: options.map(({ text }) => text), answer } };
      }
      case 'report check': {
        const { wordId, correct } = task;
        const check = { kind: 'instant', questionType: 'form_pick', latencyMs: 0, hinted: false } as const;
        // It is not scored, so nothing is lost where it doesn't arrive.
        await submitAnswer({ ...check, wordId, correct }).catch(() => undefined);
        await new Promise((resolve) => setTimeout(resolve, glance));
        return { type: 'check reported' };
      }
      case 'submit answer': {
        const schedule = await submitAnswer(task.answer);
        void queryClient.invalidateQueries({ queryKey: statsKey });
        return { type: 'answer graded', schedule };
      }
    }
  }

  async function loadWord(item: DueWord, seq: number): Promise<LearnResult> {
    const { word_id: wordId, round_no: round } = item;
    if (item.kind !== 'new_word') {
      const question = await getQuestion({ wordId, kind: questionKind(item), round, seq });
      return { type: 'question loaded', item, question };
    }
    const card = await getWordCard(wordId);
    await exposeWord(wordId, bankId);
    void queryClient.invalidateQueries({ queryKey: statsKey });
    return { type: 'card loaded', item, card };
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

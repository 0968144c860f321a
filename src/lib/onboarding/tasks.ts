import AsyncStorage from '@react-native-async-storage/async-storage';

import { listBots } from '@/lib/agents/client';
import { listSessions, type AssessmentStage } from '@/lib/assessment/client';
import { fetchMasteryTopics } from '@/lib/learning/client';
import { createStore } from '@/lib/store';

import { allDone, doneCount, mergeDone, parseObState, shouldShow, type Done, type ObState } from './progress';

export const OB_STORAGE_KEY = 'onboarding_tasks_v2';

/** From these on, a check-up has told the person something. */
const ASSESSMENT_DONE_STAGES: ReadonlySet<string> = new Set<AssessmentStage>([
  'graded',
  'reported',
  'planned',
]);

const celebrationMs = 1600;

/** What the card shows; null while there is none to show. All done is the moment to celebrate. */
export const obTasks = createStore<Done | null>(null);

/**
 * Shows what was done so far, and ticks off what else the server knows to be done. Where it can't tell, the task stays
 * open until the home screen shows again.
 */
export async function checkTasks(): Promise<void> {
  if (!obTasks.get()) {
    const state = parseObState(await AsyncStorage.getItem(OB_STORAGE_KEY).catch(() => null));
    if (shouldShow(state)) obTasks.set(state.done);
  }
  if (!isOpen(obTasks.get())) return;
  const [bots, sessions, paths] = await Promise.allSettled([
    listBots(),
    listSessions(),
    fetchMasteryTopics('all'),
  ]);
  const found = {
    t1: bots.status === 'fulfilled' && bots.value.length > 0,
    t2:
      sessions.status === 'fulfilled' &&
      sessions.value.some(({ stage }) => ASSESSMENT_DONE_STAGES.has(stage)),
    t3: paths.status === 'fulfilled' && paths.value.length > 0,
  };

  const before = obTasks.get();
  if (!isOpen(before)) return;
  const done = mergeDone(before, found);
  if (doneCount(done) === doneCount(before)) return;
  obTasks.set(done);
  keep({ done, dismissed: allDone(done) });
  if (allDone(done)) setTimeout(() => obTasks.set(null), celebrationMs);
}

export function dismissTasks(): void {
  const done = obTasks.get();
  if (!done) return;
  obTasks.set(null);
  keep({ done, dismissed: true });
}

const isOpen = (done: Done | null): done is Done => done !== null && !allDone(done);

/** Where this fails, a card that was closed is back when the home screen shows again. */
const keep = (state: ObState) =>
  void AsyncStorage.setItem(OB_STORAGE_KEY, JSON.stringify(state)).catch(() => undefined);

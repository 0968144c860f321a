import { pause } from '@/lib/follow';
import { readBehind } from '@/lib/query';
import { onUserChange } from '@/lib/session';
import { createStore } from '@/lib/store';

import { hasChanges } from './answers';
import { tasksKey } from './queries';
import { createVisit, endOf, readKept, type Visit } from './visit';

const pauseMs = 15_000;
const signOutPatience = 5_000;

/** Papers with answers that only this device has, of visits that have ended. */
const kept = createStore<readonly number[]>([]);
export const useKeptPapers = kept.useValue;

/** Papers on a screen see to their answers themselves. */
const open = new Set<Visit>();
const isOpen = (id: number) => [...open].some((visit) => visit.id === id);

let isWanted = false;
let running: Promise<void> | undefined;
let nextTry: ReturnType<typeof setTimeout> | undefined;

onUserChange(() => {
  clearTimeout(nextTry);
  kept.set([]);
});

export function holdOpen(visit: Visit) {
  open.add(visit);
  return () => void open.delete(visit);
}

/** Sends what earlier visits have left on this device, and tries again until the line is back. */
export function sendKept(): Promise<void> {
  isWanted = true;
  running ??= sendWhileWanted().finally(() => (running = undefined));
  return running;
}

async function sendWhileWanted() {
  while (isWanted) {
    isWanted = false;
    clearTimeout(nextTry);
    await sendAll();
  }
}

async function sendAll() {
  const before = (await readKept()).filter((id) => !isOpen(id));
  kept.set(before);
  if (!before.length) return;
  const isDone = await Promise.all(before.map(send));
  const left = await readKept();
  kept.set(left.filter((id) => !isOpen(id)));
  if (before.some((id) => !left.includes(id))) readBehind(tasksKey);
  if (isDone.includes(false)) nextTry = setTimeout(() => void sendKept(), pauseMs);
}

/** Whether another try would change nothing. */
async function send(id: number): Promise<boolean> {
  const visit = createVisit(id);
  try {
    await visit.read();
  } catch (error) {
    const isTakenBack = endOf(error) === 'taken back';
    if (isTakenBack) visit.forget();
    return isTakenBack;
  }
  await visit.leave();
  const { end, ...answers } = visit.state.get();
  return end !== null || !hasChanges(answers);
}

/** Before someone signs out, which leaves nothing of theirs here: whether the server has all their answers. */
export async function hasSentAll(): Promise<boolean> {
  await Promise.race([sendKept(), pause(signOutPatience)]);
  return (await readKept()).length === 0;
}

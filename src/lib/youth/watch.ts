import { AppState } from 'react-native';

import { createStore } from '@/lib/store';

import {
  getYouthSettings,
  postYouthAction,
  postYouthExemption,
  resetYouthPinBySms,
  youthHeartbeat,
  type YouthAction,
  type YouthSettings,
} from './client';
import { asking, changed, countsMinutes, unknownLock, withSettings, withUsage, type YouthLock } from './lock';

export const youthLock = createStore(unknownLock);

const secondsReported = 60;
const listeners = new Set<() => void>();

let watching = false;
/** The minute that is being told to the server. */
let ticking: object | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
let lastQuestion = 0;
let lastAnswered = 0;

/** Whoever speaks, records or calls registers here how to stop: called when the limits close the app. */
export function onYouthLock(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Keeps to the limits of the person who is signed in, until it is stopped. */
export function watchYouth(): () => void {
  watching = true;
  void tick();
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active') void tick();
  });
  return () => {
    subscription.remove();
    watching = false;
    dropLateAnswers();
    ticking = null;
    change(unknownLock);
  };
}

/** A minute is over, or the person is back. */
async function tick() {
  if (ticking || AppState.currentState !== 'active') return;
  const own = (ticking = {});
  const isCounted = countsMinutes(youthLock.get());
  change(asking(youthLock.get(), performance.now()));
  // What fails leaves the limits as they are, and the next minute asks again.
  if (isCounted) await ask(() => youthHeartbeat(secondsReported), withUsage).catch(() => undefined);
  const { reason, outdated } = youthLock.get();
  // They tell the limits by which a lock begins, and when it ends.
  const needsSettings = !isCounted || reason || outdated;
  if (ticking === own && needsSettings) await readYouthSettings().catch(() => undefined);
  if (ticking !== own) return;
  ticking = null;
  schedule();
}

/** What it gives holds for the whole app at once. */
export const readYouthSettings = (): Promise<YouthSettings> => ask(getYouthSettings, withSettings);

/** Call it when something has changed the limits on the server. They hold here at once, or as soon as they can be read. */
export async function refreshYouth(): Promise<void> {
  if (!watching) return;
  dropLateAnswers();
  change(changed(youthLock.get(), performance.now()));
  await readYouthSettings().catch(() => undefined);
}

/** Done when the change holds in the whole app. */
export async function changeYouthMode(action: YouthAction): Promise<void> {
  await postYouthAction(action);
  await refreshYouth();
}

/** Clears a forgotten PIN by a code that was sent to the bound phone. Youth mode stays on. */
export async function clearYouthPin(code: string): Promise<void> {
  await resetYouthPinBySms(code);
  await refreshYouth();
}

/** The guardian's PIN allows some study during the curfew. */
export async function exemptFromCurfew(pin: string): Promise<void> {
  await postYouthExemption(pin);
  change({ ...youthLock.get(), exempted: true });
  await refreshYouth();
}

export const endBreakReminder = () => change({ ...youthLock.get(), breakMinutes: null });

/** What is still on its way tells how things were, perhaps for another person. */
function dropLateAnswers() {
  lastAnswered = ++lastQuestion;
}

/** Asks, and takes the answer over unless a later question was answered before it. */
async function ask<Answer>(
  request: () => Promise<Answer>,
  withAnswer: (lock: YouthLock, answer: Answer, now: number) => YouthLock,
): Promise<Answer> {
  const question = ++lastQuestion;
  const answer = await request();
  if (question > lastAnswered) {
    lastAnswered = question;
    change(withAnswer(youthLock.get(), answer, performance.now()));
  }
  return answer;
}

function change(next: YouthLock) {
  const before = youthLock.get();
  youthLock.set(next);
  if (next.reason && !before.reason) listeners.forEach((stop) => stop());
  schedule();
}

function schedule() {
  clearTimeout(timer);
  const { nextAt } = youthLock.get();
  if (nextAt !== null) timer = setTimeout(() => void tick(), nextAt - performance.now());
}

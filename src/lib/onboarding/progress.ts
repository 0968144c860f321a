import { record } from '@/lib/http';

/** The first things to do with the app. A task once done stays done. */
export interface Done {
  t1: boolean;
  t2: boolean;
  t3: boolean;
}

export interface ObState {
  done: Done;
  /** The card was closed, or all was done: it never comes back on this device. */
  dismissed: boolean;
}

export function parseObState(stored: string | null): ObState {
  const { done, dismissed } = record(parse(stored));
  const { t1, t2, t3 } = record(done);
  return { done: { t1: Boolean(t1), t2: Boolean(t2), t3: Boolean(t3) }, dismissed: Boolean(dismissed) };
}

function parse(stored: string | null): unknown {
  try {
    return stored ? JSON.parse(stored) : null;
  } catch {
    return null;
  }
}

export const doneCount = ({ t1, t2, t3 }: Done): number => [t1, t2, t3].filter(Boolean).length;
export const allDone = (done: Done): boolean => doneCount(done) === 3;
export const shouldShow = ({ done, dismissed }: ObState): boolean => !dismissed && !allDone(done);

export const mergeDone = (done: Done, found: Done): Done => ({
  t1: done.t1 || found.t1,
  t2: done.t2 || found.t2,
  t3: done.t3 || found.t3,
});

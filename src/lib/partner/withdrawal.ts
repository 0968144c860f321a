import { RequestError } from '@/lib/http';
import { onUserChange } from '@/lib/session';
import { createStore } from '@/lib/store';

import { applyWithdraw, type Programme } from './client';

/** "unclear" where nobody knows whether the request was accepted. */
type Sending = 'none' | 'underway' | 'unclear';

/** So long an answer may take. */
const patienceMs = 30_000;

/** Outlives the screens, so that no second request goes out while one is under way. */
export const withdrawalOf = {
  agent: createStore<Sending>('none'),
  dist: createStore<Sending>('none'),
} satisfies Record<Programme, unknown>;

onUserChange(() => {
  for (const sending of Object.values(withdrawalOf)) sending.set('none');
});

/** Sends it once. Fails where the server has refused it; without a clear answer it only becomes "unclear". */
export async function requestWithdrawal(
  programme: Programme,
  cents: number,
): Promise<'accepted' | 'unclear'> {
  const sending = withdrawalOf[programme];
  sending.set('underway');
  let patience: ReturnType<typeof setTimeout> | undefined;
  const silence = new Promise<never>((_, reject) => {
    patience = setTimeout(() => reject(new Error('No answer')), patienceMs);
  });
  try {
    await Promise.race([applyWithdraw(programme, cents), silence]);
    sending.set('none');
    return 'accepted';
  } catch (error) {
    const isRefused = error instanceof RequestError && ![0, 502, 504].includes(error.status);
    sending.set(isRefused ? 'none' : 'unclear');
    if (isRefused) throw error;
    return 'unclear';
  } finally {
    clearTimeout(patience);
  }
}

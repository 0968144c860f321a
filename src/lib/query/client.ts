import { focusManager, notifyManager, QueryClient, type QueryKey } from '@tanstack/react-query';
import { AppState, Platform } from 'react-native';

import { pause } from '@/lib/follow';
import { onUserChange } from '@/lib/session';

// A button must show that its action runs before a second quick tap can reach it.
notifyManager.setScheduler(queueMicrotask);

/** Nothing is kept after a screen closes, unless its query says how long. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: { retry: false, networkMode: 'always', refetchOnReconnect: true, gcTime: 0 },
    // So often it is looked whether a request that has outlived its screen is over.
    mutations: { retry: false, networkMode: 'always', gcTime: 300 },
  },
});

/**
 * Asks anew for all that begins with these keys and shows. Done when it is there, or after ten seconds: what waits for
 * it has been accepted already.
 */
export async function reread(...queryKeys: QueryKey[]): Promise<void> {
  const answers = queryKeys.map((queryKey) => {
    // A first answer that is still on its way would count as new.
    void queryClient.cancelQueries({ queryKey });
    return queryClient.invalidateQueries({ queryKey });
  });
  const patience = new AbortController();
  await Promise.race([Promise.all(answers), pause(10_000, patience.signal)]);
  patience.abort();
}

/**
 * Shows at once what the server has accepted, in all that begins with this key, and reads it anew. No answer to an earlier
 * question can undo it.
 */
export function showChange<Data>(queryKey: QueryKey, change: (data: Data) => Data): void {
  void reread(queryKey);
  queryClient.setQueriesData<Data>({ queryKey }, (data) => data && change(data));
}

/** The same as `reread`, also for what a screen below this one shows, so that a change is there before the way back. */
export function readBehind(queryKey: QueryKey): void {
  void reread(queryKey);
  for (const query of queryClient.getQueryCache().findAll({ queryKey })) {
    void query.fetch().catch(() => undefined);
  }
}

onUserChange(() => {
  // What the server accepts only now from the one who left must not show to the next.
  for (const sent of queryClient.getMutationCache().findAll({ status: 'pending' })) {
    sent.setOptions({ ...sent.options, onSuccess: undefined });
  }
  queryClient.removeQueries({ type: 'inactive' });
  for (const query of queryClient.getQueryCache().getAll()) query.reset();
  // By then the screens of the one who left are closed; only those that stay load anew.
  setTimeout(() => void queryClient.refetchQueries({ type: 'active' }));
});

// Browsers tell by themselves whether the app is in front.
if (Platform.OS !== 'web') {
  AppState.addEventListener('change', (state) => focusManager.setFocused(state === 'active'));
}

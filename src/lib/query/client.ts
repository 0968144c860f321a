import { focusManager, QueryClient } from '@tanstack/react-query';
import { AppState, Platform } from 'react-native';

import { onUserChange } from '@/lib/session';

/** Nothing is kept after a screen closes, unless its query says how long. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: { retry: false, networkMode: 'always', gcTime: 0 },
    mutations: { retry: false, networkMode: 'always' },
  },
});

onUserChange(() => {
  void queryClient.cancelQueries();
  queryClient.removeQueries({ type: 'inactive' });
  void queryClient.resetQueries();
});

// Browsers tell by themselves whether the app is in front.
if (Platform.OS !== 'web') {
  AppState.addEventListener('change', (state) => focusManager.setFocused(state === 'active'));
}

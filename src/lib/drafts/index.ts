import { useEffect, useState } from 'react';
import { AppState } from 'react-native';

import { createDraftAutosave, type DraftAutosave, type DraftOptions } from './autosave';

export { readDraft } from './autosave';

/**
 * Keeps what someone works on in a screen, also when they leave it or the app. It stays with the draft that it
 * began with: a component that shows another one needs a `key`.
 */
export function useDraftAutosave<Value>(options: DraftOptions<Value>): DraftAutosave<Value> {
  const [draft] = useState(() => createDraftAutosave(options));

  useEffect(() => {
    const listener = AppState.addEventListener('change', (state) => {
      if (state !== 'active') void draft.flush();
    });
    return () => {
      listener.remove();
      draft.leave();
    };
  }, [draft]);
  return draft;
}

import { useEffect, useState } from 'react';
import { AppState } from 'react-native';

import { createDraftAutosave, readDraft, type DraftAutosave, type DraftOptions } from './autosave';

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

/**
 * What is being written in a form, with the way to change it. It outlives a closed app, and goes with its screen,
 * which asks before it is left (`leaveQuestion`). Forms that begin with other words need another `name`.
 */
export function useKeptText(name: string, given = ''): [string, (text: string) => void] {
  const key = `lumitrove.text.${name}`;
  const draft = useDraftAutosave<string>({ key });
  const [first] = useState(given);
  const [text, setText] = useState(first);

  useEffect(() => {
    let isOpen = true;
    void readDraft(key).then((kept) => {
      // What was written meanwhile is newer.
      if (isOpen && typeof kept === 'string') setText((now) => (now === first ? kept : now));
    });
    return () => {
      isOpen = false;
      draft.discard();
    };
  }, [draft, key, first]);

  function write(next: string) {
    setText(next);
    draft.mark(next);
  }
  return [text, write];
}

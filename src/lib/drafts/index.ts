import { useEffect, useState } from 'react';
import { AppState } from 'react-native';

import { signedInPerson } from '@/lib/session';

import { createDraftAutosave, readDraft, type DraftAutosave, type DraftOptions } from './autosave';

export { createDraftAutosave, readDraft } from './autosave';

/**
 * Keeps what someone works on in a screen, also when they leave it or the app. It stays with the draft that it
 * began with: a component that shows another one needs a `key`.
 */
export function useDraftAutosave<Value>(options: DraftOptions<Value>): DraftAutosave<Value> {
  const [draft] = useState(() => createDraftAutosave(options));
  useLastSaves(draft);
  return draft;
}

/** Saves when the person leaves the app, and for the last time when they leave the screen. */
export function useLastSaves({ flush, leave }: Pick<DraftAutosave<never>, 'flush' | 'leave'>): void {
  useEffect(() => {
    const listener = AppState.addEventListener('change', (state) => {
      if (state !== 'active') void flush();
    });
    return () => {
      listener.remove();
      void leave();
    };
  }, [flush, leave]);
}

/**
 * What is being written in a form, with the way to change it. It outlives a closed app and a session that ends by
 * itself, and else goes with its screen, which asks before it is left (`leaveQuestion`). Forms that begin with other
 * words need another `name`. Whatever sends it belongs in `untilSent`: a copy stays until that has succeeded, also
 * when the screen closes before.
 */
export function useKeptText(name: string, given = '') {
  const key = `lumitrove.text.${name}`;
  const draft = useDraftAutosave<string>({ key });
  const [copy] = useState(() => createFormCopy(draft));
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
      copy.leave();
    };
  }, [copy, key, first]);

  function write(next: string) {
    setText(next);
    draft.mark(next);
  }
  return [text, write, copy.untilSent] as const;
}

function createFormCopy({ discard }: DraftAutosave<string>) {
  const writer = signedInPerson();
  let isSending = false;

  return {
    leave() {
      const hasExpired = writer !== '' && signedInPerson() === '';
      if (!isSending && !hasExpired) discard();
    },
    untilSent:
      <Given extends unknown[], Answer>(send: (...given: Given) => Promise<Answer>) =>
      async (...given: Given) => {
        isSending = true;
        try {
          const answer = await send(...given);
          discard();
          return answer;
        } finally {
          isSending = false;
        }
      },
  };
}

import { useMutation } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { readDraft, useDraftAutosave } from '@/lib/drafts';
import { record, text } from '@/lib/http';
import { useFocusQuery } from '@/lib/query';

import { getDocument, updateDocument, type Writing } from './client';
import { documentsChanged } from './queries';

/** What someone has written, and what of it the server has. */
export interface OpenedDocument {
  saved: Writing;
  latest: Writing;
}

const draftKey = (id: string) => `writing-${id}`;

/** Read once: what someone writes from then on is newer. */
export const useOpenedDocument = (id: string) =>
  useFocusQuery({ queryKey: ['document', id], queryFn: () => openDocument(id), staleTime: Infinity });

/** With what was not saved when the app ended, unless the document has changed since then. */
async function openDocument(id: string): Promise<OpenedDocument> {
  const saved = toWriting(await getDocument(id));
  const kept = record(await readDraft(draftKey(id)));
  return { saved, latest: isSame(toWriting(kept.saved), saved) ? toWriting(kept.latest) : saved };
}

function toWriting(value: unknown): Writing {
  const { title, content } = record(value);
  return { title: text(title), content: text(content) };
}

const isSame = (one: Writing, other: Writing) => one.title === other.title && one.content === other.content;

/** A document while someone works on it. What is not saved yet is kept on this device. */
export function useWriting(id: string, opened: OpenedDocument) {
  const draft = useDraftAutosave<OpenedDocument>({ key: draftKey(id) });
  const [saved, setSaved] = useState(opened.saved);
  const [latest, setLatest] = useState(opened.latest);
  const isChanged = !isSame(latest, saved);

  useEffect(() => {
    if (isChanged) draft.mark({ saved, latest });
    else draft.discard();
  }, [draft, saved, latest, isChanged]);

  const { mutateAsync: save, isPending: isSaving } = useMutation({
    // One after the other, so that the newest text is the last to arrive.
    scope: { id: draftKey(id) },
    mutationFn: (writing: Writing) => updateDocument(id, writing),
    onSuccess: (_, writing) => {
      setSaved(writing);
      documentsChanged();
    },
  });

  return {
    ...latest,
    change: (changes: Partial<Writing>) => setLatest((before) => ({ ...before, ...changes })),
    isChanged,
    save,
    isSaving,
    forget: draft.discard,
  };
}

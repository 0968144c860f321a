/*
 * Connects the notebook client to React Query for the screens. Creating a notebook and saving a
 * chat go through makeOnce, each with a lookup that searches the server for a result already
 * there. Creating and deleting name the key of the list, so that it is read again.
 */
import { useMutation } from '@tanstack/react-query';

import { makeOnce } from '@/lib/makeOnce';
import { reread, useDeletion, useFocusQuery } from '@/lib/query';

import {
  createNotebook,
  deleteNotebook,
  getNotebook,
  listNotebooks,
  saveChatToNotebook,
  type Notebook,
} from './client';

const notebooksKey = ['notebooks'];

export const useNotebooks = () => useFocusQuery({ queryKey: notebooksKey, queryFn: listNotebooks });

/**
 * Kept under a key of its own for each id, apart from the list.
 */
export const useNotebook = (id: string) =>
  useFocusQuery({ queryKey: ['notebook', id], queryFn: () => getNotebook(id) });

/** One that holds something is an older one of the same name. */
export const createNotebookOnce = makeOnce(createNotebook, async (wish) => {
  const notebooks = await listNotebooks();
  return notebooks.find(({ name, record_count }) => name === wish.name && record_count === 0);
});

/**
 * A match needs the same title and output and must not be older than since, which counts in Unix
 * seconds like created_at. A record without a time takes since itself and so passes the check of
 * age.
 */
export const saveChatOnce = makeOnce(saveChatToNotebook, async ({ notebook_ids, title, output }, since) => {
  // One request saves to all chosen notebooks, so looking into the first is enough to find it.
  const { records } = await getNotebook(notebook_ids[0] ?? '');
  return records.find(
    ({ created_at = since, ...saved }) =>
      created_at >= since && saved.title === title && saved.output === output,
  );
});

export const useCreateNotebook = () =>
  useMutation({ mutationFn: createNotebookOnce, onSuccess: () => reread(notebooksKey) });
export const useDeleteNotebook = () => useDeletion(notebooksKey, deleteNotebook, ({ id }: Notebook) => id);
/** Whoever shows notebooks afterwards reads them anew. */
export const useSaveChatToNotebook = () => useMutation({ mutationFn: saveChatOnce });

import { useMutation, useQueryClient } from '@tanstack/react-query';

import { useFocusQuery } from '@/lib/query';

import { createNotebook, deleteNotebook, getNotebook, listNotebooks, saveChatToNotebook } from './client';

const notebooksKey = ['notebooks'];

export const useNotebooks = () => useFocusQuery({ queryKey: notebooksKey, queryFn: listNotebooks });

export const useNotebook = (id: string) =>
  useFocusQuery({ queryKey: [...notebooksKey, id], queryFn: () => getNotebook(id) });

export const useCreateNotebook = () => useNotebookChange(createNotebook);
export const useDeleteNotebook = () => useNotebookChange(deleteNotebook);
/** Whoever shows notebooks afterwards reads them anew. */
export const useSaveChatToNotebook = () => useMutation({ mutationFn: saveChatToNotebook });

function useNotebookChange<Change>(mutationFn: (change: Change) => Promise<void>) {
  const queries = useQueryClient();
  return useMutation({
    mutationFn,
    // Only the list: an open notebook may be the one that was just deleted.
    onSuccess: () => queries.invalidateQueries({ queryKey: notebooksKey, exact: true }),
  });
}

import { useMutation } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';

import { queryClient, readBehind, useFocusQuery } from '@/lib/query';

import { createDocument, deleteDocument, editText, listDocuments, type EditWish } from './client';

const documentsKey = ['documents'];
export const documentsChanged = () => readBehind(documentsKey);

export const useDocuments = () => useFocusQuery({ queryKey: documentsKey, queryFn: listDocuments });

export const useCreateDocument = () =>
  useMutation({ mutationFn: createDocument, onSuccess: documentsChanged });

/** The list tells what is left, also where the server didn't delete it. */
export const useDeleteDocument = () =>
  useMutation({
    mutationFn: async (id: string) => {
      if (!(await deleteDocument(id))) throw new Error('The document was not deleted');
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: documentsKey }),
  });

/** Ends with what shows its answer. */
export function useEditText() {
  const visit = useRef<AbortController>(null);
  useEffect(() => {
    const current = new AbortController();
    visit.current = current;
    return () => current.abort();
  }, []);
  return useMutation({ mutationFn: (wish: EditWish) => editText(wish, visit.current?.signal) });
}

import { useMutation } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';

import { makeOnce } from '@/lib/makeOnce';
import { readBehind, useDeletion, useFocusQuery } from '@/lib/query';

import {
  createDocument,
  deleteDocument,
  editText,
  listDocuments,
  type CoWriterDocument,
  type EditWish,
  type Writing,
} from './client';

const documentsKey = ['documents'];
export const documentsChanged = () => readBehind(documentsKey);

export const useDocuments = () => useFocusQuery({ queryKey: documentsKey, queryFn: listDocuments });

export const createDocumentOnce = makeOnce(createDocument, async (wish: Writing, since) =>
  (await listDocuments()).find(
    ({ title, content, updated_at }) =>
      title === wish.title && content === wish.content && updated_at >= since,
  ),
);

export const useCreateDocument = () =>
  useMutation({
    mutationFn: (title: string) => createDocumentOnce({ title, content: '' }),
    onSuccess: documentsChanged,
  });

export const useDeleteDocument = () =>
  useDeletion(
    documentsKey,
    async (id: string) => {
      if (!(await deleteDocument(id))) throw new Error('The document was not deleted');
    },
    ({ id }: CoWriterDocument) => id,
  );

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

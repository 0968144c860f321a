import { useMutation } from '@tanstack/react-query';

import { useFocusQuery } from '@/lib/query';

import { getDocument, updateDocument, type CoWriterDocument } from './client';

/** Read once: what someone writes from then on is newer. */
export const useDocument = (id: string) =>
  useFocusQuery({ queryKey: ['document', id], queryFn: () => getDocument(id), staleTime: Infinity });

export const useSaveDocument = (id: string) =>
  useMutation({ mutationFn: (document: CoWriterDocument) => updateDocument(id, document) });

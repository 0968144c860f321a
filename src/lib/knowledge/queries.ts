import { keepPreviousData, useMutation } from '@tanstack/react-query';

import { queryClient, reread, useFocusQuery, useSettled } from '@/lib/query';

import {
  deleteKnowledgeBase,
  deleteKnowledgeFile,
  getKnowledgeBase,
  getReindexProgress,
  getSupportedFileTypes,
  listKnowledgeBaseFiles,
  listKnowledgeBases,
  listMarket,
  quoteMarketKb,
  reindexKnowledgeBase,
  searchKnowledgeBases,
  setKbPublic,
  type KnowledgeBase,
  type KnowledgeFile,
} from './client';
import { baseState } from './status';
import { fetchKnowledgeFile } from './viewer';

const basesKey = ['knowledge'];
const baseKey = (name: string) => [...basesKey, 'own', name];
const filesKey = (base: string) => [...baseKey(base), 'files'];
const pollMs = 3000;

/** Read again and again while the server indexes one of them. */
export const useKnowledgeBases = () =>
  useFocusQuery({
    queryKey: basesKey,
    queryFn: listKnowledgeBases,
    refetchInterval: ({ state }) =>
      state.data?.some(({ status }) => baseState(status)?.tone === 'busy') ? pollMs : false,
  });

/** Passages in the person's bases, once they stop typing. A search that fails finds nothing. */
export function usePassages(query: string) {
  const words = query.trim();
  const settled = useSettled(words, 400);
  const { data, isFetching } = useFocusQuery({
    queryKey: [...basesKey, 'search', settled],
    queryFn: () => searchKnowledgeBases(settled),
    enabled: settled !== '',
  });
  const isCurrent = settled === words;
  return { hits: (isCurrent && data) || [], isSearching: !isCurrent || isFetching };
}

/** Known at once where the list of bases was open. */
export function useKnowledgeBase(name: string) {
  return useFocusQuery({
    queryKey: baseKey(name),
    queryFn: () => getKnowledgeBase(name),
    placeholderData: () =>
      queryClient
        .getQueryData<KnowledgeBase[]>(basesKey)
        ?.find((base) => base.name === name && base.source !== 'public'),
  });
}

export const useKnowledgeFiles = (name: string) =>
  useFocusQuery({ queryKey: filesKey(name), queryFn: () => listKnowledgeBaseFiles(name) });

/** Goes on while the screen is open: files may also come from elsewhere. */
export const useIndexing = (name: string) =>
  useFocusQuery({
    queryKey: [...baseKey(name), 'indexing'],
    queryFn: () => getReindexProgress(name),
    refetchInterval: pollMs,
  });

export const useFileView = (base: string, file: KnowledgeFile) =>
  useFocusQuery({
    queryKey: [...filesKey(base), file.name, file.url],
    queryFn: () => fetchKnowledgeFile(base, file),
    staleTime: Infinity,
  });

/** Asked for once, unless the server could not tell. */
export const useSupportedTypes = () =>
  useFocusQuery({
    queryKey: [...basesKey, 'types'],
    queryFn: getSupportedFileTypes,
    staleTime: ({ state }) => (state.data?.length ? Infinity : 0),
    gcTime: Infinity,
  });

export function useMarket(query: string) {
  const settled = useSettled(query.trim(), 300);
  return useFocusQuery({
    queryKey: [...basesKey, 'market', settled],
    queryFn: () => listMarket(settled),
    placeholderData: keepPreviousData,
  });
}

export const useMarketKb = (id: string) =>
  useFocusQuery({ queryKey: [...basesKey, 'public', id], queryFn: () => quoteMarketKb(id) });

/** After a change all that shows bases is read anew. Where it failed, too: some of it may have been done. */
export function useKnowledgeChange<Change = void, Result = unknown>(
  mutationFn: (change: Change) => Promise<Result>,
) {
  return useMutation({
    mutationFn,
    onSettled: () => reread(basesKey),
  });
}

export const useReindexBase = () => useKnowledgeChange(reindexKnowledgeBase);

export const usePublishBase = (name: string) =>
  useKnowledgeChange((isPublic: boolean) => setKbPublic(name, isPublic));

export const useDeleteBase = () =>
  useKnowledgeDeletion(deleteKnowledgeBase, (gone) =>
    queryClient.setQueryData<KnowledgeBase[]>(basesKey, (bases) =>
      bases?.filter(({ name, source }) => name !== gone || source === 'public'),
    ),
  );

export const useDeleteFile = (base: string) =>
  useKnowledgeDeletion(
    (file: string) => deleteKnowledgeFile(base, file),
    (gone) =>
      queryClient.setQueryData<KnowledgeFile[]>(filesKey(base), (files) =>
        files?.filter(({ name }) => name !== gone),
      ),
  );

/** Shows at once what the server has deleted. */
const useKnowledgeDeletion = (mutationFn: (name: string) => Promise<void>, show: (gone: string) => void) =>
  useMutation({
    mutationFn,
    onSuccess: (_, gone) => show(gone),
    onSettled: () => void reread(basesKey),
  });

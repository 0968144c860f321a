/*
 * Gives screens the memory as React Query hooks: reads go through `useFocusQuery`, and mutations
 * then change, reread or reset what they touched. A part or document borrows from the cached
 * overview until its own read answers. A run keeps its state in a store of its own and reaches the
 * cache through a callback that rereads the document.
 */
import { useMutation } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';

import { useTranslation } from '@/i18n';
import { listBots } from '@/lib/agents/client';
import { errorText } from '@/lib/http';
import { queryClient, reread, showChange, useFocusQuery } from '@/lib/query';

import * as client from './client';
import type { DocumentLayer, MemoryLayer, MemorySnapshot } from './client';
import type { MemoryDoc } from './document';
import { createDocumentRun } from './run';
import { undoDepthOf } from './trace';

/**
 * Every key here begins with this one, and React Query matches by the start of a key, so a reset
 * of `memoryKey` reaches the overview, parts, changes and mentors alike.
 */
const memoryKey = ['memory'];
const overviewKey = [...memoryKey, 'overview'];
const partKey = (layer: MemoryLayer, key: string) => [...memoryKey, layer, key];
const changesKey = (surface: string) => [...memoryKey, 'changes', surface];

/** Who goes back and forth between documents sees each at once. */
const gcTime = 5 * 60_000;

export const useMemoryOverview = () =>
  useFocusQuery({ queryKey: overviewKey, queryFn: client.fetchMemorySnapshot });

export function useSurfaceSnapshot(surface: string) {
  return useFocusQuery({
    queryKey: partKey('L1', surface),
    queryFn: () => client.fetchSurfaceSnapshot(surface),
    // A placeholder isn't stored under this key, so the real read still runs. A surface that the
    // overview could not read gives undefined, and nothing shows in advance.
    placeholderData: () => lastOverview()?.l1.get(surface),
    gcTime,
  });
}

export function useMemoryDoc(layer: DocumentLayer, key: string) {
  return useFocusQuery({
    queryKey: partKey(layer, key),
    queryFn: () => client.fetchMemoryDoc(layer, key),
    placeholderData: () => lastOverview()?.[layer === 'L2' ? 'l2' : 'l3'].get(key),
    gcTime,
  });
}

/** Whoever comes from the overview has read it all a moment ago: it shows until it is read anew. */
const lastOverview = () => queryClient.getQueryData<MemorySnapshot>(overviewKey);

export const useSnapshotChanges = (surface: string) =>
  useFocusQuery({ queryKey: changesKey(surface), queryFn: () => client.fetchSnapshotChanges(surface) });

export const useMentors = () => useFocusQuery({ queryKey: [...memoryKey, 'mentors'], queryFn: listBots });

export function useSubmitChanges(surface: string) {
  return useMutation({
    mutationFn: () => client.refreshSnapshot(surface),
    // Also after a failure: without an answer, the server may have taken them.
    onSettled: () => reread(memoryKey),
  });
}

export function useDeleteEntry(layer: DocumentLayer, key: string) {
  return useMutation({
    mutationFn: (entryId: string) => client.deleteMemoryEntry(layer, key, entryId),
    onSuccess: (_, gone) =>
      showChange<MemoryDoc>(partKey(layer, key), (doc) => ({
        ...doc,
        entries: doc.entries.filter(({ id }) => id !== gone),
      })),
    // A failure doesn't prove that the entry is still there.
    onError: () => void reread(partKey(layer, key)),
  });
}

export function useWipeMemory() {
  return useMutation({
    mutationFn: client.wipeMemoryAll,
    // A reset drops the old data at once, where invalidating would show erased memories until the
    // new read. The overview goes too, so it can't lend them as placeholders.
    onSuccess: () => queryClient.resetQueries({ queryKey: memoryKey }),
  });
}

/** Follows, starts, cancels and undoes the run that rewrites one document. */
export function useMemoryRun(layer: DocumentLayer, key: string) {
  const { t } = useTranslation();
  // Another layer or key makes another run object; the effect below then leaves the old one.
  const run = useMemo(
    () => createDocumentRun(layer, key, () => void reread(partKey(layer, key))),
    [layer, key],
  );
  useEffect(() => {
    void run.open();
    return run.leave;
  }, [run]);

  const state = run.state.useValue();
  const { start, cancel, undo, clear } = run;
  // `??` lets a server count of 0 stand; only without a count does the depth come from the events.
  return {
    ...state,
    isRunning: state.status === 'running',
    error: state.error ? errorText(t, state.error) : null,
    undoDepth: state.run?.undo_count ?? undoDepthOf(state.events),
    start,
    cancel,
    undo,
    clear,
  };
}

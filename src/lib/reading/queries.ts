import { useMutation, useQueries, useQuery } from '@tanstack/react-query';
import { useId } from 'react';

import { t } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { makeOnce } from '@/lib/makeOnce';
import { queryClient, reread, showChange, useFocusQuery } from '@/lib/query';

import {
  activateMaterial,
  addBookmark,
  deleteAnnotation,
  deleteBookmark,
  fetchOpeners,
  getMaterial,
  getSupportedFormats,
  getUnitText,
  getWorkspace,
  listAnnotations,
  listBookmarks,
  listWorkspaces,
  saveAnnotation,
  type NewAnnotation,
  type ReadingAnnotation,
  type ReadingBookmark,
  type ReadingMaterial,
  type ReadingWorkspace,
} from './client';
import { findPlace, type Place } from './place';

const key = (...parts: (string | number)[]) => ['reading', ...parts];

export const useWorkspaces = () => useFocusQuery({ queryKey: key('list'), queryFn: () => listWorkspaces() });

/** The collections that the list had when it was last open. */
export const knownWorkspaces = () =>
  queryClient.getQueryData<ReadingWorkspace[]>(key('list'))?.map(({ workspace_id }) => workspace_id);

/** Known at once where the list of collections was open. */
export function useWorkspace(id: string) {
  return useFocusQuery({
    queryKey: key('workspace', id),
    queryFn: () => getWorkspace(id),
    placeholderData: () =>
      queryClient
        .getQueryData<ReadingWorkspace[]>(key('list'))
        ?.find(({ workspace_id }) => workspace_id === id),
  });
}

export const useFormats = () => useQuery({ queryKey: key('formats'), queryFn: getSupportedFormats });

/** Turns to another material of a collection. Quick taps are done in their order. */
export function useActivateMaterial(workspaceId: string) {
  return useMutation({
    scope: { id: `reading ${workspaceId}` },
    mutationFn: (materialId: string) => activateMaterial(workspaceId, materialId),
    onSuccess: (workspace) => queryClient.setQueryData(key('workspace', workspaceId), workspace),
    onError: (error) => dialog.alert(errorText(t, error), { title: t('reading.load_failed') }),
  });
}

export const isBeingRead = ({ status }: ReadingMaterial) => status !== 'ready' && status !== 'failed';

/** A material, asked for again and again while the server works on it. `known` is what its collection tells of it. */
export const useMaterial = (id: string, known?: ReadingMaterial) =>
  useFocusQuery({
    queryKey: key('material', id),
    queryFn: async () => {
      const material = await getMaterial(id);
      if (known && isBeingRead(known) && !isBeingRead(material)) void reread(key('workspace'));
      return material;
    },
    placeholderData: known?.status === 'ready' && known.unit_count > 0 ? known : undefined,
    refetchInterval: ({ state }) => (state.data && isBeingRead(state.data) ? 3000 : false),
  });

const nowhere = { locator: 0, percentage: 0 };

/**
 * Where someone stopped; undefined until that is known. It is asked for once for each visit, since what is read
 * meanwhile is newer, and twice where it fails, since reading on from the beginning would overwrite it.
 */
export function usePlace(materialId: string): Place | undefined {
  const visit = useId();
  const { data, isError } = useQuery({
    queryKey: key('place', materialId, visit),
    queryFn: () => findPlace(materialId),
    staleTime: Infinity,
    retry: 1,
  });
  return isError ? nowhere : data;
}

/** The texts of some units, the `current` one first. Each is asked for once, and stays at hand for a while. */
export function useUnits(materialId: string, locators: number[], current: number) {
  const unit = (locator: number) => key('unit', materialId, locator);
  const { status } = queryClient.getQueryState(unit(current)) ?? {};
  return useQueries({
    queries: locators.map((locator) => ({
      enabled: locator === current || (status && status !== 'pending'),
      queryKey: unit(locator),
      queryFn: () => getUnitText(materialId, locator),
      staleTime: Infinity,
      gcTime: 600_000,
    })),
  });
}

const annotationsKey = (materialId: string) => key('annotations', materialId);
const bookmarksKey = (materialId: string) => key('bookmarks', materialId);

export const useAnnotations = (materialId: string) =>
  useFocusQuery({
    queryKey: annotationsKey(materialId),
    queryFn: () => listAnnotations(materialId),
    enabled: materialId !== '',
  });

export const useBookmarks = (materialId: string) =>
  useFocusQuery({
    queryKey: bookmarksKey(materialId),
    queryFn: () => listBookmarks(materialId),
    enabled: materialId !== '',
  });

export const saveAnnotationOnce = makeOnce(
  ({ materialId, ...annotation }: NewAnnotation & { materialId: string }) =>
    saveAnnotation(materialId, annotation),
  async ({ materialId, locator, quote, selectors: [place] }) =>
    (await listAnnotations(materialId)).find(
      ({ selectors: [other = place], ...one }) =>
        one.locator === locator &&
        one.quote === quote &&
        other?.prefix === place?.prefix &&
        other?.suffix === place?.suffix,
    ),
);

/** Done once the new list is there, so that the passage is marked by then. */
export function useSaveAnnotation(materialId: string) {
  return useMutation({
    mutationFn: (annotation: NewAnnotation) => saveAnnotationOnce({ materialId, ...annotation }),
    onSuccess: () => reread(annotationsKey(materialId)),
    onError: (error) => dialog.alert(errorText(t, error), { title: t('reading.annotate_failed') }),
  });
}

type NewBookmark = Pick<ReadingBookmark, 'locator' | 'label'>;

export const addBookmarkOnce = makeOnce(
  ({ materialId, locator, label }: NewBookmark & { materialId: string }) =>
    addBookmark(materialId, locator, label),
  async ({ materialId, locator, label }) =>
    (await listBookmarks(materialId)).find((one) => one.locator === locator && one.label === label),
);

export const useAddBookmark = (materialId: string) =>
  useMutation({
    mutationFn: (bookmark: NewBookmark) => addBookmarkOnce({ materialId, ...bookmark }),
    onError: (error) => dialog.alert(errorText(t, error)),
  });

/** What was deleted is gone from every screen at once. */
export const deleteNote = {
  async annotation(materialId: string, id: string) {
    await deleteAnnotation(materialId, id);
    showChange<ReadingAnnotation[]>(annotationsKey(materialId), (all) =>
      all.filter(({ annotation_id }) => annotation_id !== id),
    );
  },
  async bookmark(materialId: string, id: string) {
    await deleteBookmark(materialId, id);
    showChange<ReadingBookmark[]>(bookmarksKey(materialId), (all) =>
      all.filter(({ bookmark_id }) => bookmark_id !== id),
    );
  },
};

/** What one could ask the companion first. */
export const useOpeners = (workspaceId: string, locator: number) =>
  useQuery({
    queryKey: key('openers', workspaceId, locator),
    queryFn: async () => (await fetchOpeners(workspaceId, locator || undefined)).slice(0, 3),
    staleTime: Infinity,
    enabled: workspaceId !== '',
  });

import { keepPreviousData, useMutation, useQuery, type QueryKey } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';

import { queryClient } from './client';

interface Page<Item> {
  items: Item[];
  /** How many there are on the server; where it doesn't say, a page that is not full is the last. */
  total?: number;
}

interface PagedOptions<Item> {
  queryKey: QueryKey;
  pageSize: number;
  loadPage: (offset: number, limit: number) => Promise<Page<Item>>;
  keyOf: (item: Item) => string | number;
  /**
   * When the list is read anew, as much as was loaded comes in one request; where that is more than this, in several.
   * Without it only the first page is read.
   */
  rereadUpTo?: number;
  /** `Infinity` leaves the list as it is when the person comes back to the screen. */
  staleTime?: number;
  enabled?: boolean;
}

interface Loaded<Item> extends Page<Item> {
  /** Counts rows that came twice, since they had moved to a later page meanwhile. */
  read: number;
  hasMore: boolean;
}

/**
 * A long list, loaded page by page: show `items`, and call `loadMore` when their end comes near. While another key
 * loads, such as another filter, the old rows stay.
 */
export function usePagedQuery<Item>(options: PagedOptions<Item>) {
  const { queryKey, pageSize, loadPage, keyOf, rereadUpTo, staleTime, enabled = true } = options;
  const focused = useIsFocused();
  const held = () => queryClient.getQueryData<Loaded<Item>>(queryKey);
  const mutationKey = [...queryKey, 'more'];

  const query = useQuery({
    queryKey,
    staleTime,
    enabled: focused && enabled,
    placeholderData: keepPreviousData,
    queryFn: async (): Promise<Loaded<Item>> => {
      // A page that is on its way shows before or after this answer, which must not take it away.
      const coming = queryClient.isMutating({ mutationKey }) * pageSize;
      const wanted = Math.max(pageSize, rereadUpTo ? (held()?.read ?? 0) + coming : 0);
      const step = Math.max(pageSize, rereadUpTo ?? 0);
      const parts = Array.from({ length: Math.ceil(wanted / step) }, async (_, index) => {
        const limit = Math.min(step, wanted - index * step);
        return { page: await loadPage(index * step, limit), limit };
      });
      return (await Promise.all(parts)).reduce<Loaded<Item>>(
        (before, { page, limit }) => join(before, page, limit, keyOf),
        nothing,
      );
    },
  });

  const more = useMutation({
    mutationKey,
    mutationFn: async (before: Loaded<Item>) => {
      let next = before;
      const isLonger = () => next.items.length > before.items.length;
      // Where newer rows have pushed a whole page along, the list is no longer, and its end would not come near again.
      for (let pages = 0; pages < 3 && next.hasMore && !isLonger(); pages += 1) {
        next = join(next, await loadPage(next.read, pageSize), pageSize, keyOf);
      }
      // A server that gives the same rows whatever the offset would be asked for ever.
      if (next.hasMore && !isLonger()) next = { ...before, hasMore: false };
      // A list that was read anew meanwhile goes on from its own end.
      queryClient.setQueryData<Loaded<Item>>(queryKey, (now) => (now === before ? next : now));
    },
  });

  /** The end came near while the list was read anew. It says so only once. */
  const isAwaited = useRef(false);

  function loadMore() {
    const before = held();
    if (!before?.hasMore || queryClient.isMutating({ mutationKey }) > 0) return;
    isAwaited.current = query.isFetching;
    if (!query.isFetching) more.mutate(before);
  }

  const readOn = useEffectEvent(loadMore);
  useEffect(() => {
    if (!query.isFetching && isAwaited.current) readOn();
  }, [query.isFetching]);

  /** Shows a change that the server has accepted, until the list is read anew. */
  const changeItem = (key: string | number, change: (item: Item) => Item | null) =>
    changeItems<Item>(queryKey, (item) => (keyOf(item) === key ? change(item) : item));

  return {
    ...query,
    items: query.data?.items,
    total: query.data?.total,
    hasMore: query.data?.hasMore ?? false,
    loadMore,
    changeItem,
    isLoadingMore: more.isPending,
    /** Why the next page could not be loaded. `loadMore` tries again. Both times may be the same millisecond. */
    moreError: more.submittedAt >= query.dataUpdatedAt ? more.error : null,
  };
}

/** What such a list has loaded by now. Nothing is asked for. */
export const loadedItems = <Item>(queryKey: QueryKey): readonly Item[] =>
  queryClient.getQueryData<Loaded<Item>>(queryKey)?.items ?? [];

/** Shows a change in such lists of all screens whose keys begin so. With null, the row is gone. */
export const changeItems = <Item>(queryKey: QueryKey, change: (item: Item) => Item | null) =>
  queryClient.setQueriesData<Loaded<Item>>({ queryKey }, (now) => {
    if (!now) return now;
    const items = now.items.map(change).filter((item) => item !== null);
    const gone = now.items.length - items.length;
    return { ...now, items, read: now.read - gone, total: now.total && now.total - gone };
  });

const nothing = { items: [], read: 0, hasMore: true };

function join<Item>(
  before: Loaded<Item>,
  { items, total }: Page<Item>,
  limit: number,
  keyOf: PagedOptions<Item>['keyOf'],
): Loaded<Item> {
  const known = new Set(before.items.map(keyOf));
  const read = before.read + items.length;
  return {
    items: [...before.items, ...items.filter((item) => !known.has(keyOf(item)))],
    total,
    read,
    hasMore: items.length > 0 && (total === undefined ? items.length >= limit : read < total),
  };
}

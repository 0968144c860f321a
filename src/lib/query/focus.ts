import {
  useInfiniteQuery,
  useQuery,
  type QueryKey,
  type UseQueryOptions,
  type UseQueryResult,
} from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';

/**
 * Loads when the screen comes to the front, each time anew, and keeps showing what it had meanwhile.
 * With `refetchInterval` it polls, only while the screen is in front.
 */
export function useFocusQuery<Data, Selected = Data>(
  options: UseQueryOptions<Data, Error, Selected>,
): UseQueryResult<Selected> {
  const focused = useIsFocused();
  return useQuery({ ...options, enabled: focused && (options.enabled ?? true) });
}

export interface Page<Item> {
  items: Item[];
  /** How many there are on the server; where it doesn't say, a page that is not full is the last. */
  total?: number;
}

interface PagedOptions<Item> {
  queryKey: QueryKey;
  pageSize: number;
  loadPage: (offset: number, limit: number) => Promise<Page<Item>>;
  enabled?: boolean;
}

/** A long list, loaded page by page: show `items`, and call `loadMore` when their end comes near. */
export function usePagedQuery<Item>({ queryKey, pageSize, loadPage, enabled = true }: PagedOptions<Item>) {
  const focused = useIsFocused();
  const query = useInfiniteQuery({
    queryKey,
    enabled: focused && enabled,
    initialPageParam: 0,
    queryFn: ({ pageParam }) => loadPage(pageParam, pageSize),
    getNextPageParam: (last, pages) => {
      const loaded = pages.reduce((count, page) => count + page.items.length, 0);
      const more = last.total === undefined ? last.items.length >= pageSize : loaded < last.total;
      return more && last.items.length > 0 ? loaded : undefined;
    },
  });

  function loadMore() {
    if (query.hasNextPage) void query.fetchNextPage({ cancelRefetch: false });
  }
  return { ...query, items: query.data?.pages.flatMap((page) => page.items), loadMore };
}

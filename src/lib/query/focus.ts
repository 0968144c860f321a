import { useQuery, type UseQueryOptions, type UseQueryResult } from '@tanstack/react-query';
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

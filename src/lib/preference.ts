import AsyncStorage from '@react-native-async-storage/async-storage';
import { useQuery, useQueryClient } from '@tanstack/react-query';

/** What a person chose, kept on this device as a text: undefined until it is read, null where nothing was chosen. */
export function usePreference(key: string): [string | null | undefined, (choice: string) => void] {
  const queries = useQueryClient();
  const queryKey = ['preference', key];
  const { data } = useQuery({
    queryKey,
    queryFn: () => AsyncStorage.getItem(key).catch(() => null),
    staleTime: Infinity,
  });

  function choose(choice: string) {
    queries.setQueryData(queryKey, choice);
    AsyncStorage.setItem(key, choice).catch(() => undefined);
  }
  return [data, choose];
}

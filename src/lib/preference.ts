import AsyncStorage from '@react-native-async-storage/async-storage';
import { useQuery } from '@tanstack/react-query';

import { queryClient } from '@/lib/query';

/** What a person chose, kept on this device as a text: undefined until it is read, null where nothing was chosen. */
export function usePreference(key: string): [string | null | undefined, (choice: string) => void] {
  const queryKey = ['preference', key];
  const { data } = useQuery({
    queryKey,
    queryFn: () => AsyncStorage.getItem(key).catch(() => null),
    staleTime: Infinity,
  });

  function choose(choice: string) {
    queryClient.setQueryData(queryKey, choice);
    AsyncStorage.setItem(key, choice).catch(() => undefined);
  }
  return [data, choose];
}

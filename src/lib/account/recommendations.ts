import AsyncStorage from '@react-native-async-storage/async-storage';
import { useQuery, useQueryClient } from '@tanstack/react-query';

const storageKey = '@lumitrove/prefs-personalized-recommend';
const queryKey = ['personalized-recommendations'];

/** Whether this device may recommend things that fit the person; off until someone switches it on. */
export function useRecommendations(): { on: boolean; setOn: (on: boolean) => void } {
  const queries = useQueryClient();
  const { data: on = false } = useQuery({ queryKey, queryFn: readPreference, staleTime: Infinity });

  function setOn(next: boolean) {
    queries.setQueryData(queryKey, next);
    AsyncStorage.setItem(storageKey, next ? '1' : '0').catch(() => undefined);
  }
  return { on, setOn };
}

const readPreference = async () => (await AsyncStorage.getItem(storageKey).catch(() => null)) === '1';

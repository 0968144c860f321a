import { usePreference } from '@/lib/preference';

/** Whether this device may recommend things that fit the person; off until someone switches it on. */
export function useRecommendations(): { on: boolean; setOn: (on: boolean) => void } {
  const [choice, choose] = usePreference('@lumitrove/prefs-personalized-recommend');
  return { on: choice === '1', setOn: (on) => choose(on ? '1' : '0') };
}

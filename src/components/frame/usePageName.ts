import { useIsFocused } from 'expo-router';
import { useEffect } from 'react';

import { namePage } from '@/platform/pageName';

/** Browsers call the page by the title of the screen in front. Those without one bear the app's name alone. */
export function usePageName(title: string): void {
  const isInFront = useIsFocused();
  useEffect(() => {
    if (!isInFront) return;
    namePage(title);
    return () => namePage('');
  }, [isInFront, title]);
}

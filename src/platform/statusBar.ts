import { StatusBar } from 'expo-status-bar';
import { useInsertionEffect } from 'react';

/** Light icons in the phone's status bar, for a window with a dark ground. */
export function useLightStatusBar(isOpen: boolean): void {
  // An Android window copies the icons' look as it opens, so they turn light before React hands it over.
  useInsertionEffect(() => {
    if (!isOpen) return;
    StatusBar.setStyle('light');
    return () => StatusBar.setStyle('dark');
  }, [isOpen]);
}

import AsyncStorage from '@react-native-async-storage/async-storage';

import type { Language } from '@/i18n';
import { record, requestJson, text, type Json } from '@/lib/http';

type WelcomeLine = Record<Language, string>;

const storageKey = 'lumitrove.welcome_line';

let line: WelcomeLine | null = null;
let refreshing: Promise<void> | null = null;

const toLine = (source: Json): WelcomeLine => ({ zh: text(source.zh), en: text(source.en) });

/** The server's greeting as last heard, empty when it was never heard. */
export const getCachedWelcomeLine = (language: Language) => line?.[language] ?? '';

/** Brings the greeting up to date. Never fails: the last one stays. */
export function ensureWelcomeLine(): Promise<void> {
  refreshing ??= refresh()
    .catch(() => undefined)
    .finally(() => (refreshing = null));
  return refreshing;
}

async function refresh() {
  line ??= await storedLine();

  const latest = toLine(record(await requestJson('/api/system/welcome-line')));
  if (latest.zh === line?.zh && latest.en === line.en) return;
  line = latest;
  await AsyncStorage.setItem(storageKey, JSON.stringify(latest));
}

const storedLine = (): Promise<WelcomeLine | null> =>
  AsyncStorage.getItem(storageKey)
    .then((stored) => (stored ? toLine(record(JSON.parse(stored))) : null))
    .catch(() => null);

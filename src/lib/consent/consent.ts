import AsyncStorage from '@react-native-async-storage/async-storage';

import { record } from '@/lib/http';
import { createStore } from '@/lib/store';
import { exitApp } from '@/platform/exit';

import { recordConsentEvent } from './events';

const consentKey = 'lumitrove.legal_consent';

/** Raise it when the notices change, and everyone is asked again. */
const consentVersion = 2;

/** `null` until the stored answer has been read. */
const needsConsent = createStore<boolean | null>(null);

/** Finds out whether the notices were accepted on this device. */
export async function loadConsent(): Promise<void> {
  const stored = await AsyncStorage.getItem(consentKey).catch(() => null);
  needsConsent.set(!isConsentCurrent(stored));
}

export function isConsentCurrent(stored: string | null): boolean {
  try {
    return Number(record(JSON.parse(stored ?? '')).version) >= consentVersion;
  } catch {
    return false;
  }
}

async function accept(): Promise<void> {
  const consent = { ts: new Date().toISOString(), version: consentVersion };
  await AsyncStorage.setItem(consentKey, JSON.stringify(consent));
  needsConsent.set(false);
  void recordConsentEvent('terms_privacy', String(consentVersion));
}

export function useLegalConsent() {
  return { needsConsent: needsConsent.useValue(), accept, decline: exitApp };
}

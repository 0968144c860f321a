import AsyncStorage from '@react-native-async-storage/async-storage';

import { apiUrl, authHeaders } from '@/lib/http';

const installIdKey = '@lumitrove/consent-install-id';

let installId: Promise<string> | null = null;

/** Tells the server what was agreed to. Nobody waits for it, and a failure is nobody's concern. */
export async function recordConsentEvent(consentType: string, policyVersion?: string): Promise<void> {
  try {
    const event = {
      consent_type: consentType,
      policy_version: policyVersion ?? null,
      install_id: await getInstallId(),
    };
    await fetch(apiUrl('/api/consent/events'), {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...(await authHeaders()) },
      body: JSON.stringify(event),
    });
  } catch {
    // Accepting works offline too.
  }
}

/** Ties the events of one installation together; it belongs to no account. */
export function getInstallId(): Promise<string> {
  installId ??= readOrMintInstallId();
  return installId;
}

async function readOrMintInstallId() {
  const stored = await AsyncStorage.getItem(installIdKey).catch(() => null);
  if (stored) return stored;
  const minted = mintUuidV4();
  await AsyncStorage.setItem(installIdKey, minted).catch(() => undefined);
  return minted;
}

/** Longer than a standard UUID: the server knows installations by this form. */
function mintUuidV4(): string {
  const digits = () =>
    Math.floor(Math.random() * 2 ** 32)
      .toString(16)
      .padStart(8, '0');
  return [
    digits() + digits(),
    digits(),
    `4${digits().slice(1)}`,
    `a${digits().slice(1)}`,
    digits() + digits() + digits(),
  ].join('-');
}

import { readSecret, removeSecret, writeSecret } from '@/platform/secrets';

const tokenKey = 'lumitrove.jwt';

let token: string | null = null;
let reading: Promise<void> | null = null;
let changes = 0;

/** The session token, read from the device once for all callers. */
export async function ensureTokenLoaded(): Promise<string | null> {
  reading ??= readStoredToken();
  await reading;
  return token;
}

async function readStoredToken() {
  const before = changes;
  const stored = await readSecret(tokenKey).catch(() => null);
  // Who signed in or out while this was read knows better.
  if (changes === before) token = stored;
}

/** The token that is held now, without waiting. */
export const getCachedToken = () => token;

/** The next request uses it at once; the promise ends when the device keeps it too. */
export async function setApiToken(next: string | null): Promise<void> {
  token = next;
  changes += 1;
  // What is stored is out of date now.
  reading ??= Promise.resolve();
  await (next ? writeSecret(tokenKey, next) : removeSecret(tokenKey));
}

/*
 * Checks which stored strings count as a current consent, and that recorded events reach the
 * sandbox server with a shared installation id. The second test sends `fetch` to the sandbox and
 * reads the events back from its world.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

import { createSandbox } from '../../../server/sandbox';
import { isConsentCurrent } from './consent';
import { recordConsentEvent } from './events';

test.each([
  ['nothing', null, false],
  ['the present version', '{"version":2}', true],
  ['a version kept as text', '{"version":"2"}', true],
  ['a newer version', '{"version":3}', true],
  ['an older version', '{"version":1}', false],
  ['no version', '{"ts":"2026-01-01"}', false],
  ['null', 'null', false],
  ['no JSON', 'yes', false],
])('a stored consent of %s', (_, stored, current) => {
  expect(isConsentCurrent(stored)).toBe(current);
});

test('all events of an installation carry the one id that is kept', async () => {
  const sandbox = createSandbox();
  global.fetch = async (input, init) => sandbox.fetch(new Request(input, init));
  // Both calls start before any id is stored. They get the same one because `getInstallId` keeps
  // the promise, not just its result.
  await Promise.all([recordConsentEvent('terms_privacy', '2'), recordConsentEvent('age_gate_14')]);

  const [first, second] = sandbox.world.consentEvents;
  expect(first).toMatchObject({ consent_type: 'terms_privacy', policy_version: '2' });
  // A version left out arrives as `null`.
  expect(second).toMatchObject({ consent_type: 'age_gate_14', policy_version: null });
  expect(first?.install_id).toMatch(/^[0-9a-f]{16}-[0-9a-f]{8}-4[0-9a-f]{7}-a[0-9a-f]{7}-[0-9a-f]{24}$/);
  expect(second?.install_id).toBe(first?.install_id);
  expect(await AsyncStorage.getItem('@lumitrove/consent-install-id')).toBe(first?.install_id);
});

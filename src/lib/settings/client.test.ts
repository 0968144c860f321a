import { phoneFetch } from '../../../server/phone';
import { createSandbox, type Sandbox } from '../../../server/sandbox';
import {
  applyCatalog,
  applySettings,
  fetchModels,
  getEnabledTools,
  getLlmOptions,
  getStatus,
  getUISettings,
  saveCatalog,
  setEnabledTools,
  setTheme,
  testLlmConnection,
  updateUISettings,
} from './client';

let sandbox: Sandbox;
beforeEach(() => {
  sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13800000001');
});

test('only models with both ids are offered, and ids stand in for missing names', async () => {
  const options = [
    { profile_id: 'p', model_id: 'a', profile_name: '', provider: 'Lab' },
    { profile_id: 'p', model_id: 'b', profile_name: 'Quick', model_name: 'B' },
    { profile_id: 'p' },
    null,
  ];
  sandbox.fault({ path: '/api/settings/llm-options', body: { options }, times: 1 });
  expect(await getLlmOptions()).toEqual([
    { profile_id: 'p', model_id: 'a', profile_name: 'p', model_name: 'a', provider: 'Lab' },
    { profile_id: 'p', model_id: 'b', profile_name: 'Quick', model_name: 'B', provider: '' },
  ]);
});

test('what is set is read again', async () => {
  expect(await setEnabledTools(['calculator'])).toBe(true);
  expect(await getEnabledTools()).toEqual(['calculator']);
  expect(await setTheme('companion')).toBe(true);
  expect(await updateUISettings({ theme: 'other' })).toEqual({ theme: 'other' });
  expect(await getUISettings()).toEqual({ theme: 'other' });
  expect(await saveCatalog({ a: 1 })).toEqual({ a: 1 });
  expect(await applyCatalog({ b: 2 })).toEqual({ b: 2 });
});

test('nothing fails where the server does', async () => {
  sandbox.fault({ path: '/api/*', drop: true });
  expect(await getLlmOptions()).toEqual([]);
  expect(await getEnabledTools()).toEqual([]);
  expect(await fetchModels('lab', '', '')).toEqual([]);
  expect(await getStatus()).toBeNull();
  expect(await applySettings()).toBe(false);
  expect(await testLlmConnection()).toMatchObject({ success: false, message: 'fetch failed' });
});

test.each([
  [500, '<html>', { success: false, message: 'Failed' }],
  [200, { success: false, message: 'Wrong key' }, { success: false, message: 'Wrong key' }],
  [200, {}, { success: false, message: 'OK' }],
  [200, { success: true, error: 'slow' }, { success: true, message: 'OK', error: 'slow' }],
])('a connection test answered with %s and %j', async (status, body, result) => {
  sandbox.fault({ path: '/api/system/test/llm', status, body });
  expect(await testLlmConnection()).toEqual(result);
});

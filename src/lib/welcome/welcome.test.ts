/*
 * Runs the greeting's cache against a sandbox server and a map that stands for the phone's
 * storage. Each test puts a stored value in place, sets the server's fault if it needs one, and
 * calls `ensureWelcomeLine` before it reads the cached line.
 */
import { createSandbox, type Sandbox } from '../../../server/sandbox';

const storageKey = 'lumitrove.welcome_line';
/**
 * Jest hoists the mock factories and lets them use outer variables only if their names begin with
 * `mock`.
 */
const mockStored = new Map<string, string>();

jest.mock('@react-native-async-storage/async-storage', () => ({
  getItem: async (key: string) => mockStored.get(key) ?? null,
  setItem: async (key: string, value: string) => void mockStored.set(key, value),
}));

let sandbox: Sandbox;
let welcome: typeof import('.');

beforeEach(() => {
  sandbox = createSandbox();
  global.fetch = async (input) => sandbox.fetch(new Request(input));
  // The greeting lives in module variables, so a fresh module is loaded for each test.
  // `mockStored` is not emptied; each test overwrites its key.
  jest.resetModules();
  welcome = jest.requireActual('.');
});

test('the greeting is the last one heard, from the phone first and then from the server', async () => {
  mockStored.set(storageKey, '{"zh":"早","en":"Morning"}');
  sandbox.fault({ path: '/api/system/welcome-line', status: 500, times: 1 });
  await welcome.ensureWelcomeLine();
  expect(welcome.getCachedWelcomeLine('zh')).toBe('早');

  sandbox.fault({ path: '/api/system/welcome-line', status: 200, body: { en: 'Hello' } });
  await welcome.ensureWelcomeLine();
  expect(welcome.getCachedWelcomeLine('en')).toBe('Hello');
  // The reply replaces the whole line: without `zh` in it, the stored "早" becomes empty.
  expect(mockStored.get(storageKey)).toBe('{"zh":"","en":"Hello"}');
});

test('a greeting that was kept badly does no harm', async () => {
  mockStored.set(storageKey, '{"zh":');
  await welcome.ensureWelcomeLine();
  expect(welcome.getCachedWelcomeLine('en')).not.toBe('');
});

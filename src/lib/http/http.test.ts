/*
 * Drives the HTTP layer through its index, with a mock in place of `fetch` and another in place of
 * the device's secret store. A test sets what `server` answers, makes a request, then looks at the
 * last call or at the error that came back. Token, language and clock offset are module state that
 * outlives a test, so order matters: the first test has to be the first to load the token, because
 * the store is read only once.
 */
import { switchLanguage, t } from '@/i18n';

import {
  apiFetch,
  apiUrl,
  ensureTokenLoaded,
  errorText,
  getCachedToken,
  fileUrl,
  requestJson,
  segment,
  send,
  serverNow,
  setApiToken,
  thing,
  things,
  wsUrl,
} from '.';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use only outer names that begin
 * with `mock`. The factory calls `read` through this object, so a test can still swap it later.
 */
const mockSecret: { read: () => Promise<string | null> } = { read: async () => null };

jest.mock('@/platform/secrets', () => ({
  readSecret: () => mockSecret.read(),
  writeSecret: async () => undefined,
  removeSecret: async () => undefined,
}));

const server = jest.fn<Promise<Response>, [string, RequestInit]>();
/**
 * `Headers` ignores case, so a lookup works however the request spelled the name.
 */
const sentHeaders = () => new Headers(server.mock.lastCall?.[1].headers);
/**
 * Builds a new `Response` for each call, since a body can be read only once. A string goes out
 * raw, which lets a test send broken JSON or nothing.
 */
const answer = (status: number, body: unknown) =>
  server.mockImplementation(
    async () => new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }),
  );

beforeEach(() => {
  global.fetch = server as typeof fetch;
  answer(200, {});
});

test('a token that is read late never takes the place of a newer one', async () => {
  let endReading = (_token: string) => {};
  // The promise executor runs during `ensureTokenLoaded`, so `endReading` already holds the real
  // `resolve` on return.
  mockSecret.read = () => new Promise((resolve) => (endReading = resolve));
  const loaded = ensureTokenLoaded();
  await setApiToken('new');
  // `setApiToken` has raised `changes` from 0 to 1 by now, so `readStoredToken` drops the old
  // value.
  endReading('old');
  expect(await loaded).toBe('new');
  expect(getCachedToken()).toBe('new');
});

test('the token goes to the API server alone, in a header or in the address', async () => {
  // The characters `+`, `/` and `=` show that the header takes the token as it is, while an
  // address needs it encoded.
  await setApiToken('a+b/c=');
  await apiFetch(apiUrl('api/me'));
  expect(sentHeaders().get('authorization')).toBe('Bearer a+b/c=');
  // A lower-case name must count as well: with both spellings present, `Headers` would join the
  // two values into one.
  await apiFetch(apiUrl('/api/me'), { headers: { authorization: 'Bearer other' } });
  expect(sentHeaders().get('authorization')).toBe('Bearer other');

  expect(wsUrl('/ws?x=1')).toBe('wss://api.kestavia.com/ws?x=1&token=a%2Bb%2Fc%3D');
  expect(fileUrl(apiUrl('/files/1'))).toBe('https://api.kestavia.com/files/1?token=a%2Bb%2Fc%3D');

  // Another host, a host that merely starts with the right name, and the right host over plain
  // http: each differs in origin.
  for (const elsewhere of [
    'https://example.com/x',
    'https://api.kestavia.com.example.com/',
    'http://api.kestavia.com/',
  ]) {
    await apiFetch(elsewhere);
    expect(sentHeaders().has('authorization')).toBe(false);
    expect(fileUrl(elsewhere)).toBe(elsewhere);
  }
});

test('every request says which app asks, in the language of the moment', async () => {
  await switchLanguage('zh');
  await requestJson('/api/me', { query: { q: 'a&b', none: undefined, page: 2 } });
  expect(server.mock.lastCall?.[0]).toBe('https://api.kestavia.com/api/me?q=a%26b&page=2');
  expect(sentHeaders().get('accept-language')).toBe('zh');
  expect(sentHeaders().get('x-app-client')).toBe('mobile');
  // Going back to English also matters for the tests below, which expect English texts.
  await switchLanguage('en');
  await requestJson('/api/me');
  expect(sentHeaders().get('accept-language')).toBe('en');
});

// With blanks, `detail` is still the first field that holds something, so `message` is not looked
// at. The 401 row never gets as far as its body: `whileSignedIn` throws first, as nobody has
// registered a check of the session.
test.each([
  ['a text', 400, { detail: 'No such class' }, 'No such class'],
  ['a list', 422, { detail: ['Name is missing', { msg: 'Age is wrong' }] }, 'Name is missing; Age is wrong'],
  [
    'a record',
    429,
    { detail: { code: 'too_frequent', message: 'Wait a little', retry_after: 30 } },
    'Wait a little',
  ],
  ['a record in a record', 400, { detail: { detail: 'Too small' } }, 'Too small'],
  ['a message alone', 400, { message: 'Closed' }, 'Closed'],
  ['blanks', 400, { detail: '  ', message: 'Hidden' }, 'Something went wrong. Please try again.'],
  ['a record without words', 400, { detail: { code: 'x' } }, 'Something went wrong. Please try again.'],
  ['no JSON', 502, '<html>Bad gateway</html>', 'Something went wrong. Please try again.'],
  ['a broken server', 500, { detail: "KeyError: 'name'" }, 'Something went wrong. Please try again.'],
  ['its own name', 404, { detail: 'Not Found' }, 'Something went wrong. Please try again.'],
  ['an ended session', 401, { detail: 'Not authenticated' }, 'Session expired — please sign in again'],
])('a refusal with %s has a readable text', async (_, status, body, expected) => {
  answer(status, body);
  const error = await requestJson('/api/x').catch((reason) => reason);
  expect(errorText(t, error)).toBe(expected);
  expect(error).toMatchObject({ status });
});

test('a refusal keeps its code and how long to wait, and a caller may take a 401 for itself', async () => {
  answer(401, { detail: { code: 'wrong_pin', message: 'Wrong PIN', retry_after: '30' } });
  const error = await requestJson('/api/x', { allowUnauthorized: true }).catch((reason) => reason);
  expect(error).toMatchObject({ status: 401, code: 'wrong_pin', retryAfter: 30, reason: 'Wrong PIN' });
});

test('a body goes out as JSON by POST, unless the caller says otherwise', async () => {
  await requestJson('/api/x', { body: { name: '王' } });
  expect(server.mock.lastCall?.[1]).toMatchObject({ method: 'POST', body: '{"name":"王"}' });
  expect(sentHeaders().get('content-type')).toBe('application/json');
  // An empty list is still a body; only `undefined` means that there is none.
  await requestJson('/api/x', { method: 'PATCH', body: [] });
  expect(server.mock.lastCall?.[1]).toMatchObject({ method: 'PATCH', body: '[]' });
});

test('no answer says that the server is out of reach; an empty one is a success', async () => {
  server.mockRejectedValue(new TypeError('Network request failed'));
  const error = await requestJson('/api/x').catch((reason) => reason);
  expect(errorText(t, error)).toBe('Unable to reach the server');

  // A named method makes this no read, so an empty answer gives `null` instead of an error.
  answer(200, '');
  expect(await requestJson('/api/x', { method: 'DELETE' })).toBeNull();
  // This is no JSON, so `requestJson` would fail on it; `send` looks at the status alone.
  answer(200, 'Deleted');
  await send('/api/x', { method: 'DELETE' });
});

test('a read gives a record or a list, and one thing with its id', async () => {
  // The first and last give `null` under status 200, the second a bare string, and the third fails
  // in `JSON.parse`.
  for (const nonsense of ['null', '"Maintenance"', '<html>', '']) {
    answer(200, nonsense);
    await expect(requestJson('/api/x')).rejects.toThrow();
  }
  expect(thing({ none: null, id: 7 }, 'none', 'id')).toMatchObject({ id: 7 });
  for (const other of [{}, [], { id: '' }]) expect(() => thing(other, 'id')).toThrow();
  expect(things({ questions: [{ id: 1 }, 'x'] }, 'questions')).toEqual([{ id: 1 }]);
  for (const other of [{}, { questions: [] }]) expect(() => things(other, 'questions')).toThrow();
});

test('no request waits for ever, unless it has to', async () => {
  jest.useFakeTimers();
  // Never answers and fails only on abort, so each recorded time is the moment when `ask` gave up
  // or the caller left.
  server.mockImplementation(
    (_, { signal }) =>
      new Promise((_answer, fail) => signal?.addEventListener('abort', () => fail(new Error('Aborted')))),
  );
  const start = Date.now();
  const ended: [string, number][] = [];
  const track = (name: string, request: Promise<unknown>) =>
    request.catch((error) => {
      ended.push([name, (Date.now() - start) / 1000]);
      return error;
    });
  const read = track('read', requestJson('/api/x'));
  const leaving = new AbortController();
  void track('left', requestJson('/api/x', { signal: leaving.signal }));
  void track(
    'scored',
    requestJson('/api/x', { body: {}, waitMs: 60_000, signal: new AbortController().signal }),
  );
  void track('written', requestJson('/api/x', { body: {} }));
  void track('deleted', send('/api/x', { method: 'DELETE' }));
  // `Infinity` sets no timer before the answer begins, so this one is missing from `ended` even
  // after ten minutes.
  void track('paid', send('/api/x', { body: {}, waitMs: Infinity }));

  await jest.advanceTimersByTimeAsync(5_000);
  leaving.abort();
  await jest.advanceTimersByTimeAsync(600_000);
  expect(ended).toEqual([
    ['left', 5],
    ['read', 30],
    ['scored', 60],
    ['written', 120],
    ['deleted', 120],
  ]);
  expect(errorText(t, await read)).toBe('Unable to reach the server');
  jest.useRealTimers();
});

test('an id is one piece of a path and never leads elsewhere', () => {
  expect(segment('a/../b?c')).toBe('a%2F..%2Fb%3Fc');
  // `encodeURIComponent` leaves dots alone, so these have to be refused by name.
  for (const id of ['', '.', '..']) expect(() => segment(id)).toThrow();
});

test('what the server ends goes by its own clock', async () => {
  const now = jest.spyOn(Date, 'now');
  // Freezes the device's clock, lets one answer tell the server's time, and returns `serverNow` as
  // hours to milliseconds.
  const hear = async (device: string, header: string) => {
    now.mockReturnValue(Date.parse(device));
    const headers = { date: new Date(header).toUTCString() };
    server.mockImplementation(async () => new Response('{}', { headers }));
    await requestJson('/api/me');
    return new Date(serverNow()).toISOString().slice(11, 23);
  };
  // The offset becomes -3,600,000 ms. The next answer suggests -3,600,900, which is within 3000 of
  // it, so the larger one stays.
  expect(await hear('2026-03-01T11:00:00.000Z', '2026-03-01T10:00:00Z')).toBe('10:00:00.000');
  // The header tells whole seconds: an answer that took longer doesn't set the time back.
  expect(await hear('2026-03-01T11:00:00.900Z', '2026-03-01T10:00:00Z')).toBe('10:00:00.900');
  // The offset jumps to +3,605,000, far more than 3000 away, so it replaces the old one although
  // the device's clock was set back.
  expect(await hear('2026-03-01T09:00:00.000Z', '2026-03-01T10:00:05Z')).toBe('10:00:05.000');
  now.mockRestore();
});

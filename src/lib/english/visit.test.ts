/*
 * Runs whole visits against the sandbox server and looks at the phase of the session after each
 * step. Fetch is wrapped in a mock that counts requests by path. Both tests share it and nothing
 * here clears it, so the counts run on and depend on the order of the tests.
 */
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { createVisit } from './visit';

const sandbox = createSandbox();
const server = jest.fn(phoneFetch(sandbox, '13800000006'));
global.fetch = server;
const asked = (path: string) => server.mock.calls.filter(([url]) => String(url).includes(path)).length;
const settle = (ms = 30) => new Promise((resolve) => setTimeout(resolve, ms));

const airport = 5;
const restaurant = 6;

test('a word is loaded once, however often the clock ticks, and nothing happens after the visit', async () => {
  const visit = createVisit(restaurant, false);
  sandbox.fault({ path: '/api/english/queue', status: 500, times: 1 });
  visit.open();
  await settle();
  expect(visit.session.get().phase.kind).toBe('failed');

  visit.tell({ type: 'tick' });
  visit.tell({ type: 'tick' });
  visit.tell({ type: 'retry' });
  await settle();
  expect(visit.session.get().phase).toMatchObject({ kind: 'exposure', card: { word: 'menu' } });
  // The queue was asked for by the failed try and by the retry; the ticks in between started
  // nothing.
  expect([asked('/queue'), asked('/card'), asked('/exposure')]).toEqual([2, 1, 1]);

  // The check was fetched while the card was read.
  expect(asked('/question')).toBe(1);
  visit.tell({ type: 'turn' });
  await settle();
  expect(visit.session.get().phase).toMatchObject({ flipped: true, check: { answer: 'menu' } });
  expect(asked('/question')).toBe(1);

  visit.tell({ type: 'pick', option: 'meu' });
  visit.close();
  // This outlasts the 650 ms for which a check is shown. Its result then finds the visit closed
  // and is dropped, so the card stays.
  await settle(800);
  expect(visit.session.get().phase).toMatchObject({ flipped: true, picked: 'meu' });
});

test('a quiz asks its first round at once', async () => {
  const visit = createVisit(airport, true);
  visit.open();
  await settle();
  expect(visit.session.get().phase).toMatchObject({ kind: 'question', item: { round_no: 1 } });
  visit.tell({ type: 'answer' });
  visit.tell({ type: 'answer' });
  await settle();
  expect(visit.session.get().phase).toMatchObject({ feedback: { correct: false } });
  // One of these is the check reported in the test before, so the second tap sent nothing.
  expect(asked('/answer')).toBe(2);
  visit.close();
});

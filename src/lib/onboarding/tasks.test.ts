/*
 * Plays the onboarding card through against a sandbox server and a cleared device storage. The
 * tests change what the server knows, call checkTasks, and compare the card in obTasks with the
 * state kept on the device. The store outlives each test, so both longer tests end with it at
 * null, which makes the next checkTasks read the storage again.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

import { newBot } from '../../../server/agents';
import { newPath } from '../../../server/learning';
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { parseObState } from './progress';
import { checkTasks, dismissTasks, OB_STORAGE_KEY, obTasks } from './tasks';

const student = 1001;
const bot = newBot('b1', 'Newton');
const stored = () => AsyncStorage.getItem(OB_STORAGE_KEY);

let sandbox = createSandbox();
let ask: jest.Mock;
beforeEach(async () => {
  sandbox = createSandbox();
  sandbox.world.bots.clear();
  // The mock still answers from the sandbox, and also counts requests for the test of the closed
  // card.
  global.fetch = ask = jest.fn(phoneFetch(sandbox, '13800000001'));
  await AsyncStorage.clear();
});
afterEach(() => jest.useRealTimers());

test('tasks are ticked off as they are done, stay done, and end in a celebration', async () => {
  const { bots, checkUps, paths } = sandbox.world;
  // An interview still going on is not among the stages that count, so t2 stays open.
  checkUps.set(student, [{ id: 'a1', subject: '', grade: '', stage: 'interviewing', created_at: 0 }]);
  // An archived path counts too, because checkTasks asks for all of them.
  paths.set(student, [{ ...newPath('p1', 'Optics'), metadata: { emoji: '', status: 'archived' } }]);
  await checkTasks();
  expect(obTasks.get()).toEqual({ t1: false, t2: false, t3: true });
  expect(await stored()).toBe('{"done":{"t1":false,"t2":false,"t3":true},"dismissed":false}');

  // With the path gone the server no longer vouches for t3, yet the tick must stay: what is found
  // is only ever added to what was done.
  paths.clear();
  bots.set(student, [bot]);
  // One failed request must not spoil the others: t1 is still ticked, and t2 waits for the next
  // check.
  sandbox.fault({ path: '/api/ai-assessment/sessions', status: 500, times: 1 });
  await checkTasks();
  expect(obTasks.get()).toEqual({ t1: true, t2: false, t3: true });

  // Must come before the last check, which starts the timer that ends the celebration.
  // setImmediate and nextTick stay real, as asynchronous work under the awaited call may need
  // them.
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick'] });
  checkUps.set(student, [{ id: 'a1', subject: '', grade: '', stage: 'graded', created_at: 0 }]);
  await checkTasks();
  expect(obTasks.get()).toEqual({ t1: true, t2: true, t3: true });
  // Dismissal is stored at once, while the card still celebrates, so closing the app now doesn't
  // bring it back.
  expect(await stored()).toContain('"dismissed":true');
  jest.advanceTimersByTime(1600);
  expect(obTasks.get()).toBeNull();
});

test('a closed card stays closed, asks nothing, and what was on its way changes nothing', async () => {
  sandbox.world.bots.set(student, [bot]);
  // Holds one answer back long enough for the card to be closed in between.
  sandbox.fault({ path: '/api/partners', delayMs: 50 });
  const opening = checkTasks();
  // The card shows before the server has answered; each round lets pending work go on until it
  // does.
  while (!obTasks.get()) await new Promise((resolve) => setTimeout(resolve));
  dismissTasks();
  await opening;
  expect(obTasks.get()).toBeNull();
  // The bot would have ticked t1, but the late answers find no open card and are dropped.
  expect(await stored()).toBe('{"done":{"t1":false,"t2":false,"t3":false},"dismissed":true}');

  // Forgets the requests of the first check, so that only the second is judged.
  ask.mockClear();
  await checkTasks();
  expect(obTasks.get()).toBeNull();
  expect(ask).not.toHaveBeenCalled();
});

// Missing or unreadable state counts as a fresh start. Other values go by their truthiness: 1 is
// done, an empty text is not.
test.each([
  [null, 0, false],
  ['no JSON', 0, false],
  ['null', 0, false],
  ['{"dismissed":1}', 0, true],
  ['{"done":{"t1":1,"t2":"","t3":true}}', 2, false],
])('the stored state %s', (text, count, dismissed) => {
  const state = parseObState(text);
  expect(Object.values(state.done).filter(Boolean)).toHaveLength(count);
  expect(state.dismissed).toBe(dismissed);
});

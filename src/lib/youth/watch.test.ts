/*
 * Plays whole days of youth mode with a fake clock, a sandbox server and the real watcher.
 * `signIn` edits the student's record on the server and starts watching, and `minutesPass` moves
 * time on while requests are answered. `youthLock.get()` then shows what the app believes, and
 * `youthOf(...).used` the seconds that the server counted. Each test has to sign in, since the
 * cleanup calls the `stopWatching` that this sets.
 */
import { AppState } from 'react-native';

import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { youthOf } from '../../../server/youth';
import { changeYouthMode, exemptFromCurfew, onYouthLock, refreshYouth, watchYouth, youthLock } from './watch';

const student = { user_id: 1001 };

let sandbox: ReturnType<typeof createSandbox>;
let asked: string[];
let stopWatching: () => void;
let tellAppState: (state: 'active' | 'background') => void;

beforeEach(() => {
  // `setImmediate` and `nextTick` stay real, so that `answers` can wait for promises while the
  // clock stands still.
  jest.useFakeTimers({ now: new Date('2026-03-02T16:00:00'), doNotFake: ['setImmediate', 'nextTick'] });
  sandbox = createSandbox();
  asked = [];
  const phone = phoneFetch(sandbox, '13800000001');
  global.fetch = (input, init) => {
    // Keeps only the end of the address: "/api/youth/usage" is noted as "usage".
    asked.push(String(input).replace(/.*\/youth\//, ''));
    return phone(input, init);
  };
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    // `currentState` is set before the listener runs, so both tell the same story. The function
    // exists only once something has subscribed.
    tellAppState = (state) => {
      AppState.currentState = state;
      listener(state);
    };
    return { remove: jest.fn() };
  });
  AppState.currentState = 'active';
});

// One test has already stopped watching by itself, so stopping twice has to work.
afterEach(() => stopWatching());

async function signIn(limits: Partial<ReturnType<typeof youthOf>> = {}) {
  // `limits` comes last and can therefore override `enabled` and `pin`.
  Object.assign(youthOf(sandbox.world, student), { enabled: true, pin: '1234' }, limits);
  stopWatching = watchYouth();
  await answers();
}

async function minutesPass(minutes: number) {
  // Minute by minute, not in one jump: each reply has to arrive before the next minute is over.
  for (let minute = 0; minute < minutes; minute += 1) {
    jest.advanceTimersByTime(60_000);
    await answers();
  }
}

/** Lets the sandbox answer, and what follows at once be asked. */
async function answers() {
  for (let turn = 0; turn < 10; turn += 1) {
    await new Promise((resolve) => setImmediate(resolve));
    // Runs timers that are due now without moving the clock.
    jest.advanceTimersByTime(0);
  }
}

test('days of use', async () => {
  const closes = jest.fn();
  const unsubscribe = onYouthLock(closes);

  // An afternoon: a rest is due after 45 minutes, the end after 50.
  await signIn({ daily_minutes: 50 });
  expect(youthLock.get()).toMatchObject({ isOn: true, reason: '', remainingSeconds: 50 * 60 });
  await minutesPass(44);
  // 44 of the 50 minutes are used, which leaves 360 seconds, and the rest is one minute away.
  expect(youthLock.get()).toMatchObject({ remainingSeconds: 6 * 60, breakMinutes: null });
  await minutesPass(1);
  expect(youthLock.get()).toMatchObject({ reason: '', breakMinutes: 45 });
  expect(closes).not.toHaveBeenCalled();
  await minutesPass(5);
  expect(youthLock.get()).toMatchObject({ reason: 'daily_limit', remainingSeconds: 0 });
  expect(closes).toHaveBeenCalledTimes(1);

  // Nothing counts while the app is closed, and the night is closed for another reason.
  await minutesPass(6 * 60);
  expect(youthOf(sandbox.world, student).used).toBe(50 * 60);
  // It is 22:50 by now: 16:00 plus 50 minutes plus six hours.
  expect(youthLock.get().reason).toBe('curfew');
  // The reason went from the daily limit to the curfew without the app opening in between, so the
  // listeners are not called again.
  expect(closes).toHaveBeenCalledTimes(1);

  // A guardian allows half an hour, which the next day's minutes pay for. Then the curfew holds again.
  await minutesPass(2 * 60);
  // 00:50, so the exemption falls on a new day with its full 50 minutes.
  expect(new Date().getHours()).toBe(0);
  await exemptFromCurfew('1234');
  expect(youthLock.get()).toMatchObject({ reason: '', remainingSeconds: 50 * 60 });
  await minutesPass(31);
  expect(youthLock.get()).toMatchObject({ reason: 'curfew', exempted: false });
  expect(closes).toHaveBeenCalledTimes(2);

  // The morning opens the app by itself.
  await minutesPass(4 * 60 + 45);
  // 01:21 plus 4 hours 45 minutes is 06:06, just after the curfew.
  expect(youthLock.get()).toMatchObject({ isOn: true, reason: '' });
  unsubscribe();
});

test('no failure switches the limits off: each minute tries again', async () => {
  // Signing in uses up the first failure and the four minutes the other four, so the fifth minute
  // is the first to get an answer.
  sandbox.fault({ path: '/api/youth/settings', status: 500, times: 5 });
  await signIn();
  await minutesPass(4);
  expect(youthLock.get().isOn).toBeNull();
  await minutesPass(1);
  expect(youthLock.get().isOn).toBe(true);

  sandbox.fault({ path: '/api/youth/usage', drop: true, times: 10 });
  await minutesPass(10);
  expect(youthLock.get().isOn).toBe(true);
  expect(youthOf(sandbox.world, student).used).toBe(0);
  await minutesPass(1);
  // Only the latest minute is counted. The ten whose reports were dropped are not made up for
  // later.
  expect(youthOf(sandbox.world, student).used).toBe(60);
});

test.each([{}, null, { enabled: null, locked: null }, 'ok'])(
  'an answer that says nothing about the limits, such as %j, changes nothing',
  async (body) => {
    await signIn();
    const before = youthLock.get();
    sandbox.fault({ path: '/api/youth/*', status: 200, body });
    await refreshYouth();
    await minutesPass(3);
    expect(youthLock.get()).toMatchObject({
      isOn: true,
      settings: before.settings,
      remainingSeconds: before.remainingSeconds,
    });

    sandbox.clearFaults();
    await refreshYouth();
    // The counterpart: an explicit `locked: false` does switch the mode off, so the checks above
    // don't pass merely because replies are ignored.
    sandbox.fault({ path: '/api/youth/usage', body: { locked: false } });
    await minutesPass(1);
    expect(youthLock.get().isOn).toBe(false);
  },
);

test('a request that hangs is given up in time for the next minute', async () => {
  await signIn();
  const ended = jest.fn();
  // Never answers, and ends only when the caller's signal aborts it.
  global.fetch = (_, init) =>
    new Promise((_answer, fail) =>
      init?.signal?.addEventListener('abort', () => {
        ended();
        fail(new Error('Aborted'));
      }),
    );
  await minutesPass(1);
  // The request went out as the minute ended and may take 20 seconds: at 19 it still waits, at 20
  // it is aborted.
  jest.advanceTimersByTime(19_000);
  expect(ended).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1_000);
  expect(ended).toHaveBeenCalledTimes(1);
});

test('a look at the settings neither restarts the running minute nor takes its place', async () => {
  await signIn();
  // Six looks, 20 seconds apart, make two minutes. If each look started the minute anew, none
  // would ever be over and nothing would be counted.
  for (let look = 0; look < 6; look += 1) {
    jest.advanceTimersByTime(20_000);
    await answers();
    await refreshYouth();
  }
  expect(youthOf(sandbox.world, student).used).toBe(120);

  sandbox.fault({ path: '/api/youth/settings', status: 500, times: 3 });
  await refreshYouth();
  await minutesPass(2);
  // Two more minutes on top of the 120 seconds: use is still reported while the settings can't be
  // read.
  expect(youthOf(sandbox.world, student).used).toBe(240);
});

test('a clock that is set back stops no minute', async () => {
  await signIn();
  // Seven hours back for `Date`, but `performance.now()`, by which `nextAt` is set, runs on.
  jest.setSystemTime(new Date('2026-03-02T09:00:00'));
  await refreshYouth();
  await minutesPass(2);
  expect(youthOf(sandbox.world, student).used).toBe(120);
});

test('what changed on the server holds at once, or as soon as it can be read', async () => {
  await signIn({ enabled: false, pin: null });
  expect(youthLock.get()).toMatchObject({ isOn: false, nextAt: null });

  // Limited to GET, because the change itself is sent to the same path and has to succeed.
  sandbox.fault({ path: '/api/youth/settings', method: 'GET', status: 500, times: 1 });
  await changeYouthMode({ action: 'enable', pin: '1234' });
  await minutesPass(1);
  expect(youthLock.get().isOn).toBe(true);

  await changeYouthMode({ action: 'disable', pin: '1234' });
  expect(youthLock.get().isOn).toBe(false);
});

test('a late answer restores neither an old lock nor another person', async () => {
  await signIn({ daily_minutes: 1 });
  // This reply is on its way when the mode is switched off, and still says locked when it arrives
  // a second later.
  sandbox.fault({ path: '/api/youth/usage', delayMs: 1_000, body: { locked: true, reason: 'daily_limit' } });
  jest.advanceTimersByTime(60_000);
  await changeYouthMode({ action: 'disable', pin: '1234' });
  await answers();
  jest.advanceTimersByTime(1_000);
  await answers();
  expect(youthLock.get()).toMatchObject({ isOn: false, reason: '' });

  sandbox.fault({ path: '/api/youth/settings', delayMs: 1_000 });
  const reading = refreshYouth();
  await answers();
  // Watching ends while the settings are being read. Their late arrival must leave the lock
  // unknown, or the next person would inherit it.
  stopWatching();
  jest.advanceTimersByTime(1_000);
  await answers();
  await reading;
  expect(youthLock.get()).toMatchObject({ isOn: null, settings: null, nextAt: null });
});

test('settings from before a change do not come back, even while the new ones can not be read', async () => {
  await signIn({ enabled: false, pin: null });
  const before = { enabled: false };
  sandbox.fault({ path: '/api/youth/settings', method: 'GET', delayMs: 1_000, body: before, times: 1 });
  const looking = refreshYouth();
  // The slow read has to take up the first fault before the second is set. Otherwise the read
  // after the change could get the old answer.
  await answers();
  sandbox.fault({ path: '/api/youth/settings', method: 'GET', status: 500, times: 1 });
  await changeYouthMode({ action: 'enable', pin: '1234' });
  jest.advanceTimersByTime(1_000);
  await looking;
  await minutesPass(1);
  expect(youthLock.get().isOn).toBe(true);
});

test('only time in front counts, and a return asks at once', async () => {
  await signIn();
  asked = [];
  tellAppState('background');
  await minutesPass(30);
  expect(asked).toEqual([]);

  tellAppState('active');
  await answers();
  expect(asked).toEqual(['usage']);
  await minutesPass(1);
  expect(asked).toEqual(['usage', 'usage']);

  // The whole day is used up, so the next report closes the app. From then on no minutes count,
  // and a return asks for the settings instead of reporting use.
  youthOf(sandbox.world, student).used = 24 * 3600;
  await minutesPass(1);
  asked = [];
  tellAppState('active');
  await answers();
  expect(asked).toEqual(['settings']);
});

test('an exemption that has not arrived yet is told, and ends with its lock', async () => {
  // It is 16:00, inside this curfew, so the app is closed from the start.
  await signIn({ curfew: { start: '15:00', end: '17:00' } });
  sandbox.fault({ path: '/api/youth/settings', status: 500, times: 1 });
  await exemptFromCurfew('1234');
  // The exemption was accepted but the settings could not be read: the old reason still stands,
  // and `exempted` tells that permission was given.
  expect(youthLock.get()).toMatchObject({ reason: 'curfew', exempted: true });
  await minutesPass(1);
  // The new settings clear the reason, and a changed reason also clears `exempted`. So the curfew
  // that returns at 16:31 is not taken for an exempted one.
  expect(youthLock.get()).toMatchObject({ reason: '', exempted: false });
  await minutesPass(30);
  expect(youthLock.get()).toMatchObject({ reason: 'curfew', exempted: false });
});

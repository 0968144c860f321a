import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';

const device = jest.requireActual('@react-native-async-storage/async-storage');
const sandbox = createSandbox();
const path = '/api/dist/withdrawals';
const failNext = (fault: object) => sandbox.fault({ path, method: 'POST', times: 1, ...fault });
let app: typeof import('./withdrawal');
let partner: typeof import('./client');

/** A start of the app on the same phone: what it held in memory is gone. */
async function startApp() {
  jest.resetModules();
  jest.doMock('@react-native-async-storage/async-storage', () => device);
  global.fetch = phoneFetch(sandbox, '13800000004');
  app = jest.requireActual('./withdrawal');
  partner = jest.requireActual('./client');
  await app.recallSending('dist');
}

const idOfNewest = async () => (await app.fetchNewest('dist'))?.id;
const amounts = async () =>
  (await partner.fetchWithdrawals('dist')).items
    .filter(({ status }) => status === 'pending')
    .map(({ amount_cents }) => amount_cents);

beforeEach(async () => {
  await device.clear();
  await startApp();
  await partner.bindAlipay('dist', 'hao@example.com', '陈浩');
});

test('whoever had no clear answer sees the newest request before another goes out, also after a new start', async () => {
  for (const fault of [{ drop: true }, { status: 500 }, { status: 524 }, { status: 408 }]) {
    failNext(fault);
    expect(await app.requestWithdrawal('dist', 3000, await idOfNewest())).toBe('unclear');
  }
  // This time it had arrived.
  await partner.applyWithdraw('dist', 3000);
  await startApp();
  expect(await app.requestWithdrawal('dist', 3000)).toBe('newer');
  expect(await app.requestWithdrawal('dist', 3000, 'w1')).toBe('newer');
  const newest = await idOfNewest();
  sandbox.fault({ path, method: 'GET', times: 1, status: 502 });
  await expect(app.requestWithdrawal('dist', 3000, newest)).rejects.toMatchObject({
    status: 502,
  });
  expect(await amounts()).toEqual([3000]);
  // A refusal says nothing about the request before.
  await expect(app.requestWithdrawal('dist', 500, newest)).rejects.toMatchObject({ status: 400 });
  expect(app.sendingOf('dist')).toBe('unclear');

  expect(await app.requestWithdrawal('dist', 1100, await idOfNewest())).toBe('accepted');
  expect(await app.requestWithdrawal('dist', 1200)).toBe('accepted');
  expect(await amounts()).toEqual([1200, 1100, 3000]);
});

test('a refused request was not accepted, and a late answer settles one that seemed lost', async () => {
  await expect(app.requestWithdrawal('dist', 500)).rejects.toMatchObject({ status: 400 });
  expect(app.sendingOf('dist')).toBe('none');

  jest.useFakeTimers();
  let answer = () => undefined as void;
  const { fetch } = global;
  global.fetch = async (...request) => {
    await new Promise<void>((resolve) => (answer = resolve));
    return fetch(...request);
  };
  const late = app.requestWithdrawal('dist', 2000);
  expect(app.sendingOf('dist')).toBe('underway');
  await jest.advanceTimersByTimeAsync(30_000);
  expect(app.sendingOf('dist')).toBe('unclear');
  jest.useRealTimers();
  answer();
  expect(await late).toBe('accepted');
  expect(app.sendingOf('dist')).toBe('none');
  await startApp();
  expect(app.sendingOf('dist')).toBe('none');
});

import { createWatch } from './smallPages';

const ask = jest.fn();
const reload = jest.fn();

beforeEach(() => jest.useFakeTimers().clearAllMocks());
afterEach(() => jest.useRealTimers());

test('a page that stops answering is loaded again without the small page that ran last', () => {
  const watch = createWatch();
  watch.begin('calm', ask, reload);
  watch.begin('endless', ask, reload);
  for (let second = 0; second < 60; second += 2) {
    jest.advanceTimersByTime(2000);
    watch.hear(true);
  }
  expect(reload).not.toHaveBeenCalled();
  jest.advanceTimersByTime(60_000);
  expect(reload).toHaveBeenCalledTimes(1);
  expect(watch.closed).toEqual(['endless']);
});

test('nothing is asked where no small page runs, and nothing is blamed after a sleep', () => {
  const watch = createWatch();
  watch.begin('calm', ask, reload);
  jest.setSystemTime(Date.now() + 3_600_000);
  jest.advanceTimersByTime(2000);
  expect(reload).not.toHaveBeenCalled();
  watch.hear(false);
  ask.mockClear();
  jest.advanceTimersByTime(60_000);
  expect(ask).not.toHaveBeenCalled();
});

test('a small page for which the phone ended all is not opened again', () => {
  const watch = createWatch();
  watch.begin('greedy', ask, reload);
  watch.lose();
  expect(watch.closed).toEqual(['greedy']);
  watch.begin('calm', ask, reload);
  jest.setSystemTime(Date.now() + 3_600_000);
  watch.lose();
  expect(watch.closed).toEqual(['greedy']);
});

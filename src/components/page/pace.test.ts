import { createPace } from './pace';

afterEach(() => jest.useRealTimers().restoreAllMocks());

test.each([
  [1, 'on nearly every frame', 300],
  [100, 'for a quarter of the time', 23],
])('news that take %i ms to show are shown %s', (duration, _, least) => {
  jest.useFakeTimers();
  let now = 0;
  jest.spyOn(performance, 'now').mockImplementation(() => now);
  const pace = createPace();
  const shown: number[] = [];
  const pass = (time: number) => {
    now += time;
    jest.advanceTimersByTime(time);
  };
  let news = 0;
  while (now < 10_000) {
    news += 1;
    const piece = news;
    const cancel = pace(() => {
      shown.push(piece);
      now += duration;
    });
    pass(20);
    if (now < 10_000) cancel();
  }
  pass(1000);
  expect(shown.length).toBeGreaterThanOrEqual(least);
  expect(shown.length * duration).toBeLessThanOrEqual(now / 4);
  expect(shown.at(-1)).toBe(news);
});

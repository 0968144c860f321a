import { follow, pause } from './follow';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Answers with one of these after the other; an error is thrown. */
function job(...answers: (number | Error)[]) {
  const read = jest.fn(async () => {
    const answer = answers.shift() ?? 100;
    if (answer instanceof Error) throw answer;
    return answer;
  });
  const seen: (number | string)[] = [];
  return {
    seen,
    read,
    next: (percent: number) => {
      seen.push(percent);
      return percent === 100 ? null : 1000;
    },
    retry: (error: unknown): number | null => {
      seen.push(String(error));
      return 5000;
    },
  };
}

test('a job is asked about at its own pace until it ends, also after a failed question', async () => {
  const indexing = job(10, new Error('offline'), 60, 100);
  const end = follow(indexing);
  await jest.advanceTimersByTimeAsync(1000);
  expect(indexing.seen).toEqual([10, 'Error: offline']);
  await jest.advanceTimersByTimeAsync(4999);
  expect(indexing.read).toHaveBeenCalledTimes(2);
  await jest.advanceTimersByTimeAsync(1001);
  await end;
  expect(indexing.seen).toEqual([10, 'Error: offline', 60, 100]);
});

test('a slow answer holds up the next question, and one that comes after the end is dropped', async () => {
  const leaving = new AbortController();
  const slow = job(10, 20);
  const read = jest.fn(async () => {
    await pause(3000);
    return slow.read();
  });
  const end = follow({ ...slow, read, signal: leaving.signal });
  await jest.advanceTimersByTimeAsync(4500);
  expect(read).toHaveBeenCalledTimes(2);
  leaving.abort();
  await jest.advanceTimersByTimeAsync(3000);
  await end;
  expect(slow.seen).toEqual([10]);
  expect(jest.getTimerCount()).toBe(0);
});

test('it gives up after so many questions, or when a failure says so', async () => {
  const endless = job(1, new Error('offline'), 3, 4);
  const end = follow({ ...endless, limit: 3 });
  await jest.advanceTimersByTimeAsync(60_000);
  await end;
  expect(endless.seen).toEqual([1, 'Error: offline', 3]);

  const gone = job(1, new Error('unknown job'), 3);
  void follow({ ...gone, retry: () => null });
  await jest.advanceTimersByTimeAsync(60_000);
  expect(gone.read).toHaveBeenCalledTimes(2);
});

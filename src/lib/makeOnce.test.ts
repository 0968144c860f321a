import { RequestError } from '@/lib/http';

import { makeOnce } from './makeOnce';

test('what was made without anybody hearing of it is found before it is made again', async () => {
  const there: string[] = [];
  const answers: (() => void)[] = [];
  const make = makeOnce(
    async (name: string) => {
      answers.shift()?.();
      there.push(name);
      if (answers.length > 0) answers.shift()?.();
      return name;
    },
    async (name) => there.find((one) => one === name),
  );
  const fail = (status: number) => () => {
    throw new RequestError('', { status });
  };
  const arrives = () => undefined;

  answers.push(arrives, fail(0));
  await expect(make('Book')).rejects.toThrow();
  expect(await make('Book')).toBe('Book');
  expect(there).toEqual(['Book']);

  // It did not arrive, and then it was refused: nothing is looked for after that.
  answers.push(fail(502));
  await expect(make('Path')).rejects.toThrow();
  answers.push(fail(409));
  await expect(make('Path')).rejects.toThrow();
  await make('Book');
  expect(there).toEqual(['Book', 'Book']);
});

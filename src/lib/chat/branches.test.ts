import { buildVisiblePath, persistedBranchSelections } from './branches';
import { message } from './fixtures';

const shown = (...args: Parameters<typeof buildVisiblePath>) =>
  buildVisiblePath(...args).messages.map(({ id }) => id);

test('the newest branch shows, unless another is chosen', () => {
  const messages = [message(1), message(3, 1), message(2, 1), message(4, 2)];
  const { messages: path, siblingsByMessageId } = buildVisiblePath(messages);
  expect(path.map(({ id }) => id)).toEqual([1, 3]);
  expect([...siblingsByMessageId]).toEqual([[3, { total: 2, index: 2, siblingIds: [2, 3], parentId: 1 }]]);
  expect(shown(messages, { 1: 2 })).toEqual([1, 2, 4]);
  expect(shown(messages, { 1: 99 })).toEqual([1, 3]);
  expect(shown([message(1), message(-5, 1), message(7, 1), message(-6, 1)])).toEqual([1, -6]);
});

test('answers to a quiz make no branch, unless the conversation goes on below them', () => {
  const record = (id: number, parent: number) => message(id, parent, { content: '[Quiz Performance]' });
  const quiz = [message(1), message(2, 1), record(3, 2), record(4, 3)];
  expect(shown(quiz)).toEqual([1, 2, 3, 4]);
  // The first of them may have been chosen when it was still taken for a branch.
  const { messages, siblingsByMessageId } = buildVisiblePath([...quiz, message(5, 2)], { 2: 3 });
  expect([messages.map(({ id }) => id), siblingsByMessageId.size]).toEqual([[1, 2, 3, 4, 5], 0]);
  expect(shown([message(1), record(2, 1), record(3, 2), message(4, 1)])).toEqual([1, 2, 3, 4]);

  const both = [...quiz, message(5, 2), message(6, 4)];
  expect([shown(both), shown(both, { 2: 3 })]).toEqual([
    [1, 2, 5],
    [1, 2, 3, 4, 6],
  ]);
});

test('notices and lost questions stand beside the conversation', () => {
  const notice = message(-9, -8, { role: 'system' });
  const lost = message(-8, 1, { metadata: { unsaved: true } });
  const { messages, siblingsByMessageId } = buildVisiblePath([message(1), message(2, 1), lost, notice]);
  expect(messages.map(({ id }) => id)).toEqual([1, -8, -9, 2]);
  expect(siblingsByMessageId.size).toBe(0);
  expect(shown([notice])).toEqual([]);
});

test.each([
  ['none at all', [], []],
  ['a ring', [message(1, 2), message(2, 1)], [1, 2]],
  ['a missing beginning', [message(6, 5), message(5, 4), message(9, 8)], [5, 6]],
])('broken conversations still show: %s', (_, messages, path) => expect(shown(messages)).toEqual(path));

test('only saved messages are kept as choices', () => {
  expect(persistedBranchSelections({ a: 0, b: -5, c: 2.5, d: 12 })).toEqual({ d: 12 });
});

import { freeBotId, freeId, slugify, soulIdOf } from './ids';

test.each([
  ['Math Teacher', 'math-teacher'],
  ['--Hello, World!--', 'hello-world'],
  ['我的AI导师', 'ai'],
  ['数学', 'bot-00hr7a'],
  ['物理老师小王', 'bot-1ojumtc'],
])('%s is known as %s', (name, id) => expect(slugify(name)).toBe(id));

test('an id that is taken, or is an address, gets a number', () => {
  expect(freeBotId('语文A', ['a', 'a-2'])).toBe('a-3');
  expect(['Create', 'souls', 'Recent'].map((name) => freeBotId(name, []))).toEqual([
    'create-2',
    'souls-2',
    'recent-2',
  ]);
  expect(freeId(soulIdOf('My Tutor!', 0), [])).toBe('my-tutor');
  expect(freeId(soulIdOf('耐心', 1700), ['soul-1700'])).toBe('soul-1700-2');
});

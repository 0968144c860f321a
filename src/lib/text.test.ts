import { cut, initial } from './text';

test.each([
  ['a short text stays', 'kite', 4, 'kite'],
  ['a long text ends in an ellipsis', '今天学什么', 2, '今天…'],
  ['line breaks count', 'a\nbc', 2, 'a\n…'],
  ['a letter keeps its marks', 'e\u0301te\u0301', 1, 'e\u0301…'],
  ['a rare Chinese character is one', '𠮷野家', 1, '𠮷…'],
  ['a family is one', '👨‍👩‍👧‍👦 home', 1, '👨‍👩‍👧‍👦…'],
  ['so are skin tones, hearts, keycaps', '👍🏽❤️1️⃣x', 3, '👍🏽❤️1️⃣…'],
  ['and flags', '🇨🇳🇬🇧🏴󠁧󠁢󠁳󠁣󠁴󠁿!', 3, '🇨🇳🇬🇧🏴󠁧󠁢󠁳󠁣󠁴󠁿…'],
  ['half a character does no harm', 'a\uD83Db', 2, 'a\uD83D…'],
])('%s', (_, text, count, expected) => {
  expect(cut(text, count)).toBe(expected);
});

test('an avatar shows the first character of a name, or a question mark', () => {
  expect(['  lily', '王芳', '🧑‍🚀 Max', '  ', undefined].map(initial)).toEqual(['L', '王', '🧑‍🚀', '?', '?']);
});

/*
 * Checks how raw definitions, typed answers and lists of banks become what a learner sees or is
 * graded on. The definition, confusable and spelling cases run as tables whose rows hold the input
 * and the expected result; the others build small records by hand and pass them straight in.
 */
import { chosenBank, groupBanks } from './banks';
import type { WordBank } from './client';
import { menuQuestion } from './fixtures';
import { answerKeyText, isRightOption, spellCorrect } from './grading';
import { cleanDef, formatConfusable, splitAt } from './wordTexts';

// Only the first line with text counts, and parts of speech written in it give way to the label. A
// text of 80 characters stays whole, while 81 become 79 and an ellipsis, 80 again. An emoji counts
// as one character though it fills two UTF-16 units, so cutting by string length would fail the
// last row.
test.each([
  ['n. 苹果\n树', 'n', 'n. 苹果'],
  ['\r\n  n. v. 旅行 ; \t旅程\r\n', ' n. ', 'n. 旅行 ; 旅程'],
  ['', undefined, ''],
  ['a'.repeat(80), '', 'a'.repeat(80)],
  ['a'.repeat(81), '', `${'a'.repeat(79)}…`],
  ['😀'.repeat(81), '', `${'😀'.repeat(79)}…`],
])('the definition %j with the label %j reads %j', (definition, pos, line) => {
  expect(cleanDef(definition, pos)).toBe(line);
});

// A null note falls through to the next field, but an empty one counts as given, so "zh" is not
// used. The record in single quotes is no JSON and is read by pattern. The last word has 42
// characters, one more than the pattern allows.
test.each<[unknown, ReturnType<typeof formatConfusable>]>([
  [' Affect ', { w: 'affect', note: '' }],
  [
    { target: 'Trip', note: null, distinction: ' short ' },
    { w: 'trip', note: 'short' },
  ],
  [
    { word: 'trip', note: '', zh: '旅行' },
    { w: 'trip', note: '' },
  ],
  ['{"word": "effect", "note": "a noun"}', { w: 'effect', note: 'a noun' }],
  ["{'word': 'affect', 'note': 'it\\'s a verb'}", { w: 'affect', note: "it's a verb" }],
  ['', null],
  [null, null],
  [7, null],
  ['影响', null],
  ['-less', null],
  [`a${'b'.repeat(41)}`, null],
])('the easily confused %j is read', (entry, read) => expect(formatConfusable(entry)).toEqual(read));

test('a word is found in its sentence, whatever signs it holds', () => {
  expect(splitAt('Menus: the MENU.', 'menu')).toEqual(['', 'Menu', 's: the ', 'MENU', '.']);
  // Unescaped, the brackets would form a group, and the pieces would be "Is it (", "ok", "ok" and
  // ")?".
  expect(splitAt('Is it (ok)?', '(ok)')).toEqual(['Is it ', '(ok)', '?']);
  expect(splitAt('Fine', '')).toEqual(['Fine']);
});

// One missing, extra or wrong letter is forgiven. Two swapped letters count as two mistakes, and a
// blank is wrong even for an answer of one letter.
test.each([
  ['recieve', 'receive', false],
  ['recive', 'receive', true],
  ['receeive', 'receive', true],
  ['receave', 'receive', true],
  ['ＡＰＰＬＥ　', 'apple', true],
  ['apple', ' Apple', true],
  ['aple pie', 'apple pies', false],
  [' ', 'a', false],
  ['a', '', true],
])('%j typed for %j is right: %s', (typed, answer, right) => expect(spellCorrect(typed, answer)).toBe(right));

test('an option is compared with the word or with its meaning', () => {
  const question = { ...menuQuestion, question_type: 'form_pick' };
  const meaning = question.definition_zh;
  expect([isRightOption(question, ' MENU'), isRightOption(question, meaning)]).toEqual([true, false]);
  const heard = { ...question, question_type: 'audio_pick' };
  expect([isRightOption(heard, `${meaning} `), isRightOption(heard, 'menu')]).toEqual([true, false]);
  expect([answerKeyText(question), answerKeyText(heard)]).toEqual(['menu', '菜单']);
});

test('banks stand in runs of a group, and the stored one is chosen as long as it exists', () => {
  const bank = (id: number, type: string, grp = '', default_pick = false): WordBank => {
    return {
      id,
      type,
      grp,
      default_pick,
      title: '',
      slug: '',
      word_count: 1,
      learned: undefined,
      mastered: 0,
    };
  };
  const banks = [
    bank(1, 'scene', 'a'),
    bank(2, 'standard', 'x'),
    bank(3, 'scene', 'a'),
    bank(4, 'scene', 'b'),
  ];
  // Bank 2 is of another type and doesn't break the run of 1 and 3. Bank 5 comes after "b", so it
  // opens a second run "a".
  const groups = groupBanks([...banks, bank(5, 'scene', 'a')], 'scene');
  expect(groups.map(({ label, banks }) => [label, banks.length])).toEqual([
    ['a', 2],
    ['b', 1],
    ['a', 1],
  ]);
  expect(groupBanks(banks, 'standard')).toMatchObject([{ label: '' }]);

  expect(chosenBank(banks, '3')?.id).toBe(3);
  // An id that is gone falls back to the standard bank, not to the first in the list.
  expect(chosenBank(banks, '99')?.id).toBe(2);
  // A default pick goes before the standard bank, even from the end of the list.
  expect(chosenBank([...banks, bank(6, 'subject', '', true)], null)?.id).toBe(6);
  expect(chosenBank([bank(7, 'scene')], null)?.id).toBe(7);
  expect(chosenBank([], '3')).toBeUndefined();
});

import {
  buildExamConfig,
  changeExamForm,
  changeTypeCount,
  DEFAULT_EXAM_FORM as blank,
  fillFrom,
  formFrom,
  normalizeKbRefs,
  rebalanceCounts,
  validateExamForm,
} from './form';

test.each([
  [['choice'], 10, {}, {}],
  [['choice', 'concept', 'written'], 2, {}, { choice: 1, concept: 1, written: 1 }],
  [['choice', 'concept', 'written'], 10, {}, { choice: 4, concept: 3, written: 3 }],
  [['choice', 'written'], 9, { choice: 2.7, written: 7.9 }, { choice: 2, written: 7 }],
  [['choice', 'written'], 10, { choice: 2.7, written: 7.9 }, { choice: 5, written: 5 }],
  [['choice', 'written'], 10, { choice: 0, written: 10 }, { choice: 5, written: 5 }],
] as const)('%j share %i questions', (types, total, counts, expected) => {
  expect(rebalanceCounts(types, total, counts)).toEqual(expected);
});

test('one more of a type is one more on the paper, up to what it holds', () => {
  const two = changeExamForm(blank, { question_types: ['choice', 'written'] });
  const more = changeTypeCount(two, 'choice', 6);
  expect(more).toMatchObject({ num_questions: 11, per_type_counts: { choice: 6, written: 5 } });
  const full = changeExamForm(two, { num_questions: 25 });
  expect(changeTypeCount(full, 'choice', 14)).toBe(full);
  expect(changeExamForm(more, { question_types: ['choice'] })).toMatchObject({
    num_questions: 11,
    per_type_counts: {},
  });
});

test('what the server gets is within its limits', () => {
  expect(validateExamForm({ ...blank, num_questions: 30 })).toEqual([
    'exam.error.prompt_required',
    'exam.error.count_max',
  ]);
  const long = 'x'.repeat(121);
  expect(normalizeKbRefs([' a ', long, 'a', '', 3, 'b', 'c', 'd', 'e', long])).toEqual({
    refs: ['a', '3', 'b', 'c', 'd'],
    droppedLong: 1,
  });
  const form = { ...blank, prompt: ' P ', num_questions: 40, duration_min: 5, difficulty: 'auto' };
  const config = buildExamConfig(form, 'parent');
  expect(config).toMatchObject({
    prompt: 'P',
    num_questions: 25,
    duration_min: 10,
    difficulty: '',
    flow: 'review',
  });
  expect(config).not.toHaveProperty('kb_refs');
  expect(formFrom({ ...config, question_types: ['written', 'choice', 'odd'] })).toMatchObject({
    num_questions: 25,
    question_types: ['written', 'choice'],
  });
});

test.each([
  ['nothing', {}, {}],
  ['the words and the time', { prompt: 'Mine', duration_min: 45 }, { prompt: 'Mine', duration_min: 45 }],
  ['the number', { num_questions: 12 }, { num_questions: 12, per_type_counts: { choice: 6, written: 6 } }],
  ['one type', { question_types: ['concept'] }, { question_types: ['concept'], per_type_counts: {} }],
  [
    'several types',
    { question_types: ['concept', 'choice'] },
    {
      question_types: ['concept', 'choice'],
      num_questions: 10,
      per_type_counts: { concept: 5, choice: 5 },
    },
  ],
] as const)('an earlier paper fills in what is left where someone has changed %s', (_, changes, expected) => {
  const first = { ...blank, grade: 'Grade 8' };
  const earlier = {
    prompt: 'Fractions',
    grade: 'Grade 7',
    subject: 'Maths',
    num_questions: 20,
    difficulty: 'hard',
    question_types: ['choice', 'written'] as const,
    per_type_counts: { choice: 15, written: 5 },
    duration_min: 120,
  };
  expect(fillFrom(earlier, changeExamForm(first, changes), first)).toEqual({ ...earlier, ...expected });
});

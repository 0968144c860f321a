import { buildQuizWSConfig, DEFAULT_QUIZ_CONFIG, typeCounts, type QuizConfig } from './settings';

test.each<[string, Partial<QuizConfig>, number[], object]>([
  ['types without counts share the questions', { question_types: ['choice', 'coding'] }, [2, 1], {}],
  [
    'each type gets one at least',
    { question_types: ['choice', 'coding', 'concept', 'written'] },
    [1, 1, 1, 1],
    {},
  ],
  [
    'counts that add up are sent',
    { question_types: ['choice', 'coding'], per_type_counts: { choice: 1, coding: 2, written: 9 } },
    [1, 2],
    { choice: 1, coding: 2 },
  ],
  [
    'counts that do not add up are left to the tutor',
    { question_types: ['choice', 'coding'], per_type_counts: { choice: 2, coding: 2 } },
    [2, 2],
    {},
  ],
  ['one type needs no counts', { question_types: ['choice'], per_type_counts: { choice: 3 } }, [3], {}],
])('%s', (_, change, counts, sent) => {
  const config = { ...DEFAULT_QUIZ_CONFIG, ...change };
  expect(typeCounts(config)).toEqual(counts);
  expect(buildQuizWSConfig(config)).toMatchObject({
    difficulty: '',
    num_questions: 3,
    per_type_counts: sent,
  });
});

import { buildQuizWSConfig, DEFAULT_QUIZ_CONFIG, typeCounts, type QuizConfig } from './settings';

test.each<[string, Partial<QuizConfig>, object, object]>([
  [
    'types without counts share the questions',
    { question_types: ['choice', 'coding'] },
    { choice: 2, coding: 1 },
    {},
  ],
  [
    'each type gets one at least',
    { question_types: ['choice', 'coding', 'concept', 'written'] },
    { choice: 1, coding: 1, concept: 1, written: 1 },
    {},
  ],
  [
    'counts that add up are sent, and those of types that were taken out wait for them',
    { question_types: ['choice', 'coding'], per_type_counts: { choice: 1, coding: 2, written: 9 } },
    { choice: 1, coding: 2, written: 9 },
    { choice: 1, coding: 2 },
  ],
  [
    'counts that do not add up are left to the tutor',
    { question_types: ['choice', 'coding'], per_type_counts: { choice: 2, coding: 2 } },
    { choice: 2, coding: 2 },
    {},
  ],
  [
    'one type needs no counts',
    { question_types: ['choice'], per_type_counts: { choice: 3 } },
    { choice: 3 },
    {},
  ],
])('%s', (_, change, counts, sent) => {
  const config = { ...DEFAULT_QUIZ_CONFIG, ...change };
  expect(typeCounts(config)).toEqual(counts);
  expect(buildQuizWSConfig(config)).toMatchObject({
    difficulty: '',
    num_questions: 3,
    per_type_counts: sent,
  });
});

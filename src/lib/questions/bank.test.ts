/*
 * Checks that a scope from an address, the filters, the search and the sorting are merged into one
 * filter for the server.
 */
import { buildQuestionBankFilter, scopeNamed } from './bank';

test.each([
  ['wrong', { is_correct: false }],
  ['unresolved', { is_correct: false, resolved: false }],
  ['bookmarked', { bookmarked: true }],
  ['uncategorized', { uncategorized: true }],
  ['category', {}],
  [undefined, {}],
])('an address with the scope %j asks for %j', (name, filter) => {
  // What is off stays in the result as empty text; the client leaves it out of the address later.
  const off = { source: '', material_id: '', score_trend: '', mastery_path_id: '', search: '' };
  expect(buildQuestionBankFilter(scopeNamed(name), '', 'recent')).toEqual({
    ...off,
    ...filter,
    sort: 'recent',
  });
});

test('a set, the filters, a search and a learning path go together', () => {
  const filters = { source: 'quiz', materialId: 'm1', scoreTrend: 'new' };
  // Without `as const` the kind would widen to string and no longer fit the scope type.
  const set = { kind: 'category', categoryId: 7 } as const;
  expect(buildQuestionBankFilter(set, 'line', 'oldest', filters, 'p1')).toEqual({
    category_id: 7,
    source: 'quiz',
    material_id: 'm1',
    score_trend: 'new',
    mastery_path_id: 'p1',
    search: 'line',
    sort: 'oldest',
  });
});

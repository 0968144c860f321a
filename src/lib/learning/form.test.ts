/*
 * Checks that a form survives being stored as JSON and opens at a step it can show.
 */
import { newPathForm, readPathForm, type PathForm } from './form';
import { newOutline } from './outline';

/**
 * The colour is no field of the type; it has to come back all the same.
 */
const modules = [
  { id: 'm1', name: 'Halves', color: 'blue', knowledge_points: [{ id: 'm1-1', name: 'Cakes' }] },
];
const form: PathForm = {
  step: 'outline',
  goal: 'Fractions',
  name: 'My path',
  emoji: '📐',
  materials: { ...newPathForm.materials, books: [{ key: 'b1', label: 'Book', excerpt: '' }] },
  questions: [{ id: 'q1', question: 'How long?', kind: 'choice', options: ['An hour'] }],
  answers: { q1: { option: 'An hour', note: 'a week', skipped: false } },
  told: ['An hour；a week'],
  outline: newOutline(
    { title: 'Parts', description: 'Of a whole', modules, missing: ['a.pdf'] },
    'Fractions',
  ),
};
const reopened = (left: PathForm) => readPathForm(JSON.parse(JSON.stringify(left)));

test('a form that was left open is there again, at a step that has something to show', () => {
  expect(reopened(form)).toEqual(form);
  // Without an outline its step would be empty, so the form falls back to the interview, or to the
  // method if there are no questions either.
  const unfinished = { ...form, outline: null };
  expect(reopened(unfinished).step).toBe('interview');
  expect(reopened({ ...unfinished, questions: [] }).step).toBe('method');
});

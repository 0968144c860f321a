import { draftFromPaper, isUsableDraft } from './editor';

const question = { question_type: 'choice', score: 5, question_id: '', difficulty: '', options: null };
const paper = {
  title: '',
  grade: '',
  subject: '',
  header_fields: [],
  duration_min: undefined,
  total_score: undefined,
  sections: [
    {
      title: '',
      instruction: '',
      question_type: '',
      score_per_question: 0,
      questions: [
        { ...question, number: 1, question: 'One?' },
        { ...question, number: 2, question: 'Two?' },
      ],
    },
  ],
};

test('a draft comes back only if it still has the questions of the paper', () => {
  const loaded = draftFromPaper(paper);
  const slot = { question: 'Edited', options: null, difficulty: 'hard' };
  expect(isUsableDraft({ 1: slot, 2: slot }, loaded)).toBe(true);
  const others = [null, 'text', {}, { 1: slot }, { 1: slot, 2: slot, 3: slot }, { 1: slot, 3: slot }];
  for (const other of [...others, { 1: slot, 2: { ...slot, question: 7 } }]) {
    expect(isUsableDraft(other, loaded)).toBe(false);
  }
});

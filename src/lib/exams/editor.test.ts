/*
 * Checks when a kept draft may replace the loaded one, and how composing a paper ends when the
 * answer to it gets lost. The second test composes one sandbox draft three times, and only the
 * last try reaches the server's own handler, so the failing tries have to come first.
 */
import { phoneForEachTest } from '../../../server/phone';
import { getExam, listExams } from './client';
import { composePaper, draftFromPaper, isUsableDraft } from './editor';

const phone = phoneForEachTest('13800000001');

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
  // The last of these has the right count but lacks question 2, so counting the slots is not
  // enough.
  const others = [null, 'text', {}, { 1: slot }, { 1: slot, 2: slot, 3: slot }, { 1: slot, 3: slot }];
  for (const other of [...others, { 1: slot, 2: { ...slot, question: 7 } }]) {
    expect(isUsableDraft(other, loaded)).toBe(false);
  }
});

test('a paper that was composed without an answer is composed, and of one that nobody can read nothing is said', async () => {
  const id = (await listExams()).items.find(({ status }) => status === 'draft')?.paper_id ?? '';
  const { paper } = await getExam(id);
  if (!paper) throw new Error('The draft is empty');
  const compose = () => composePaper(id, paper, draftFromPaper(paper));

  // Only the first request fails. The paper is then read, is still a draft, and the first error is
  // thrown on.
  phone.fetch.mockRejectedValueOnce(new TypeError('Network request failed'));
  await expect(compose()).rejects.toMatchObject({ status: 0, code: '' });
  // Two faults are needed: one for composing, one for reading the paper afterwards.
  phone.sandbox.fault({ path: '/api/exam-papers/*', status: 504, times: 2 });
  await expect(compose()).rejects.toMatchObject({ code: 'unheard' });

  const answer = phone.fetch.getMockImplementation();
  // The server does its work before the error is thrown, so the paper is composed though the app
  // never hears of it.
  phone.fetch.mockImplementationOnce(async (...request) => {
    await answer?.(...request);
    throw new TypeError('Network request failed');
  });
  await compose();
  expect(await getExam(id)).toMatchObject({ status: 'ready' });
});

/*
 * Reads exam papers from the sandbox server through the real client. The first test relies on the
 * papers the sandbox holds for this person; the others replace one reply with a sparse body to see
 * which defaults fill the gaps.
 */
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { getExam, listExams } from './client';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000001');

test('a person finds their own papers, a page at a time, and opens one', async () => {
  const { items, total } = await listExams({ limit: 2 });
  expect(items).toMatchObject([{ title: '', status: 'generating' }, { status: 'draft' }]);
  expect(total).toBe(5);
  expect((await listExams({ limit: 2, offset: 2 })).items.map(({ status }) => status)).toEqual([
    'failed',
    'ready',
  ]);

  const [writing, draft] = await Promise.all(items.map(({ paper_id }) => getExam(paper_id)));
  expect(writing?.paper).toBeNull();
  expect(draft?.paper).toMatchObject({
    total_score: 100,
    sections: [{ questions: [{ number: 1 }, {}, {}] }, {}],
  });
  // Questions are copied field by field, so whatever else the server sends with one stays out of
  // the app.
  expect(JSON.stringify(draft)).not.toContain('移项');
  await expect(getExam('triangles')).rejects.toMatchObject({ status: 404 });
});

test('a total that the server leaves out is unknown, not 0', async () => {
  sandbox.fault({ path: '/api/exam-papers', body: { items: null }, times: 1 });
  expect(await listExams()).toEqual({ items: [], total: undefined });
});

test('a sparse paper is read for what it holds', async () => {
  const questions = [
    { number: '7', question_type: 'choice', options: ['yes', 2], metadata: { question_id: 'q7' } },
  ];
  const path = '/api/exam-papers/p';
  sandbox.fault({
    path,
    body: { paper_id: 'p', paper: { sections: [{ questions }, { title: 'Empty' }] } },
    times: 1,
  });
  const { paper, created_at, config } = await getExam('p');
  expect([created_at, config, paper?.duration_min]).toEqual([undefined, null, undefined]);
  // The list of options becomes a record with the keys 0 and 1, and the number 2 becomes text. The
  // missing score reads as 0, which flattenExamQuestions takes as a sign to use the score of the
  // section.
  expect(paper?.sections).toMatchObject([
    { questions: [{ number: 7, options: { 0: 'yes', 1: '2' }, question_id: 'q7', score: 0 }] },
    { title: 'Empty', questions: [] },
  ]);

  // Sections that are no list make the whole paper null, not a paper without sections.
  sandbox.fault({ path, body: { paper_id: 'p', paper: { sections: {} } }, times: 1 });
  expect((await getExam('p')).paper).toBeNull();
});

import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { notebookEntry, fetchExamResult } from './result';
import {
  fetchStudentResources,
  getExamTask,
  listExamTasks,
  saveExamProgress,
  startExamTask,
  submitExamTask,
} from './tasks';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13800000001');

const path = '/api/student/exam-tasks';

test('a paper is found, begun, answered, handed in and marked', async () => {
  const [, , next] = await listExamTasks('pending');
  expect(next).toMatchObject({ title: '全等三角形小测', status: 'assigned', durationMin: 30, total: 2 });
  const id = next?.id ?? 0;
  await expect(saveExamProgress(id, { 1: 'D' })).rejects.toMatchObject({ code: 'not_started' });
  expect(await startExamTask(id)).toMatchObject({ status: 'in_progress', answers: {} });
  await saveExamProgress(id, { 1: 'D', 2: ' ' });
  const task = await getExamTask(id);
  expect(task.answers).toEqual({ 1: 'D' });

  await submitExamTask(id, { 1: 'D', 2: 'half of it' });
  await expect(submitExamTask(id, {})).rejects.toMatchObject({ code: 'locked' });
  expect(await fetchExamResult(id)).toMatchObject({ status: 'grading', retryAfter: 1 });
  const given = sandbox.world.school.assignments.find((one) => one.id === id);
  if (given?.task) given.task.marked_at = 1;
  const result = await fetchExamResult(id);
  expect(result).toMatchObject({ score: 75, maxScore: 100, rank: 1, perQuestion: [{}, { earned: 25 }] });
  expect((await listExamTasks('history'))[1]).toMatchObject({ id, scoreText: '75/100' });

  const [first] = result.perQuestion;
  expect(first && notebookEntry(task, first, 0)).toMatchObject({
    origin_ref: 'exam:triangles',
    question_id: '1',
    options: { A: 'SSS', D: 'SSA' },
    is_correct: true,
    material_title: '全等三角形小测',
  });
});

test('what is due first comes first, and of a paper only the last marks show', async () => {
  const read = async (status: 'pending' | 'history', rows: object[]) => {
    sandbox.fault({ path, body: { tasks: rows }, times: 1 });
    return (await listExamTasks(status)).map(({ id }) => id);
  };
  const open = { status: 'assigned' };
  const pending = [
    { ...open, id: 1, deadline_ts: 100 },
    { ...open, id: 2, deadline_ts: '50' },
    { ...open, id: 5 },
    { ...open, id: 4, deadline_ts: 0 },
    { id: 6, status: 'graded' },
  ];
  expect(await read('pending', pending)).toEqual([2, 1, 4, 5]);

  const graded = { status: 'graded', paper_id: 'p' };
  const history = [
    { ...graded, id: 1, graded_at: 10 },
    { ...graded, id: 2, graded_at: 20 },
    { id: 3, status: 'expired', paper_id: 'p' },
    { id: 4, status: 'graded', paper_title: 'No id' },
    { id: 5, status: 'graded', paper_title: 'No id' },
  ];
  expect(await read('history', history)).toEqual([2, 5, 3]);
});

test('resources come once each, the newest first', async () => {
  expect(await fetchStudentResources()).toMatchObject([{ kind: 'kb', teacherDisplay: '周老师' }]);
  const resources = [
    { id: 1, kind: 'book', resource_ref: 'b', created_at: 1 },
    { id: 2, kind: 'book', resource_ref: 'b', created_at: 9 },
    { id: 3, kind: 'video' },
    { id: 4, kind: 'kb' },
    { id: 5, kind: 'mastery', resource_ref: 'm', created_at: 5 },
  ];
  sandbox.fault({ path: '/api/student/resources', body: resources, times: 1 });
  expect((await fetchStudentResources()).map(({ id }) => id)).toEqual([5, 1, 4]);
});

test('a sparse paper is read for what it holds', async () => {
  const sections = [
    {
      question_type: 'concept',
      score_per_question: 2.5,
      questions: [{ score: 0 }, { question_type: 'written' }],
    },
    { questions: [{ number: 7, metadata: { question_id: ' x7 ' }, options: { A: null }, score: 3 }] },
  ];
  const answers = { q1: true, q2: '  ', x7: 3 };
  sandbox.fault({ path: `${path}/1`, body: { id: 1, paper: { sections }, answers }, times: 1 });
  const task = await getExamTask(1);
  expect(task.answers).toEqual({ q1: 'true', x7: '3' });
  expect(task.questions).toMatchObject([
    { qid: 'q1', no: 1, type: 'concept', objective: true, score: 2.5 },
    { qid: 'q2', no: 2, objective: false },
    { qid: 'x7', no: 7, options: [{ label: 'A', text: '' }], score: 3 },
  ]);
});

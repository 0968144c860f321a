import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { teacher, dom_hw } = texts;

test('a teacher finds out who needs help, and with what', async ({ page, sandbox, expectedErrors }) => {
  const person = personAt(page);
  const pupil = sandbox.world.school.pupils.find(({ user_id }) => user_id === 1005);
  Object.assign(pupil ?? {}, { real_name: '赵一鸣%20' });
  await person.enter('13800000002');
  await person.follow('/teacher');
  await page.getByRole('button', { name: /^Learning Reports/ }).click();
  const students = page.getByRole('button', { name: /Active|active/ });
  await expect(students).toHaveText([/^林小雨/, /^孙若曦/, /^赵一鸣.*Inactive 4d.*Stalled assignment/]);

  // The figures of a week never stand under the name of a month.
  expectedErrors.push(/502 .*reports/);
  sandbox.fault({ path: '/api/teacher/reports/overview', status: 502, times: 1 });
  await page.getByRole('radio', { name: person.read(teacher.last_30d) }).click();
  await expect(page.getByRole('alert')).toBeVisible();
  await expect(students).toHaveCount(0);
  await person.button(texts.common.retry).click();
  await page.getByRole('button', { name: /赵一鸣.*Active 2 of 30 days/ }).click();

  await expect(page.getByText('赵一鸣%20', { exact: true }).last()).toBeVisible();
  await expect(page.getByText(person.read(teacher.attention_title))).toBeVisible();
  const point = page.getByText('代入消元');
  await expect(point).toBeHidden();
  await page.getByRole('button', { name: '方程与应用题提高计划' }).click();
  await expect(point).toBeVisible();

  sandbox.fault({ path: '/api/teacher/reports/students/1005', body: { plans: [] }, times: 1 });
  await page.getByRole('radio', { name: person.read(teacher.last_30d) }).click();
  await expect(page.getByText(person.read(teacher.rail_no_plan)).filter({ visible: true })).toHaveCount(1);
  await expect(page.getByText(person.read(teacher.block_unavailable))).toHaveCount(3);

  await person.button(teacher.assign_for).click();
  await expect(page).toHaveURL(/assign\?student=1005/);

  // What stands above the report does not come.
  sandbox.fault({ path: '/api/teacher/reports/overview', delayMs: 60_000 });
  await page.goto('/teacher/reports/1005');
  await expect(page.getByText(person.read(teacher.privacy_note))).toBeVisible();
});

test('a teacher reads how a paper turned out, question by question', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const person = personAt(page);
  await person.enter('13800000002');
  await person.follow('/teacher');
  await page.getByRole('button', { name: /^Learning Reports/ }).waitFor();
  const { pupils, assignments } = sandbox.world.school;
  // A large class, in which nobody else has begun.
  const [given] = assignments.filter(
    ({ resource_ref, class_id }) => resource_ref === 'equations' && class_id,
  );
  if (!given?.task) throw new Error('The paper was not given to a class.');
  const idle = { ...given.task, started_at: null, submitted_at: null, marked_at: null, answers: {} };
  for (let id = 2001; id <= 2010; id += 1) {
    pupils.push({ user_id: id, real_name: `Student ${id}`, class_id: 1, teachers: [1002], minutes: [] });
    assignments.push({ ...given, id, student_user_id: id, task: idle });
  }

  const address = `/teacher/reports/exam?paper_id=equations&assignment_id=${given.id}`;
  await person.follow(`${address}&title=Equations&cls=Class+2&nclasses=1&manual=1`);
  await expect(page.getByText('《Equations》')).toBeVisible();
  await expect(page.getByText('2/12')).toBeVisible();
  await expect(page.getByText('65.0')).toBeVisible();

  // The answers to one question don't come, and are not those of the next.
  expectedErrors.push(/502 .*question-answers/);
  sandbox.fault({ path: '/api/teacher/exam-reports/question-answers', status: 502, times: 1 });
  await page.getByRole('button', { name: /^Q5/ }).click();
  const sheet = page.getByRole('dialog');
  await sheet.getByRole('button', { name: person.read(texts.common.retry) }).click();
  await expect(sheet.getByText(person.read(dom_hw.verdict_pending))).toBeVisible();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: /^Q2/ }).click();
  await expect(sheet.getByText(person.read(dom_hw.verdict_incorrect))).toBeVisible();
  await expect(sheet.getByText(person.read(dom_hw.verdict_pending))).toHaveCount(0);
  await page.keyboard.press('Escape');

  await page.getByRole('tab', { name: person.read(teacher.report_seg_roster) }).click();
  const waiting = page.getByText(person.read(teacher.report_status_expired), { exact: true });
  await expect(waiting).toHaveCount(8);
  await page.getByRole('button', { name: 'Show all (2 more)' }).click();
  await expect(waiting).toHaveCount(10);
  await page.getByRole('tab', { name: person.read(teacher.report_seg_book) }).click();
  await expect(page.getByText('80 (80/100)')).toBeVisible();

  // Whoever is the only one to have a paper is all that its report covers.
  const single = assignments.find(({ resource_ref, class_id }) => resource_ref === 'equations' && !class_id);
  await person.follow(`/teacher/reports/exam?paper_id=equations&assignment_id=${single?.id}&manual=1`);
  await expect(page.getByText('0/1')).toBeVisible();
  await expect(page.getByText(/covers only/)).toHaveCount(0);

  await person.follow('/teacher/reports/exam');
  await expect(page.getByText(person.read(teacher.err_invalid_paper))).toBeVisible();
});

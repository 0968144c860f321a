import { assign } from '../server/school/school';
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const hw = texts.dom_hw;

test('a student joins a class, answers a paper through a lost line and a closed app, and reads what was right', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const person = personAt(page);
  const says = (text: readonly [string, string]) => page.getByText(person.read(text), { exact: true });
  await person.enter('13900000009');
  await page.goto('/homework');
  await person.button(hw.empty_btn).click();
  await page.getByRole('textbox', { name: person.read(hw.empty_btn) }).fill('428610');
  await page.getByRole('textbox', { name: person.read(hw.join_name_label) }).fill('许诺');
  await person.button(hw.join_confirm).click();
  await expect(page.getByText('八年级2班 · 2 teachers')).toBeVisible();

  await page.getByRole('button', { name: /全等三角形小测.*Start/s }).click();
  await page.getByRole('radio', { name: 'D: SSA' }).click();
  await person.button(hw.take_next).click();
  expectedErrors.push(/exam-tasks/);
  sandbox.fault({ path: '/api/student/*', drop: true });
  const field = page.getByPlaceholder(person.read(hw.take_written_hint));
  await field.fill('$180 - 40$');
  await expect(says(hw.take_draft_failed)).toBeVisible();
  await field.pressSequentially(' = 140');
  sandbox.clearFaults();
  await page.reload();
  await expect(page.getByText('2 / 2')).toBeVisible();
  await person.button(hw.take_next).click();
  await expect(field).toHaveValue('$180 - 40$ = 140');

  await person.button(hw.take_submit).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: person.read(hw.take_confirm_submit) })
    .click();
  await expect(says(hw.status_grading)).toBeVisible();
  await expect(page.getByText('Scored 25/50 on this question')).toBeVisible();
  await page.getByRole('button', { name: '1, Correct' }).click();
  await expect(page.getByText('D. SSA')).toHaveCount(2);
  await person.button(hw.result_add_wrong).click();
  await expect(says(hw.result_add_wrong_done)).toBeVisible();
  const [bank] = sandbox.world.questionBanks.values();
  expect(bank?.entries[0]).toMatchObject({ origin_ref: 'exam:triangles', options: { D: 'SSA' } });

  // Nothing waits for a list that does not come.
  await page.route(/exam-tasks\?.*pending/, () => new Promise(() => undefined));
  await page.goto('/homework');
  await expect(page.getByRole('button', { name: /全等三角形小测.*75\/100/s })).toBeVisible();
});

test('who joins a class finds what it was given before, and keeps a place of their own in the book', async ({
  page,
  sandbox,
}) => {
  const { school } = sandbox.world;
  const gift = { teacher: 1002, class_id: 2 };
  const plan = { ...gift, kind: 'mastery', resource_ref: 'plan-equations', title: '提高计划' } as const;
  assign(school, plan, [1006]);
  assign(school, { ...gift, kind: 'book', resource_ref: 'book-equations', title: '方程里的故事' }, [1006]);
  const person = personAt(page);
  await person.enter('13900000009');
  await person.tab('profile').click();
  await page.getByRole('button', { name: person.read(hw.join_title) }).click();
  await page.getByRole('textbox', { name: person.read(hw.empty_btn) }).fill('735920');
  await page.getByRole('textbox', { name: person.read(hw.join_name_label) }).fill('许诺');
  await person.button(hw.join_confirm).click();

  await page.getByRole('button', { name: /提高计划/ }).click();
  await expect(page.getByText('一元一次方程')).toBeVisible();
  await person.button(texts.common.back).click();
  await page.getByRole('button', { name: /方程里的故事/ }).click();
  await page.getByRole('button', { name: /背后的原理/ }).click();
  await person.button(texts.common.back).click();
  await expect(page.getByText('Read 1/5 pages')).toBeVisible();
});

test('at the deadline a paper is handed in by itself, also from a phone whose clock is fast', async ({
  page,
  sandbox,
}) => {
  await page.clock.install({ time: Date.now() + 3_600_000 });
  const person = personAt(page);
  await person.enter();
  await page.goto('/homework/take/9');
  await page.getByRole('radio', { name: 'D: SSA' }).click();
  await expect(page.getByText(/^29:5\d:\d\d left$/)).toBeVisible();

  // The teacher moves the deadline, and the student comes back to the app.
  const task = sandbox.world.school.assignments.find(({ id }) => id === 9)?.task;
  Object.assign(task ?? {}, { deadline_ts: Math.floor(Date.now() / 1000) + 20 });
  await person.comeBack();
  await expect(page.getByText(/^00:[01]\d left$/)).toBeVisible();
  await expect(page.getByText(person.read(hw.result_per_question))).toBeVisible({ timeout: 40_000 });
  expect(task).toMatchObject({ answers: { 1: 'D' } });
  expect(task?.submitted_at).toBeGreaterThanOrEqual(task?.deadline_ts ?? Infinity);
});

test('an answer that another device changes while "Submit now?" is asked is looked at first', async ({
  page,
  sandbox,
}) => {
  const person = personAt(page);
  const task = sandbox.world.school.assignments.find(({ id }) => id === 9)?.task;
  const sheet = page.getByRole('dialog');
  const confirm = sheet.getByRole('button', { name: person.read(hw.take_confirm_submit) });
  await person.enter();
  await page.goto('/homework/take/9');
  await page.getByRole('radio', { name: 'D: SSA' }).click();
  await person.button(hw.take_next).click();
  await person.button(hw.take_submit).click();

  // The other device gets its line back, and the student comes back to the app.
  await expect.poll(() => task?.answers).toEqual({ 1: 'D' });
  Object.assign(task ?? {}, { answers: { 1: 'A', 2: '70' } });
  await person.comeBack();
  await expect(sheet.getByText(person.read(hw.take_unanswered_none))).toBeVisible();
  await confirm.click();
  await expect(page.getByText(/^Your answer to question 1 was changed/)).toBeVisible();
  await expect(page.getByRole('radio', { name: 'A: SSS' })).toBeChecked();

  await person.button(hw.take_submit).click();
  await confirm.click();
  await expect(page.getByText(person.read(hw.result_per_question))).toBeVisible();
  expect(task?.answers).toEqual({ 1: 'A', 2: '70' });
});

test('whoever leaves a paper loses nothing: it is handed in, saved later, or asked about before signing out', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/exam-tasks|student/);
  const person = personAt(page);
  const task = sandbox.world.school.assignments.find(({ id }) => id === 9)?.task;
  const paper = page.getByRole('button', { name: /全等三角形小测/ });
  const question = page.getByRole('dialog');
  const says = (text: readonly [string, string]) => question.getByText(person.read(text));
  await person.enter();
  await person.follow('/homework');
  await paper.click();
  await page.getByRole('radio', { name: 'D: SSA' }).click();
  sandbox.fault({ path: '/api/student/*', drop: true });
  await person.button(texts.common.back).click();
  await person.button(texts.common.back).click();
  await person.tab('profile').click();
  await person.button(texts.common.logout).click();
  await expect(says(texts.profile.logout_unsent)).toBeVisible();
  await person.button(texts.common.cancel).click();

  sandbox.clearFaults();
  await person.button(texts.common.logout).click();
  await expect(says(texts.profile.logout_message)).toBeVisible();
  expect(task?.answers).toEqual({ 1: 'D' });
  await person.button(texts.common.cancel).click();

  await person.follow('/homework');
  await paper.click();
  await person.button(hw.take_submit).click();
  sandbox.fault({ path: '/api/student/exam-tasks/9/submit', delayMs: 2000, times: 1 });
  await question.getByRole('button', { name: person.read(hw.take_confirm_submit) }).click();
  await person.button(texts.common.back).click();
  await expect(page.getByRole('button', { name: /全等三角形小测.*(Grading|View)/s })).toBeVisible();
});

test('a new password ends the session only once the server has all answers', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/exam-tasks|student/);
  const person = personAt(page);
  const { pwd } = texts.dom_safety;
  const task = sandbox.world.school.assignments.find(({ id }) => id === 9)?.task;
  await person.enter();
  await person.follow('/homework');
  await page.getByRole('button', { name: /全等三角形小测/ }).click();
  await page.getByRole('radio', { name: 'D: SSA' }).click();
  sandbox.fault({ path: '/api/student/*', drop: true });
  await person.button(texts.common.back).click();
  await person.follow('/change-password');
  await page.getByLabel(person.read(pwd.new_label), { exact: true }).fill('a-password');
  await page.getByLabel(person.read(pwd.confirm_label)).fill('a-password');

  sandbox.clearFaults();
  sandbox.fault({ path: '/api/student/*', delayMs: 500 });
  await person.button(pwd.confirm).click();
  await person.button(texts.common.ok).click();
  await expect(person.button(texts.common.login)).toBeVisible();
  expect(task?.answers).toEqual({ 1: 'D' });
});

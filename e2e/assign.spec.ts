import { texts } from '../src/i18n/texts';
import { expect, test, type Page } from './fixture';
import { personAt } from './person';

const { teacher, common, dom_hw: hw } = texts;

/** A teacher chooses a book to give, and is asked to whom. */
async function chooseBook(page: Page) {
  const person = personAt(page);
  await person.enter('13800000002');
  await person.follow('/teacher/assign?kind=book');
  await page.getByRole('checkbox').first().click();
  await person.button(teacher.next).click();
  const sheet = page.getByRole('dialog', { name: person.read(teacher.send_to) });
  return { person, sheet };
}

test('a teacher gives a class a paper, a student hands it in, and the teacher sees that', async ({
  page,
  browser,
  baseURL,
}) => {
  const person = personAt(page);
  await person.enter('13800000002');
  await person.follow('/teacher/assignments');
  await person.button(teacher.new_assign).click();
  await page.getByRole('tab', { name: person.read(teacher.tab_exam) }).click();
  await page.getByRole('checkbox', { name: /全等三角形小测/ }).click();
  await person.button(teacher.next).click();
  await page.getByRole('checkbox', { name: /八年级5班/ }).click();
  await page.getByRole('button', { name: 'Confirm · send to 八年级5班 (1 student)' }).click();
  await person.button(teacher.next).click();

  await person.button(teacher.confirm_assign).click();
  await expect(page.getByRole('alert')).toHaveText(person.read(teacher.err_deadline_required));
  await page.getByRole('button', { name: person.read(teacher.deadline_day) }).click();
  await person.button(common.next_month).click();
  await page.getByRole('dialog').getByRole('button', { name: /\/15 / }).click();
  await person.button(teacher.confirm_assign).click();
  await expect(page.getByText('1 succeeded')).toBeVisible();
  await person.button(common.done).click();
  await expect(page.getByText('八年级2班 + 八年级5班 · 3 students')).toBeVisible();
  await expect(page.getByText('submitted 0/3')).toBeVisible();

  const phone = await browser.newContext({ baseURL, locale: 'en-US' });
  const desk = await phone.newPage();
  const student = personAt(desk);
  await student.enter('13800000006');
  await student.follow('/homework');
  await desk.getByRole('button', { name: /全等三角形小测.*Start/s }).click();
  await desk.getByRole('radio', { name: 'D: SSA' }).click();
  await student.button(hw.take_submit).click();
  await desk
    .getByRole('dialog')
    .getByRole('button', { name: student.read(hw.take_confirm_submit) })
    .click();
  await expect(desk.getByText(student.read(hw.result_per_question))).toBeVisible();
  await phone.close();

  await person.button(common.refresh).click();
  await expect(page.getByText('submitted 1/3')).toBeVisible();
});

test('nothing chosen is lost while a class is made, and who leaves early hears what failed', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/409 .*assignments/);
  const { person, sheet } = await chooseBook(page);
  await sheet.getByRole('checkbox', { name: /八年级2班/ }).click();
  await sheet.getByRole('button', { name: person.read(teacher.add_class) }).click();

  await person.button(teacher.class_manage).click();
  await person.button(teacher.add_class).click();
  const form = page.getByRole('dialog', { name: person.read(teacher.new_class) });
  await form.getByRole('textbox', { name: person.read(teacher.grade) }).fill('九年级');
  await form.getByRole('textbox', { name: person.read(teacher.class_name) }).fill('1班');
  await form.getByRole('button', { name: person.read(common.save) }).click();
  await expect(form).toBeHidden();
  await page.keyboard.press('Escape');
  await person.button(common.back).click();
  await expect(sheet.getByRole('checkbox', { name: /八年级2班/ })).toBeChecked();
  await sheet.getByRole('checkbox', { name: /九年级1班/ }).click();
  await sheet.getByRole('button', { name: /^Confirm/ }).click();
  await person.button(teacher.next).click();

  const path = '/api/teacher/assignments';
  const detail = { code: 'not_your_resource', message: 'No' };
  sandbox.fault({ path, method: 'POST', status: 409, body: { detail }, times: 1 });
  // The answer comes once the teacher has left.
  let leave = () => {};
  const left = new Promise<void>((resolve) => (leave = resolve));
  await page.route(`**${path}`, async (route) => {
    if (route.request().method() === 'POST') await left;
    await route.continue();
  });
  await person.button(teacher.confirm_assign).click();
  await person.button(common.back).click();
  await expect(person.tab('home')).toBeVisible();
  leave();
  const told = page.getByRole('dialog', { name: '1 failed' });
  await expect(told).toContainText(person.read(teacher.err_not_your_resource));
  await told.getByRole('button', { name: person.read(teacher.retry_failed) }).click();
  await expect(told).toBeHidden();
  await expect
    .poll(() => sandbox.world.school.assignments.filter(({ kind }) => kind === 'book').length)
    .toBe(2);
});

test('students of one name are told apart, and who is gone is called so', async ({ page, sandbox }) => {
  const { school } = sandbox.world;
  for (const pupil of school.pupils) pupil.real_name = '王伟';
  const { person, sheet } = await chooseBook(page);
  await sheet.getByRole('tab', { name: person.read(teacher.mode_pick_students) }).click();
  await sheet.getByRole('checkbox', { name: '王伟 0005' }).click();
  await sheet.getByRole('button', { name: /^Confirm/ }).click();
  await expect(page.getByText('王伟 0005', { exact: true })).toBeVisible();
  await person.button(teacher.next).click();
  await person.button(teacher.confirm_assign).click();
  await person.button(common.done).click();

  await person.follow('/teacher/assignments');
  await page.getByRole('tab', { name: person.read(teacher.tab_book) }).click();
  await expect(page.getByText('王伟 0005 · Assigned just now')).toBeVisible();
  school.classes.splice(0, 1);
  for (const pupil of school.pupils) pupil.teachers = [];
  await person.button(common.refresh).click();
  await expect(page.getByText('Former student · Assigned just now')).toBeVisible();
  await page.getByRole('tab', { name: person.read(teacher.tab_exam) }).click();
  await expect(page.getByText(/^Former class · /).first()).toBeVisible();
});

test('what an empty class is given is there for whoever joins, which the end says', async ({ page }) => {
  const { person, sheet } = await chooseBook(page);
  await sheet.getByRole('checkbox', { name: /七年级1班/ }).click();
  await sheet.getByRole('button', { name: /^Confirm/ }).click();
  await person.button(teacher.next).click();
  await person.button(teacher.confirm_assign).click();
  await expect(page.getByText('0 succeeded')).toBeVisible();
  await expect(page.getByText(person.read(teacher.class_expand_hint))).toBeVisible();
});

test('a note that a paper has hidden is not asked about', async ({ page }) => {
  const person = personAt(page);
  await person.enter('13800000002');
  await person.follow('/teacher/assign?kind=book&student=1005');
  await page.getByRole('checkbox').first().click();
  await person.button(teacher.next).click();
  await person.button(teacher.next).click();
  await page.getByRole('textbox', { name: person.read(teacher.note_optional) }).fill('For Monday');
  await person.button(common.back).first().click();
  await person.button(common.back).first().click();
  await page.getByRole('tab', { name: person.read(teacher.tab_exam) }).click();
  await page.getByRole('checkbox', { name: /全等三角形小测/ }).click();
  await person.button(common.back).click();
  await expect(person.tab('home')).toBeVisible();
});

test('what is taken back stays away, and a failure says why', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/502 .*assignments/, /404 .*assignments/);
  const person = personAt(page);
  await person.enter('13800000002');
  const path = '/api/teacher/assignments';
  sandbox.fault({ path, status: 502, times: 1 });
  await person.follow('/teacher/assignments');
  await person.button(common.retry).click();

  await person.button(teacher.revoke).first().click();
  const question = page.getByRole('dialog');
  const detail = { code: 'assignment_not_found', message: 'No' };
  sandbox.fault({ path: `${path}/*`, method: 'DELETE', status: 404, body: { detail }, times: 1 });
  await question.getByRole('button', { name: person.read(teacher.revoke) }).click();
  await expect(question.getByRole('alert')).toHaveText(
    /^1 row failed · This assignment no longer exists.* · Failed rows: \d+$/,
  );
  await question.getByRole('button', { name: person.read(teacher.revoke) }).click();
  await expect(page.getByRole('status')).toHaveText('Revoked · 全等三角形小测');
  await expect(page.getByText('《全等三角形小测》')).toBeHidden();
});

import { SMS_CODE } from '../server/auth';
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { teacher, common } = texts;

test('a teacher adds a student by phone, once the number can be added', async ({
  page,
  context,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502 .*check-phone/, /(403|409) .*send-code/);
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  const person = personAt(page);
  await person.enter('13800000002');
  await person.follow('/teacher/students');
  await page.getByRole('button', { name: person.read(teacher.select_class) }).click();
  await page.getByRole('dialog').getByRole('button', { name: '八年级2班' }).click();
  await person.button(teacher.add_student).click();
  await expect(page.getByRole('button', { name: 'Class, 八年级2班' })).toBeVisible();
  const phone = page.getByRole('textbox', { name: person.read(teacher.phone_required) });
  const send = person.button(teacher.send_code);

  sandbox.fault({ path: '/api/teacher/students/check-phone', status: 502, times: 1 });
  await phone.fill('13900000008');
  await person.button(common.retry).click();
  await expect(page.getByText(person.read(teacher.status_new))).toBeVisible();

  const reason = { detail: 'Codes are sent from eight o’clock on' };
  sandbox.fault({ path: '/api/teacher/students/send-code', status: 403, body: reason, times: 1 });
  await send.click();
  await expect(page.getByRole('alert')).toHaveText(reason.detail);

  // Someone else was quicker: the number can't be added any more, another one can.
  const detail = { code: 'bound_other', message: 'No' };
  sandbox.fault({ path: '/api/teacher/students/send-code', status: 409, body: { detail }, times: 1 });
  await send.click();
  await expect(page.getByRole('alert')).toHaveText(Array(2).fill(person.read(teacher.phone_bound_other)));
  await expect(send).toBeDisabled();
  await phone.fill('13900000009');
  await expect(page.getByText(person.read(teacher.status_new))).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);

  await send.click();
  await page.getByRole('textbox', { name: person.read(teacher.code) }).fill(SMS_CODE);

  // Into a class that is made on the spot, once its name is free.
  await page.getByRole('button', { name: `${person.read(teacher.class)}, ` }).click();
  await person.button(teacher.new_class).click();
  const form = page.getByRole('dialog', { name: person.read(teacher.new_class) });
  await form.getByRole('radio', { name: '八年级' }).click();
  const className = form.getByRole('textbox', { name: person.read(teacher.class_name) });
  await className.fill('2班');
  expectedErrors.push(/409 .*classes/);
  await form.getByRole('button', { name: person.read(common.save) }).click();
  await expect(form.getByRole('alert')).toHaveText('"2班" already exists in this grade');
  await className.fill('3班');
  await form.getByRole('button', { name: person.read(common.save) }).click();
  await expect(page.getByRole('button', { name: 'Class, 八年级3班' })).toBeVisible();

  await person.button(teacher.create_and_copy).click();
  await expect(page.getByText(person.read(teacher.receipt_new))).toBeVisible();
  await expect(page.getByText('13900000009', { exact: true })).toBeVisible();
  await expect(person.button(teacher.copied)).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toContain('Phone 13900000009');
});

test('a teacher finds who owes papers, shares a new class code, and lets a student go', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const person = personAt(page);
  await person.enter('13800000002');
  await person.follow('/teacher');
  await expect(page.getByRole('button', { name: /^3 papers awaiting submissions/ })).toBeVisible();
  await page.getByRole('button', { name: /^Students/ }).click();

  const choose = async (field: string, choice: string) => {
    await page.getByRole('button', { name: field }).click();
    await page.getByRole('dialog').getByRole('button', { name: choice }).click();
  };
  await choose(person.read(teacher.select_status), person.read(teacher.filter_unsubmitted));
  await expect(page.getByText('孙若曦')).toBeHidden();
  await choose(person.read(teacher.select_class), '八年级2班');

  // Where nobody knows whether there is a new code, the old one is not passed on.
  expectedErrors.push(/teacher/);
  await expect(page.getByText('428 610')).toBeVisible();
  sandbox.fault({ path: '/api/teacher/classes*', drop: true });
  await person.button(teacher.reset_code_btn).click();
  await person.button(teacher.reset_code_confirm_btn).click();
  await person.button(common.cancel).click();
  await expect(page.getByText('428 610')).toBeHidden();
  await expect(person.button(teacher.share_code_btn)).toBeDisabled();

  // The new code is there, although nothing else can be loaded.
  sandbox.clearFaults();
  sandbox.fault({ path: '/api/teacher/classes', drop: true });
  await person.button(teacher.reset_code_btn).click();
  await person.button(teacher.reset_code_confirm_btn).click();
  await expect(page.getByText('428 610')).toBeHidden();
  const code = sandbox.world.school.classes[0]?.join_code ?? '';
  await person.button(teacher.share_code_btn).click();
  const shared = page.getByRole('dialog').getByText(`${code.slice(0, 3)} ${code.slice(3)}`);
  await expect(shared).toBeVisible();
  // Here, there is nothing to share with.
  await person.button(teacher.system_share_btn).click();
  await expect(person.button(teacher.code_copied)).toBeVisible();
  await page.keyboard.press('Escape');
  sandbox.clearFaults();

  await page.getByRole('button', { name: 'More actions: 赵一鸣' }).click();
  await person.button(teacher.unlink).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: person.read(teacher.unlink) })
    .click();
  await expect(page.getByRole('button', { name: 'More actions: 赵一鸣' })).toBeHidden();
  await expect(page.getByRole('button', { name: 'More actions: 林小雨' })).toBeVisible();
});

test('a teacher joins the class that they were shown', async ({ page, sandbox }) => {
  const person = personAt(page);
  await person.enter('13800000007');
  await page.goto('/teacher/students');
  await person.button(teacher.join_by_code).click();
  const field = page.getByRole('textbox', { name: person.read(teacher.join_code_placeholder) });
  const lookUp = person.button(teacher.join_preview_btn);

  // The answer for the first code comes when there is another in the field.
  sandbox.fault({ path: '/api/teacher/classes/join-by-code', delayMs: 500, times: 1 });
  await field.fill('735920');
  const answer = page.waitForResponse(/join-by-code/);
  await lookUp.click();
  await field.fill('160482');
  await answer;
  await expect(lookUp).toBeEnabled();
  await lookUp.click();
  await expect(page.getByText('七年级1班')).toBeVisible();
  await person.button(teacher.join_class_confirm_btn).click();
  await expect(page.getByText('七年级1班 · 0 students synced to your roster')).toBeVisible();
  expect(sandbox.world.school.classes.map(({ teachers }) => teachers.includes(1007))).toEqual([
    true,
    false,
    true,
  ]);
});

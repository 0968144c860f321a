import { SMS_CODE } from '../server/auth';
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { teacher, common } = texts;

test('a teacher adds a student by phone, once the number can be added', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502 .*check-phone/, /409 .*send-code/);
  const person = personAt(page);
  await person.enter('13800000002');
  await page.goto('/teacher/students/add');
  const phone = page.getByRole('textbox', { name: person.read(teacher.phone_required) });
  const send = person.button(teacher.send_code);

  sandbox.fault({ path: '/api/teacher/students/check-phone', status: 502, times: 1 });
  await phone.fill('13900000008');
  await person.button(common.retry).click();
  await expect(page.getByText(person.read(teacher.status_new))).toBeVisible();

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
  await person.button(teacher.create_and_copy).click();
  await expect(page.getByText(person.read(teacher.receipt_new))).toBeVisible();
  await expect(page.getByText('13900000009', { exact: true })).toBeVisible();
});

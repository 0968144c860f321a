import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { teacher, common } = texts;
const board = '/api/teacher/class-kanban';

test('a teacher finds what a class gets wrong, and a student who needs help', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502/);
  const person = personAt(page);
  const says = (text: string) => page.getByText(text, { exact: true });
  await person.enter('13800000002');
  await person.follow('/teacher/kanban');
  await page.getByRole('button', { name: /^等式的性质/ }).click();
  await expect(page.getByRole('dialog').getByText('《一元一次方程单元测验》')).toBeVisible();
  await page.keyboard.press('Escape');

  // The other class can't be had at first: no figures stand under its name.
  sandbox.fault({ path: `${board}/overview`, status: 502, times: 1 });
  await page.getByRole('button', { name: person.read(teacher.kb_pick_class) }).click();
  await page.getByRole('dialog').getByRole('button', { name: '八年级5班' }).click();
  await expect(page.getByRole('alert')).toHaveText(person.read(common.load_failed));
  await expect(says('65.0')).toBeHidden();
  await person.button(common.retry).click();
  await expect(says('1/1')).toBeVisible();
  await page.getByRole('button', { name: person.read(teacher.kb_pick_class) }).click();
  await page.getByRole('dialog').getByRole('button', { name: '八年级2班' }).click();

  // A new digest, at the second try. The old one stays meanwhile.
  await page.getByRole('button', { name: /赵一鸣/ }).click();
  await expect(says('No progress for 9 days')).toBeVisible();
  const rhythm = page.getByText(/Learned on 2 days/);
  sandbox.fault({ path: `${board}/students/1005/summary`, method: 'POST', status: 502, times: 1 });
  await person.button(teacher.kb_regenerate).click();
  await expect(page.getByRole('alert')).toHaveText(person.read(teacher.kb_smry_failed));
  await expect(rhythm).toBeVisible();
  await person.button(teacher.kb_regenerate).click();
  await expect(says(person.read(teacher.kb_smry_generating))).toBeVisible();
  await expect(page.getByText(/^Today \d\d:\d\d$/)).toBeVisible({ timeout: 15_000 });
});

test('a teacher compares the students of a class, and looks at each', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502/);
  const person = personAt(page);
  const students = page.getByRole('button', { name: /赵一鸣|林小雨/ });
  Object.assign(sandbox.world.school.classes[0] ?? {}, { name: '%20班' });
  await person.enter('13800000002');
  await person.follow('/teacher/kanban');
  await person.button(teacher.kb_btn_compare).click();
  await expect(students).toHaveText([/赵一鸣.*80/, /林小雨.*50/]);
  const sortBy = (text: readonly [string, string]) => page.getByRole('radio', { name: person.read(text) });
  await sortBy(teacher.kb_sort_active).click();
  await expect(students).toHaveText([/林小雨.*4d/, /赵一鸣.*2d/]);

  sandbox.fault({ path: `${board}/compare`, status: 502, times: 1 });
  await sortBy(teacher.kb_sort_weak).click();
  await expect(page.getByRole('alert')).toHaveText(person.read(common.load_failed));
  await expect(students).toHaveCount(2);

  await page.goBack();
  await person.button(teacher.kb_btn_wall).click();
  await page.getByRole('button', { name: /^林小雨/ }).click();
  await expect(page.getByText(person.read(teacher.kb_sec_exams))).toBeVisible();
  await expect(page.getByText(/八年级%20班/).last()).toBeVisible();

  // An address that names nobody leads on to the board.
  for (const [address, text] of [
    ['wall', teacher.kb_no_class],
    ['student', teacher.kb_no_student],
  ] as const) {
    await person.follow(`/teacher/kanban/${address}`);
    await expect(page.getByText(person.read(text))).toBeVisible();
  }
  await person.button(teacher.kb_title).click();
  await expect(page.getByText(person.read(teacher.kb_sec_kpweak))).toBeVisible();
});

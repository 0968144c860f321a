import { expect, test } from './fixture';
import { personAt } from './person';

test('papers open where they are reviewed or printed, and stay when a reload fails', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const person = personAt(page);
  await person.enter();
  await page.goto('/exams');
  const draft = page.getByRole('button', { name: /^期中复习卷.*Awaiting review/s });
  await draft.click();
  await expect(page).toHaveURL(/\/exams\/editor\/draft-1001$/);

  expectedErrors.push(/exam-papers/);
  sandbox.fault({ path: '/api/exam-papers', status: 500, body: '' });
  await page.goBack();
  await expect(page.getByRole('alert')).toBeVisible();
  await page.getByRole('button', { name: /^错题重练.*Failed/s }).click();
  await expect(page).toHaveURL(/\/exams\/failed-1001$/);
});

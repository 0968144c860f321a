import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { common, exam } = texts;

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

test('an earlier paper is made anew with its settings, but for what was chosen before they came', async ({
  page,
  sandbox,
}) => {
  const earlier = sandbox.world.school.papers.find(({ paper_id }) => paper_id === 'failed-1001');
  Object.assign(earlier ?? {}, {
    config: { prompt: 'Fractions', subject: 'Maths', duration_min: 45, kb_refs: ['Physics'] },
  });
  const person = personAt(page);
  await person.enter();
  sandbox.fault({ path: '/api/exam-papers/*', delayMs: 1500, times: 1 });
  await person.follow('/exams/new?parentPaperId=failed-1001');
  const prompt = page.getByPlaceholder(person.read(exam.wizard.prompt_placeholder));
  await prompt.fill('Only the hard ones');
  await page.getByRole('radio', { name: person.read(exam.difficulty.Hard) }).click();

  await expect(page.getByLabel(person.read(exam.wizard.subject))).toHaveValue('Maths');
  await expect(page.getByRole('radio', { name: '45' })).toBeChecked();
  await expect(page.getByRole('radio', { name: person.read(exam.difficulty.Hard) })).toBeChecked();
  await expect(prompt).toHaveValue('Only the hard ones');

  await person.button(exam.wizard.from_kb).click();
  const sheet = page.getByRole('dialog');
  await sheet.getByRole('checkbox', { checked: false }).first().click();
  await expect(sheet.getByRole('checkbox', { name: /^2\. / })).toBeChecked();
});

test('the preview of a draft leaves the editor where it was', async ({ page }) => {
  const person = personAt(page);
  await person.enter();
  await person.follow('/exams/editor/draft-1001');
  await expect(page.getByRole('heading', { name: '一、基础题' })).toBeVisible();
  const last = page.getByPlaceholder(person.read(exam.editor.stem_placeholder)).last();
  await last.scrollIntoViewIfNeeded();
  await last.fill('Why not?');
  await person.button(exam.editor.preview).click();
  const preview = page.getByRole('dialog', { name: person.read(exam.editor.preview) });
  await expect(preview.frameLocator('iframe').getByText('Why not?')).toBeVisible();
  await preview.getByRole('button', { name: person.read(common.back) }).click();
  await expect(preview).toBeHidden();
  await expect(last).toBeInViewport();
});

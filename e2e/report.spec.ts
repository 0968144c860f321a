import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const report = texts.learning_report;

test('a month of learning gets a commentary, also at the second try, and an empty one says so', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502/);
  const person = personAt(page);
  const says = (text: readonly [string, string]) => page.getByText(person.read(text), { exact: true });
  // The month in which a paper came back.
  const day = new Date(Date.now() - 3 * 86_400_000);
  await page.clock.setFixedTime(day);
  await person.enter();
  await page.goto('/learning-report');
  await expect(says(report.weak_title)).toBeVisible();

  sandbox.fault({ path: '/api/learning-report/monthly/commentary', status: 502, times: 1 });
  await person.button(report.generate).click();
  await expect(says(report.llm_failed)).toBeVisible();
  await person.button(report.generate).click();
  await expect(page.getByText(/You learned on \d+ days\./)).toBeVisible();
  await expect(says(report.llm_failed)).toBeHidden();
  await person.button(report.regenerate).click();
  await expect(page.getByText(/a habit by now/)).toBeVisible();

  sandbox.fault({ path: '/api/learning-report/monthly/commentary', body: { content: ' ' }, times: 1 });
  await person.button(report.regenerate).click();
  await expect(says(report.llm_failed)).toBeVisible();
  await expect(page.getByText(/a habit by now/)).toBeVisible();
  await page.getByRole('button', { name: person.read(report.month_label) }).click();
  // Half a year away.
  const other = `m${((day.getMonth() + 6) % 12) + 1}` as keyof typeof report.months;
  await page.getByRole('dialog').getByText(person.read(report.months[other]), { exact: true }).click();
  await expect(says(report.empty_month)).toBeVisible();
  await expect(person.button(report.generate)).toBeHidden();
});

test('figures out of the ordinary stay within their places', async ({ page, sandbox }) => {
  const person = personAt(page);
  const days = [0, 1, 10, 200].map((minutes, index) => ({ date: `2026-03-0${index + 1}`, minutes }));
  const summary = { total_turns: 1, total_minutes: 89.5, accuracy_pct: null, accuracy_delta_pp: -3 };
  const plans = [{ path_id: 'p1', title: 'Optics', pct: 130, done: 26, total: 20 }];
  sandbox.fault({ path: '/api/learning-report/monthly', body: { summary, days, plans } });
  await person.enter();
  await page.goto('/learning-report');

  const chart = page.getByRole('img', { name: '03-01: 0, 03-02: 1, 03-03: 10, 03-04: 200' });
  await expect(chart).toBeVisible();
  const heights = await chart
    .locator(':scope > * > * > *')
    .evaluateAll((columns) => columns.map((column) => column.getBoundingClientRect().height));
  expect(heights).toEqual([2, 4, 4, 56]);
  await expect(page.getByText('26/20')).toBeVisible();
  await expect(page.getByText('90', { exact: true })).toBeVisible();
  await expect(page.getByText('--', { exact: true })).toBeVisible();
  await expect(page.getByText('Accuracy dropped 3 pp from last month')).toBeVisible();
});

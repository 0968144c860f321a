import { newModule, newPath } from '../server/learning';
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';
import { studentAt } from './student';

const { learning } = texts;

test('a learning path tells how far it and its modules are, and leads to their knowledge points', async ({
  page,
  sandbox,
}) => {
  const person = personAt(page);
  const modules = [
    newModule('m1', 'Light', { Rays: 1, Shadows: 0.9 }),
    newModule('m2', 'Mirrors', { Flat: 1, Curved: 0 }),
    newModule('m3', 'Lenses', { Focus: 0 }),
  ];
  const counts = { mastered: 3, learning: 0, new: 2, total: 5 };
  sandbox.world.paths.set(1001, [{ ...newPath('optics', 'Optics'), map: { modules, counts } }]);
  await person.enter();
  await page.goto('/learning/optics');

  await expect(page.getByRole('img', { name: `${person.read(learning.total_mastery)}: 58%` })).toBeVisible();
  const moduleOf = (name: string) => page.getByRole('button', { name });
  await expect(moduleOf('Light')).toContainText('100%');
  await expect(moduleOf('Mirrors')).toContainText(person.read(learning.section_in_progress));
  await expect(moduleOf('Lenses')).toContainText(person.read(learning.not_started));

  await moduleOf('Mirrors').click();
  await page.getByRole('button', { name: /Curved/ }).click();
  await expect(page).toHaveURL(/learning\/objective\?pathId=optics&kpId=m2-2$/);
});

test('a review begins with what is due, whatever signs its name holds', async ({ page, sandbox }) => {
  const { enter, transcript } = studentAt(page);
  const name = '绝对值 |x|, 50% & "a+b" #1 😀';
  const reviews = [{ id: 'absolute', due: true, knowledge_point_name: name }];
  sandbox.world.paths.set(1001, [{ ...newPath('numbers', 'Numbers'), reviews }]);
  await enter();
  await page.goto('/learning/numbers');
  await page.getByRole('button', { name }).click();
  await expect(transcript.getByText(name)).toBeVisible();
});

test('a path without an outline gets one from the tutor, and a deleted one says so', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/404/);
  const person = personAt(page);
  sandbox.world.paths.set(1001, [newPath('optics', 'Optics')]);
  await person.enter();
  await page.goto('/learning/gone');
  await expect(page.getByText(person.read(learning.plan_deleted))).toBeVisible();

  await page.goto('/learning/optics');
  await person.button(learning.empty_outline_btn).click();
  await expect(page).toHaveURL(/mastery_path_id=optics/);
  await expect(page.getByRole('radio', { name: person.read(learning.mode_outline) })).toBeChecked();
});

test('a check-up becomes a path, and right answers in its chat raise the mastery', async ({ page }) => {
  const person = studentAt(page);
  const { assessment, common } = texts;
  const choose = async (name: string | RegExp) => {
    const option = page.getByRole('radio', { name });
    await option.click();
    await expect(option).toBeChecked();
  };
  await person.enter();
  await page.goto('/assessment');
  await person.button(assessment.new_btn).click();
  await page.getByPlaceholder(person.read(assessment.subject_ph)).fill('Maths');
  await page.getByPlaceholder(person.read(assessment.grade_ph)).fill('Grade 8');
  await person.button(assessment.start_interview).click();
  await choose(/Calculating/);
  await expect(page).toHaveURL(/assessment\/check-up-/);
  await person.button(assessment.finish_interview).click();
  await person.button(assessment.generate_exam).click();

  // What was answered is still there when the app is opened again.
  await choose(/^B/);
  await page.reload();
  await expect(page.getByRole('radio', { name: /^B/ })).toBeChecked();
  await page.getByRole('button', { name: '5 / 5' }).click();
  await person.button(assessment.submit).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: person.read(assessment.submit) })
    .click();
  await expect(page.getByText('1 / 5')).toBeVisible();
  await person.button(assessment.plan_btn).click();
  await person.button(assessment.enter_plan).click();

  const mastery = page.getByRole('img', { name: new RegExp(person.read(learning.total_mastery)) });
  await expect(mastery).toHaveAccessibleName(/: 8%/);
  await person.button(learning.section_continue).click();
  await person.ask('Go on');
  await person.button(learning.mastery_bar_answer).click();
  await choose(/^B/);
  await person.button(learning.mastery_submit).click();
  await person.answered(2);
  await expect(person.answers.last()).toContainText('your turn');
  await person.button(common.back).click();
  await expect(mastery).toHaveAccessibleName(/: 17%/);
  await expect(page.getByRole('button', { name: /awaiting your answer/ })).toBeVisible();
});

test('what runs in a check-up goes on when someone looks elsewhere, and nothing begins twice', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const person = personAt(page);
  const { assessment, common } = texts;
  const path = '/api/ai-assessment/sessions';
  await person.enter();
  await person.follow('/assessment');
  await person.button(assessment.new_btn).click();
  await page.getByPlaceholder(person.read(assessment.subject_ph)).fill('Physics');
  await page.getByPlaceholder(person.read(assessment.grade_ph)).fill('Grade 8');

  // It begins only when its screen has given way to another, which stays as it is.
  sandbox.fault({ path, method: 'POST', delayMs: 1500, times: 1 });
  const begun = page.waitForResponse((response) => response.request().method() === 'POST');
  await person.button(assessment.start_interview).click();
  await person.button(common.back).click();
  await person.follow('/chat/chat-1');
  await begun;
  await page.waitForTimeout(300);
  await expect(page).toHaveURL(/chat-1$/);
  await person.follow('/assessment');
  await page.getByRole('button', { name: /^Physics/ }).click();

  await person.button(assessment.finish_interview).click();
  await expect(person.button(assessment.generate_exam)).toBeVisible();
  expectedErrors.push(/502/);
  sandbox.fault({ path: `${path}/*`, status: 502, body: '', times: 1 });
  await person.button(assessment.generate_exam).click();
  await expect(page.getByRole('alert')).toBeInViewport();
  await person.button(assessment.generate_exam).click();
  await page.getByRole('button', { name: '5 / 5' }).click();
  await person.button(common.back).first().click();
  await person.button(assessment.continue_answering).click();
  await person.button(assessment.submit).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: person.read(assessment.submit) })
    .click();

  const commentary = page.getByText(/A good start/);
  await expect(commentary).toBeVisible();
  let asked = 0;
  page.on('request', (request) => (asked += Number(/report$|learning-plan$/.test(request.url()))));
  sandbox.fault({ path: `${path}/*`, delayMs: 1500, times: 1 });
  await person.button(assessment.plan_btn).click();
  await person.button(common.back).first().click();
  await person.button(assessment.back_report).click();
  await expect(commentary).toBeVisible();
  await expect(person.button(assessment.plan_creating)).toBeDisabled();
  await expect(person.button(assessment.enter_plan)).toBeVisible();
  expect(asked).toBe(1);
});

test('an outline is edited step by step, and a failed new one leaves it as it was', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/topics\/draft/);
  const person = personAt(page);
  await person.enter();
  await person.follow('/learning/create');
  await page.getByPlaceholder(person.read(learning.goal_placeholder)).fill('Fractions');
  await person.button(texts.common.next).click();
  await page.getByRole('checkbox').first().click();
  await page.getByRole('button', { name: /^Next/ }).click();
  await page.getByRole('button', { name: person.read(learning.method_fast_title) }).click();
  await page.getByRole('button', { name: /^Delete module: First/ }).click();

  sandbox.fault({ path: '/api/mastery-paths/topics/draft', status: 502, body: '', times: 1 });
  await person.button(learning.regenerate).click();
  await expect(page.getByRole('alert')).toBeVisible();
  await expect(page.getByRole('button', { name: /^Delete module/ })).toHaveCount(2);
  await page.goBack();
  await expect(page.getByText(person.read(learning.method_desc))).toBeVisible();

  // It is there when the app was closed meanwhile, but not for another goal.
  await page.waitForTimeout(1000);
  await page.reload();
  await person.button(learning.outline_title).click();
  for (let step = 0; step < 3; step += 1) await person.button(texts.common.back).click();
  const goal = page.getByPlaceholder(person.read(learning.goal_placeholder));
  await goal.fill('World War One');
  await person.button(texts.common.next).click();
  await page.getByRole('button', { name: /^Next/ }).click();
  await expect(page.getByText(person.read(learning.method_desc))).toBeVisible();
  await expect(person.button(learning.outline_title)).toBeHidden();
  for (let step = 0; step < 2; step += 1) await person.button(texts.common.back).click();
  await goal.fill('Fractions');
  await person.button(texts.common.next).click();
  await page.getByRole('button', { name: /^Next/ }).click();
  await person.button(learning.outline_title).click();
  await person.button(learning.outline_confirm).click();
  await expect(page).toHaveURL(/learning\/path-/);
  await expect(page.getByRole('button', { name: /^Step by step/ })).toBeVisible();
  await person.button(texts.common.back).click();
  await expect(page).not.toHaveURL(/learning/);
});

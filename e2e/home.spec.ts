import { newBot } from '../server/agents';
import { newPath } from '../server/learning';
import { youthOf } from '../server/youth';
import { texts } from '../src/i18n/texts';
import { expect, test, type Page } from './fixture';
import { personAt } from './person';

const student = 1001;
const newcomer = { id: 1008, phone: '13800000008' };
const teacher = 1002;

/** Phones and browsers alike take a press of half a second for a long one. */
async function pressLong(page: Page, name: string | RegExp) {
  await page.getByRole('button', { name }).click({ delay: 700 });
}

test('the first tasks are ticked off as they are really done, and then leave for good', async ({
  page,
  sandbox,
}) => {
  const person = personAt(page);
  const { bots, checkUps, paths } = sandbox.world;
  paths.set(newcomer.id, [newPath('p1', 'Optics')]);
  await person.enter(newcomer.phone);
  await expect(page.getByText('1/3')).toBeVisible();
  await expect(person.button(texts.home.ob_task3_btn)).toBeHidden();

  await person.button(texts.home.ob_task1_btn).click();
  await expect(page).toHaveURL(/agents\/create$/);
  bots.set(newcomer.id, [newBot('b1', 'Newton')]);
  checkUps.set(newcomer.id, [{ id: 'c1', subject: '', grade: '', stage: 'reported', created_at: 0 }]);
  await page.goBack();
  await expect(page.getByText(person.read(texts.home.ob_all_done))).toBeVisible();
  await expect(page.getByText(person.read(texts.home.ob_title))).toBeHidden();

  await page.reload();
  await expect(page.getByText(person.read(texts.home.start_new_chat))).toBeVisible();
  await expect(page.getByText(person.read(texts.home.ob_title))).toBeHidden();
});

test('the greeting follows the hour, however long the app stays open', async ({ page }) => {
  const person = personAt(page);
  await page.clock.setFixedTime('2026-03-14T09:00:00+08:00');
  await person.enter();
  await expect(page.getByText(person.read(texts.dom_tabs.greeting_morning))).toBeVisible();

  await page.clock.setFixedTime('2026-03-14T20:00:00+08:00');
  await person.tab('profile').click();
  await person.tab('home').click();
  await expect(page.getByText(person.read(texts.dom_tabs.greeting_evening))).toBeVisible();
});

test('home leads into chats, and deletes one only when the server has', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/500/);
  const person = personAt(page);
  await person.enter();
  sandbox.fault({ path: '/api/sessions/*', method: 'DELETE', status: 500, times: 1 });

  await pressLong(page, /Why the sky is blue/);
  const question = page.getByRole('dialog');
  const confirm = question.getByRole('button', { name: person.read(texts.common.delete) });
  await confirm.click();
  await expect(question.getByText(person.read(texts.common.request_failed))).toBeVisible();
  await confirm.click();
  await expect(question).toBeHidden();
  await expect(page.getByText('Why the sky is blue')).toBeHidden();

  const starter = person.read(texts.home.ask_3);
  await page.getByRole('button', { name: starter }).click();
  await expect(page).toHaveURL((url) => url.searchParams.get('prompt') === starter);
});

test('the profile fits its person, follows the language, and forgets them with the sign-out', async ({
  page,
  sandbox,
}) => {
  const person = personAt(page);
  await person.enter('13800000002');
  await person.tab('profile').click();
  await expect(page.getByText('3 students · 2 active today')).toBeVisible();
  const questions = sandbox.world.questionBanks.get(teacher)?.entries ?? [];
  const mistakes = questions.filter(({ is_correct }) => !is_correct).length;
  expect(mistakes).toBeLessThan(questions.length);
  await expect(page.getByRole('button', { name: `${mistakes} Mistakes` })).toBeVisible();
  await page.getByRole('button', { name: /^Language/ }).click();
  await expect(page.getByText('3 名学生')).toBeVisible();
  await page.getByRole('button', { name: /^语言/ }).click();

  await person.signOut();
  await person.signIn(undefined, '13800000004');
  await person.tab('profile').click();
  await expect(person.button(texts.distribution.center)).toBeVisible();
  await expect(page.getByText(person.read(texts.teacher.center))).toBeHidden();
  await expect(page.getByText('周老师')).toBeHidden();
});

test('titles stand in the middle, whatever is beside them', async ({ page }) => {
  const person = personAt(page);
  await person.enter();
  const middleOf = async (title: string) => {
    const box = await page.getByRole('heading', { name: title, exact: true }).boundingBox();
    return box && Math.round(box.x + box.width / 2);
  };
  await person.tab('books').click();
  await expect.poll(() => middleOf('Books')).toBe(195);
  await person.follow('/knowledge');
  await expect(person.button(texts.common.refresh)).toBeVisible();
  await expect.poll(() => middleOf('Knowledge Bases')).toBe(195);
  await person.follow('/help');
  await expect.poll(() => middleOf('User Guide')).toBe(195);
});

test('the browser calls every page by its title, also in its history', async ({ page, context }) => {
  const person = personAt(page);
  await person.enter();
  await page.getByRole('button', { name: person.read(texts.home.kb_card_title) }).click();
  await expect(page).toHaveTitle('Knowledge Bases · Kestavia');
  await page.getByRole('button', { name: /^Maths notes/ }).click();
  await expect(page).toHaveTitle('Maths notes, term 1 · Kestavia');
  const browser = await context.newCDPSession(page);
  const { entries } = await browser.send('Page.getNavigationHistory');
  const titles = ['Kestavia', 'Knowledge Bases · Kestavia', 'Maths notes, term 1 · Kestavia'];
  expect(entries.map(({ title }) => title).slice(-3)).toEqual(titles);

  await person.button(texts.common.back).click();
  await expect(page).toHaveTitle('Knowledge Bases · Kestavia');
  await person.button(texts.common.back).click();
  await expect(page).toHaveTitle('Kestavia');
});

test('the learning space shows the class, and keeps notebooks', async ({ page }) => {
  const person = personAt(page);
  await person.enter();
  await page.getByRole('button', { name: person.read(texts.space.title) }).click();
  await expect(page.getByRole('button', { name: /My Class.*八年级2班.*2/s })).toBeVisible();

  await page.getByRole('button', { name: person.read(texts.space.notebooks) }).click();
  await person.button(texts.common.create).click();
  await page.getByPlaceholder(person.read(texts.notebook.name_placeholder)).fill(' Exam week ');
  await page
    .getByRole('dialog')
    .getByRole('button', { name: person.read(texts.common.create) })
    .click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(person.button(texts.common.create)).toBeFocused();
  await pressLong(page, /^Exam week/);
  await page
    .getByRole('dialog')
    .getByRole('button', { name: person.read(texts.common.delete) })
    .click();
  await expect(page.getByText('Exam week')).toBeHidden();
});

test('with youth mode on, the AI tutors are behind the guardian', async ({ page, sandbox }) => {
  const noCurfew = { start: '03:00', end: '03:00' };
  Object.assign(youthOf(sandbox.world, { user_id: student }), { enabled: true, curfew: noCurfew });
  const person = personAt(page);
  await person.enter();
  await person.tab('profile').click();
  await expect(page.getByText(person.read(texts.dom_tabs.youth_enabled))).toBeVisible();
  await person.tab('home').click();
  await page.getByRole('button', { name: person.read(texts.home.ai_tutor_title) }).click();
  await expect(page).toHaveURL(/youth$/);
});

test('the app tells its version, and the filings that there are', async ({ page, sandbox }) => {
  sandbox.fault({
    path: '/api/system/compliance-info',
    body: { icp_filing_no: '沪ICP备1号', entity_name: ' ' },
  });
  const person = personAt(page);
  await person.enter();
  await person.tab('profile').click();
  await page.getByRole('link', { name: /^Version/ }).click();
  await expect(page.getByText('沪ICP备1号')).toBeVisible();
  await expect(page.getByText(person.read(texts.dom_biz.filing_entity))).toBeHidden();
});

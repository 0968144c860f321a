import { texts } from '../src/i18n/texts';
import { expect, test, type Page } from './fixture';
import { personAt } from './person';
import { studentAt } from './student';

const notebook = '/api/question-notebook';

/** Puts a question into the bank, as from a paper that was imported. */
async function importQuestion(page: Page, id: string, question: string, more = {}) {
  const answer = { options: {}, correct_answer: '', user_answer: '', is_correct: true, result: '' };
  const origin = { origin_ref: 'paper', material_title: '', source: 'import', explanation: '' };
  const data = { question_id: id, question, question_type: 'written', ...answer, ...origin, ...more };
  await page.request.post(`${notebook}/entries/upsert`, { data, failOnStatusCode: true });
}

test('questions are found, marked, filed and deleted, and a failure changes nothing', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const person = personAt(page);
  await person.enter();
  await person.follow('/questions');
  const cards = page.getByRole('switch', { name: 'Bookmarked' });
  await expect(cards).toHaveCount(8);

  await page.getByRole('radio', { name: 'Wrong 6' }).click();
  await expect(cards).toHaveCount(6);
  await person.button(texts.questions.filters).click();
  await page.getByRole('radio', { name: 'Imported' }).click();
  await page.getByRole('button', { name: 'Close' }).first().click();
  await expect(cards).toHaveCount(1);
  await expect(page.getByText(/A car speeds up/)).toBeVisible();

  expectedErrors.push(/question-notebook/);
  sandbox.fault({ path: `${notebook}/entries/*`, status: 503, body: { detail: 'Out of order' }, times: 2 });
  await cards.click();
  await expect(page.getByRole('status').getByText('Out of order')).toBeVisible();
  await expect(cards).not.toBeChecked();
  await person.button(texts.common.delete).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Delete' }).click();
  await expect(dialog.getByText('Out of order')).toBeVisible();
  await dialog.getByRole('button', { name: 'Cancel' }).click();

  await cards.click();
  await expect(cards).toBeChecked();
  await person.button(texts.questions.file_to).click();
  await page.getByPlaceholder('New set name').fill('  Physics ');
  await person.button(texts.common.create).click();
  await page.getByRole('radio', { name: 'Physics 1' }).click();
  await person.button(['Filters 1', '']).click();
  await person.button(texts.questions.clear_filters).click();
  await page.getByRole('button', { name: 'Close' }).first().click();
  await expect(dialog).toBeHidden();
  await expect(cards).toHaveCount(1);

  // The set on screen is deleted elsewhere, and its question stays.
  await person.button(texts.questions.manage_sets).click();
  await person.button(['Delete: Physics', '']).click();
  await dialog.getByRole('button', { name: 'Delete' }).click();
  await expect(person.button(['Delete: Physics', ''])).toBeHidden();
  await person.button(texts.common.back).click();
  await expect(page.getByRole('radio', { name: 'All 8' })).toBeChecked();
  await expect(cards).toHaveCount(8);
});

test('a long list says at its end what is missing, and goes on from there', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const person = personAt(page);
  await person.enter();
  for (let number = 1; number <= 60; number += 1) {
    await importQuestion(page, `${number}`, `Question ${number}`);
  }
  await person.follow('/questions');
  await expect(page.getByText('Question 60', { exact: true })).toBeVisible();

  expectedErrors.push(/question-notebook/);
  sandbox.fault({ path: `${notebook}/entries`, status: 503 });
  let asked = 0;
  page.on('request', (request) => (asked += Number(request.url().includes('offset=60'))));
  const retry = person.button(texts.common.retry);
  await page.getByText('Question 60', { exact: true }).hover();
  await expect(async () => {
    await page.mouse.wheel(0, 5000);
    await expect(retry).toBeInViewport({ timeout: 100 });
  }).toPass({ intervals: [50] });
  await expect(page.getByText('Question 1', { exact: true })).toBeInViewport();
  await page.waitForTimeout(500);
  expect(asked).toBe(1);

  sandbox.clearFaults();
  await retry.click();
  await expect(page.getByText('Needs review').first()).toBeVisible();
  await expect(retry).toBeHidden();
  expect(asked).toBe(2);
});

test('sets that can not be read are not taken for none', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/question-notebook/);
  const person = personAt(page);
  await person.enter();
  sandbox.fault({ path: `${notebook}/categories`, status: 503 });
  await person.follow('/questions');
  await person.button(texts.questions.file_to).first().click();
  const sheet = page.getByRole('dialog');
  const retry = sheet.getByRole('button', { name: 'Retry' });
  await expect(retry).toBeVisible();
  await expect(sheet.getByText(texts.questions.no_sets[0])).toBeHidden();
  sandbox.clearFaults();
  await retry.click();
  await expect(sheet.getByRole('button', { name: /^Before the exam/ })).toBeVisible();
});

test('what failed is said where it was tried, however long a question or a list of sets is', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/question-notebook/);
  const person = personAt(page);
  await person.enter();
  await importQuestion(page, 'long', 'A train leaves a station.\n\n'.repeat(40));
  const [long] = sandbox.world.questionBanks.get(1001)?.entries ?? [];
  for (let number = 1; number <= 30; number += 1) {
    await page.request.post(`${notebook}/categories`, { data: { name: `Set ${number}` } });
  }
  const failure = page.getByRole('alert');
  const fail = () => sandbox.fault({ path: `${notebook}/*`, method: 'POST', status: 503, times: 1 });

  await person.follow('/questions');
  await person.button(texts.questions.file_to).first().click();
  fail();
  await page.getByRole('button', { name: /^Set 1 / }).click();
  await expect(failure).toBeInViewport();
  await person.button(texts.common.close).click();

  await person.follow(`/questions/session?ids=${long?.id}`);
  fail();
  await person.button(texts.practice.check_reveal).click();
  await expect(failure).toBeInViewport();
  await person.button(texts.practice.check_reveal).click();
  await expect(failure).toBeHidden();
  fail();
  await page.getByRole('button', { name: /^Easy/ }).click();
  await expect(failure).toBeInViewport();
});

test('a review keeps what was rated, and lowers what is due', async ({ page, sandbox, expectedErrors }) => {
  const person = personAt(page);
  await person.enter();
  await person.follow('/questions');
  await page.getByRole('button', { name: '5 due for review' }).click();
  await person.button(texts.practice.start).click();

  // Two options are right here. The first attempt to save it is lost on the way back.
  await page.getByRole('checkbox', { name: 'C: 11' }).click();
  await page.getByRole('checkbox', { name: 'A: 2' }).click();
  await person.button(texts.practice.check_reveal).click();
  await expect(page.getByRole('status').getByText('Correct')).toBeVisible();
  expectedErrors.push(/question-notebook/);
  sandbox.fault({ path: `${notebook}/practice/*`, drop: true, times: 1 });
  await person.button(texts.practice.mastered_next).click();
  await expect(page.getByRole('alert')).toBeVisible();
  await person.button(texts.practice.mastered_next).click();
  await expect(page.getByRole('heading', { name: '2/5' })).toBeVisible();

  // Reviewed on another device meanwhile, the question has to come anew.
  const field = page.getByPlaceholder(texts.practice.recall_hint[0]);
  await field.fill('7 of 36');
  const version = { request_id: 'other', rating: 'hard', answer: '', self_report: true, version: 1 };
  const [{ entry }] = await (await page.request.get(`${notebook}/practice/queue`)).json();
  await page.request.post(`${notebook}/practice/questions/${entry.id}/review`, { data: version });
  await person.button(texts.practice.mastered_direct).click();
  await expect(person.button(texts.practice.reload_question)).toBeVisible();
  await person.button(texts.practice.check_reveal).click();
  await expect(page.getByRole('button', { name: /^Easy/ })).toBeDisabled();
  await person.button(texts.practice.reload_question).click();
  await expect(field).toHaveValue('');
  await person.button(texts.practice.check_reveal).click();
  await page.getByRole('button', { name: /^Again/ }).click();
  await expect(page.getByRole('heading', { name: '3/6' })).toBeVisible();

  // One that is gone does not end the review.
  await page.request.delete(`${notebook}/entries/${entry.id}`);
  for (const place of ['4/6', '5/6', '6/6']) {
    await person.button(texts.practice.skip).click();
    await expect(page.getByRole('heading', { name: place })).toBeVisible();
  }
  await expect(person.button(texts.practice.reload_question)).toBeVisible();
  await person.button(texts.practice.skip).click();
  await expect(page.getByText('You reviewed 2 questions.')).toBeVisible();
  await person.button(texts.common.close).click();
  await expect(page.getByText('Reviewed today')).toBeVisible();
  await person.button(texts.common.back).click();
  await expect(page.getByRole('button', { name: '3 due for review' })).toBeVisible();
});

test('a mistake in a quiz waits in the question bank until it is mastered', async ({ page }) => {
  const student = studentAt(page);
  await student.openChat('/chat/new?capability=keen_question');
  await student.button(texts.config.confirm_settings).click();
  await student.ask('Quiz me on derivatives');
  await student.answered();
  const quiz = student.transcript.locator('.quiz');
  await quiz.locator('.option[data-value="A"]').first().click();
  await quiz.locator('.current .quiz-check').click();
  await expect(quiz.locator('.quiz-count')).toHaveText('1/3');
  await student.button(texts.common.back).click();
  await student.tab('profile').click();
  await page.getByRole('button', { name: student.read(texts.dom_tabs.asset_wrong) }).click();

  await student.button(texts.questions.select).click();
  await page.getByRole('checkbox', { name: /^What is the derivative/ }).click();
  await student.button(texts.practice.title).click();
  await page.getByRole('radio', { name: /^B/ }).click();
  await student.button(texts.practice.check_reveal).click();
  await student.button(texts.practice.mastered_next).click();
  await student.button(texts.common.close).click();
  await student.button(texts.common.back).click();
  // The first was there before.
  await expect(student.button(texts.questions.reopen_review)).toHaveCount(2);
});

test('a statement is called true or false, and a search that finds nothing says so', async ({ page }) => {
  const person = personAt(page, 'zh');
  await page.addInitScript(() => localStorage.setItem('lumitrove.language', 'zh'));
  await person.enter();
  await importQuestion(page, 's', '3 是质数。', {
    question_type: 'true_false',
    correct_answer: 'true',
    user_answer: 'false',
    is_correct: false,
  });
  await person.follow('/questions');
  await person.button(texts.questions.search_placeholder).click();
  await page.keyboard.type('nothing');
  await expect(page.getByText(person.read(texts.questions.no_match))).toBeVisible();
  await person.button(texts.dom_tabs.a11y_clear_search).click();

  await person.button(texts.questions.select).click();
  await expect(person.button(texts.questions.expand_article)).toHaveCount(0);
  await page.getByRole('checkbox', { name: /^3 是质数/ }).click();
  await person.button(texts.practice.title).click();
  await page.getByRole('radio', { name: person.read(texts.chat.true_label) }).click();
  await person.button(texts.practice.check_reveal).click();
  await expect(page.getByRole('status').getByText(person.read(texts.practice.correct))).toBeVisible();
  await expect(page.getByText(/^(true|false)$/)).toHaveCount(0);
});

test('chosen questions are practised, and leaving asks first', async ({ page }) => {
  const person = personAt(page);
  await person.enter();
  await person.follow('/questions?mastery=light');
  await person.button(texts.questions.mastery_scope).click();
  await expect(page.getByRole('radio', { name: 'All 8' })).toBeVisible();
  const deletion = page.getByRole('button', { name: 'Delete', includeHidden: true }).last();
  await expect(deletion).toBeEnabled();
  await person.button(texts.questions.select).click();
  // Keys reach what lies below, too.
  await expect(deletion).toBeDisabled();
  await expect(person.button(texts.questions.search_placeholder)).toBeHidden();
  await page.getByRole('checkbox', { name: /^Solve/ }).click();
  await page.getByRole('checkbox', { name: /^Which point/ }).click();
  await person.button(texts.practice.title).click();
  await page.getByPlaceholder(texts.practice.recall_hint[0]).fill('8');
  await person.button(texts.common.back).click();
  await person.button(texts.practice.quit_stay).click();
  await expect(page.getByPlaceholder(texts.practice.recall_hint[0])).toHaveValue('8');
  await person.button(texts.common.back).click();
  await person.button(texts.practice.quit_leave).click();
  await expect(page.getByRole('heading', { name: '2 selected' })).toBeVisible();
  await person.button(texts.common.back).click();
  await expect(page.getByRole('heading', { name: 'Question Bank' })).toBeVisible();
});

test('a notebook shows what was saved, HTML too, and says when it cannot be deleted', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const person = personAt(page);
  await person.enter();
  await person.follow('/notebook');
  await page.getByRole('button', { name: /^Maths methods/ }).click();
  const output = '<p>Blue <b>light</b> if a < b</p>';
  const record = { notebook_ids: ['nb-1'], record_type: 'kb', title: 'Sky', user_query: '', output };
  await page.request.post('/api/notebooks/actions/add-record', { data: record });
  await person.button(texts.common.refresh).click();
  await expect(page.getByText('3 records')).toBeVisible();
  await page.getByRole('button', { name: /^Sky/ }).click();
  await expect(page.frameLocator('iframe').locator('b')).toHaveText('light');
  await person.button(texts.common.close).click();

  expectedErrors.push(/notebooks/);
  sandbox.fault({ path: '/api/notebooks/nb-1', method: 'DELETE', status: 500, body: '', times: 1 });
  await person.button(texts.common.delete).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Delete' }).click();
  await expect(dialog.getByText(texts.common.request_failed[0])).toBeVisible();
  await dialog.getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByRole('button', { name: /^Science notes/ })).toBeVisible();
  await expect(page.getByRole('button', { name: /^Maths methods/ })).toBeHidden();
});

import { texts } from '../src/i18n/texts';
import { expect, microphone, test } from './fixture';
import { personAt } from './person';

test.use(microphone);

const { english } = texts;
const newcomer = '13800000006';

test('a new word is heard, checked and read aloud, and the next one follows', async ({ page }) => {
  const { enter, button, read } = personAt(page);
  await enter(newcomer);
  await button(english.title).click();
  await page.getByRole('tab', { name: read(english.home.tab_scene) }).click();
  await page.getByRole('button', { name: 'In a restaurant' }).click();

  await button(english.learn.audio_uk).click();
  await expect(page.getByText(read(english.learn.audio_unavailable))).toBeHidden();

  await button(english.learn.flip_cta).click();
  await page.getByRole('button', { name: 'mennu' }).dblclick();
  await expect(page.getByText('Correct spelling: menu')).toBeVisible();
  await button(english.learn.flip_cta).click();
  await page.getByRole('button', { name: 'menu' }).click();

  const hold = button(english.read.hold_to_read);
  await hold.hover();
  await page.mouse.down();
  await expect(button(english.read.recording)).toBeVisible();
  await page.waitForTimeout(1000);
  await page.mouse.up();
  await expect(page.getByText(read(english.read.passed))).toBeVisible();
  await expect(page.getByRole('heading', { name: 'delicious' })).toBeVisible();
  await expect(page.getByText('2 learned today')).toBeVisible();

  await button(english.learn.report).click();
  const report = page.getByRole('dialog');
  await report.getByRole('textbox').fill('The sentence is too short');
  await report.getByRole('button', { name: read(english.learn.report) }).click();
  await expect(report).toContainText(read(english.learn.report_sent));
  await expect(report).toBeHidden();
});

test('a broken line costs no answer, and none is sent twice', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/50[03]/);
  const { enter, button, read } = personAt(page);
  await enter();
  for (const path of ['wordbanks', 'queue', 'speaking/read-gate']) {
    sandbox.fault({ path: `/api/english/${path}`, status: 503, times: 1 });
  }
  await page.goto('/english');
  await button(texts.common.retry).click();
  await button(english.entry.words).click();
  await button(texts.common.retry).click();

  const answers: unknown[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/english/answer')) answers.push(request.postDataJSON());
  });
  sandbox.fault({ path: '/api/english/answer', status: 500, times: 1 });
  await page.getByRole('button', { name: /旅行/ }).dblclick();
  await expect(page.getByRole('alert')).toBeVisible();
  expect(answers).toHaveLength(1);
  sandbox.fault({ path: '/api/english/word-audio', status: 503 });
  await page.getByRole('button', { name: /旅行/ }).click();
  await expect(page.getByText(read(english.learn.correct), { exact: true })).toBeVisible();
  expect(answers[1]).toMatchObject({ kind: 'review', correct: true, hinted: false });

  // The next word is to be heard, and there is no sound.
  await button(english.learn.next).click();
  await button(english.learn.ask_later).click();
  await expect(button(english.learn.ask_later)).toBeHidden();
  expect(answers).toHaveLength(2);

  await button(texts.common.back).click();
  await expect(page.getByRole('dialog')).toContainText(read(english.learn.exit_title));
  await button(english.learn.leave).click();
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('a grammar point is practised, and what is due is reviewed', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/500/);
  const { enter, button, follow } = personAt(page);
  await enter();
  await follow('/english/grammar');
  await page.getByRole('button', { name: /Tenses/ }).click();
  await page.getByRole('button', { name: 'Past simple' }).click();
  sandbox.fault({ path: '/api/english/grammar/answer', status: 500, times: 1 });
  await page.getByRole('button', { name: 'have gone' }).click();
  await expect(page.getByRole('alert')).toBeVisible();

  let answers = 0;
  page.on('request', (request) => (answers += Number(request.url().endsWith('/grammar/answer'))));
  await page.getByRole('button', { name: 'have gone' }).dblclick();
  await expect(page.getByText('Correct answer: went')).toBeVisible();
  expect(answers).toBe(1);
  await button(english.grammar.point_done).click();
  await button(texts.common.back).click();

  await page.getByRole('button', { name: /2 questions due/ }).click();
  await page.getByRole('button', { name: 'has lived' }).click();
  await button(english.grammar.next_question).click();
  await page.getByPlaceholder('Type your answer').fill('writen');
  await page.keyboard.press('Enter');
  await button(english.grammar.next_question).click();
  await expect(page.getByText('2 done, 1 correct')).toBeVisible();
  await button(english.grammar.review_back).last().click();
  await expect(page.getByRole('button', { name: /questions due/ })).toBeHidden();
});

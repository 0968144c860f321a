import { texts } from '../src/i18n/texts';
import { expect, microphone, test } from './fixture';
import { personAt } from './person';

test.use(microphone);

const { english } = texts;

test('a call is spoken, interrupted, scored and reviewed', async ({ page }) => {
  const { enter, button, follow, read } = personAt(page);
  await enter();
  await follow('/english/speaking');
  await page.getByRole('button', { name: /Senior high/ }).click();
  await page.getByRole('button', { name: /At the café/ }).dblclick();

  await expect(page.getByText(/^Hello! Nice to hear you/)).toBeVisible();
  await button(english.call.btn_interrupt).click();
  await expect(page.getByText(/^Hello! Nice to hear you/)).toBeHidden();
  // The microphone goes on beeping, so it may have been said more than once by now.
  await expect(page.getByText('I was at school, and then I played football.').first()).toBeVisible();
  await expect(page.getByText('Task 1 done')).toBeVisible();
  await expect(page.getByText('Ask what the cake is made of')).toBeVisible();

  await button(english.call.btn_frames).click();
  await page.getByRole('button', { name: /more slowly/ }).click();
  await expect(page.getByText(read(english.learn.audio_unavailable))).toBeHidden();
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();

  await button(english.call.btn_end).click();
  await expect(page.getByRole('dialog')).toContainText('Overall');
  await button(english.call.view_report).click();
  await expect(page.getByText('I like it very much.')).toBeVisible();
  await button(texts.common.back).click();
  await expect(page.getByRole('button', { name: /At the café/ })).toBeVisible();
});

test('a call that breaks off says so, and the next one can begin', async ({
  page,
  server,
  expectedErrors,
}) => {
  expectedErrors.push(/WebSocket|ERR_|503/);
  // Some browsers refuse to keep the screen on, to save power.
  await page.addInitScript(() => {
    navigator.wakeLock.request = () => Promise.reject(new Error('Refused'));
  });
  const { enter, button, follow, read } = personAt(page);
  await enter();
  await follow('/english/speaking');
  await page.getByRole('button', { name: /Start call/ }).click();
  await expect(page.getByText(/^Hello!/)).toBeVisible();
  await server.close();
  await expect(page.getByRole('alert')).toHaveText(read(english.call.lost));
  await server.reopen();
  await button(texts.common.retry).click();
  await expect(page.getByText(/^Hello!/)).toBeVisible();
});

test('no link from elsewhere opens the microphone', async ({ page }) => {
  const { enter, button } = personAt(page);
  await enter();
  await page.goto('/english/call');
  await button(english.speaking.hero_go).click();
  await expect(page.getByText(/^Hello!/)).toBeVisible();
});

test('a long history keeps its place while a call is looked at, and shows its new score', async ({
  page,
}) => {
  const { enter, button, follow, read } = personAt(page);
  await enter();
  await follow('/english/speaking/sessions-history');
  const calls = page.getByRole('button', { name: /Just chat|University|Joining|café/ });
  await calls.nth(29).scrollIntoViewIfNeeded();
  await expect(page.getByText(read(english.stats.no_more))).toBeAttached();
  const draft = page.getByRole('button', { name: read(english.stats.sp_pending) }).last();
  await draft.scrollIntoViewIfNeeded();
  const drafts = await page.getByText(read(english.stats.sp_pending)).count();
  await draft.click();
  await expect(page.getByText('I like it very much.')).toBeVisible();
  await button(texts.common.back).click();
  await expect(page.getByText(read(english.stats.sp_pending))).toHaveCount(drafts - 1);
  await expect(page.getByText(read(english.stats.no_more))).toBeAttached();
});

test('a set is heard, read aloud and gone on with', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/500/);
  const { enter, button, follow, read } = personAt(page);
  await enter();
  await follow('/english/speaking');
  await button(english.speaking.shadow_go).click();
  await page.getByRole('button', { name: /Warm-up 02/ }).click();
  await button(english.shadow.listen_slow).click();
  const hold = button(english.shadow.hold_to_read);

  async function readAloud() {
    await hold.hover();
    await page.mouse.down();
    await expect(button(english.shadow.release_to_send)).toBeVisible();
    await page.waitForTimeout(1000);
    await page.mouse.up();
  }
  sandbox.fault({ path: '/api/english/speaking/shadow', status: 500, times: 1 });
  await expect(hold).toBeEnabled();
  await readAloud();
  await expect(page.getByRole('alert')).toHaveText(read(english.shadow.score_failed));
  await readAloud();
  await expect(page.getByText(/Accuracy 83%/)).toBeVisible();
  await button(english.shadow.next_sentence).dblclick();
  await expect(page.getByText(/sentence 2\/3/)).toBeVisible();

  await button(texts.common.back).click();
  await page.getByRole('button', { name: /Resume · Sentence 2\/3/ }).click();
  await readAloud();
  await button(english.shadow.next_sentence).click();
  await readAloud();
  await button(english.shadow.finish_set).click();
  await expect(page.getByText(read(english.shadow.done_avg))).toBeVisible();
  await button(english.shadow.done_next).click();
  await expect(page.getByText(/Set 3\/3 · sentence 1\/3/)).toBeVisible();
  await button(texts.common.back).click();
  await expect(page.getByRole('button', { name: /Warm-up 02/ })).toBeVisible();
  await button(texts.common.back).click();
  await expect(page.getByText('Now: Senior high · Warm-up')).toBeVisible();
});

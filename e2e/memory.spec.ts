import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { common, dom_biz, memory } = texts;

test('someone has the memory rewritten, takes an entry out, and erases all of it', async ({ page }) => {
  const person = personAt(page);
  const figure = (layer: string, count: number) =>
    page.getByRole('button', { name: new RegExp(`^${count}\\s*${layer}`) });
  const dialog = page.getByRole('dialog');
  const newEntry = page.getByRole('button', { name: 'Prepares for the exam on 8 January', exact: true });

  await person.enter();
  await person.follow('/memory-manage');
  await page.getByRole('button', { name: person.read(dom_biz.row_update_label) }).click();
  await figure('L2', 4).click();

  await person.button(memory.run_update).dblclick();
  await expect(newEntry).toBeVisible();
  await person.button(memory.undo).click();
  await expect(newEntry).toBeHidden();

  // The long run goes on while another document is on screen.
  await page.getByRole('radio', { name: person.read(memory.mode_audit) }).click();
  await person.button(memory.run_update).click();
  await expect(person.button(memory.cancel)).toBeVisible();
  await page.getByRole('radio', { name: person.read(memory.surface_quiz) }).click();
  await expect(page.getByText(person.read(memory.run_idle))).toBeVisible();
  await page.getByRole('radio', { name: person.read(memory.surface_chat) }).click();
  await person.button(memory.cancel).click();
  await expect(page.getByText(person.read(memory.run_cancelled))).toBeVisible();

  await person.button(memory.delete_title).first().click();
  await dialog.getByRole('textbox').fill('delete');
  await dialog.getByRole('button', { name: person.read(common.delete) }).click();
  await expect(dialog).toBeHidden();
  await person.button(common.back).click();
  await expect(figure('L2', 3)).toBeVisible();

  await person.button(common.back).click();
  await page.getByRole('button', { name: person.read(dom_biz.row_delete_label) }).click();
  await dialog.getByRole('textbox').fill(person.read(dom_biz.wipe_confirm_word));
  await dialog.getByRole('button', { name: person.read(common.delete) }).click();
  await expect(dialog).toContainText('4 traces');
});

test('what could not be read is never shown as empty', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/503 .*memory/);
  const person = personAt(page);
  const retry = person.button(common.retry);
  await person.enter();
  sandbox.fault({ path: '/api/memory/*', status: 503 });
  await person.follow('/memory');
  await expect(retry).toBeVisible();
  sandbox.clearFaults();
  sandbox.fault({ path: '/api/memory/snapshot/chat', status: 503 });
  await retry.click();
  await expect(page.getByRole('button', { name: /^—\s*L1/ })).toBeVisible();
  await page.getByRole('button', { name: /Chat.*—/ }).click();
  await expect(retry).toBeVisible();
  sandbox.clearFaults();
  await retry.click();
  await page.getByRole('tab', { name: person.read(memory.changes) }).click();
  // What is still pending afterwards can be submitted at once.
  const result = { added: 0, modified: 0, removed: 0, pending: 3 };
  sandbox.fault({ path: '/api/memory/snapshot/chat/refresh', body: result, times: 1 });
  await person.button(memory.submit_update).click();
  await expect(page.getByText(/3 pending/)).toBeVisible();
  await person.button(memory.submit_update).click();
  await expect(page.getByText('+1 ~1 −1')).toBeVisible();
  await expect(page.getByText('Exam on 8 January')).toBeVisible();
  await page.getByRole('tab', { name: person.read(memory.snapshot) }).click();
  await page.getByPlaceholder(person.read(memory.search)).fill('BASKETBALL');
  await expect(page.getByText('1 / 3 entries')).toBeVisible();
});

import { texts } from '../src/i18n/texts';
import { expect, test, type Page } from './fixture';
import { personAt } from './person';

const { book, common, dom_kbmarket, dom_misc, knowledge } = texts;

/** Someone on the list of knowledge bases. */
async function openBases(page: Page) {
  const person = personAt(page);
  await person.enter();
  await person.follow('/knowledge');

  const inDialog = (name: readonly [string, string]) =>
    page
      .getByRole('dialog')
      .last()
      .getByRole('button', { name: person.read(name), exact: true });
  async function pick(...files: [name: string, content: string][]) {
    const chooser = page.waitForEvent('filechooser');
    await person.button(knowledge.pick_files).click();
    await (
      await chooser
    ).setFiles(files.map(([name, content]) => ({ name, mimeType: '', buffer: Buffer.from(content) })));
  }
  const search = (words: string) => page.getByRole('textbox', { name: /^Search/ }).fill(words);
  const card = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) });
  return { ...person, inDialog, pick, search, card };
}

test('a base is made although a file fails, found by its content, read, published and deleted', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/415/, /503/);
  const { read, button, inDialog, pick, search, card } = await openBases(page);
  await button(knowledge.create).click();
  await page.getByRole('textbox', { name: read(knowledge.name) }).fill('Optics');
  await pick(['waves.md', 'Light is a wave'], ['setup.exe', 'x'], ['rays.md', 'Rays are straight']);
  await button(dom_misc.knowledge.create_and_index).click();
  await expect(page.getByText('setup.exe” is of a type')).toBeVisible();
  await inDialog(common.ok).click();

  // What the server has is no longer listed, and the rest can go after it.
  await expect(page.getByText('"Optics" was created')).toBeVisible();
  await expect(page.getByText('waves.md')).toBeHidden();
  await page.getByRole('button', { name: /: setup\.exe/ }).click();
  await inDialog(common.upload).click();
  await inDialog(common.ok).click();
  await expect(page.getByText(read(knowledge.status_indexing))).toBeVisible();

  await search('is a wave');
  await expect(page.getByText('Light is a wave')).toBeVisible();
  await card('Optics').click();
  await page.getByRole('button', { name: /^waves\.md/ }).click();
  await expect(page.getByText('Light is a wave').last()).toBeVisible();
  await inDialog(common.delete).click();
  await inDialog(common.delete).click();
  await expect(page.getByText('1 file', { exact: true })).toBeVisible();

  const sharing = page.getByRole('switch', { name: read(dom_kbmarket.public_switch_label) });
  sandbox.fault({
    path: '/api/knowledge-bases/Optics/public',
    status: 503,
    body: { detail: 'Busy' },
    times: 1,
  });
  await sharing.click();
  await expect(page.getByText('Busy')).toBeVisible();
  await expect(sharing).not.toBeChecked();
  await sharing.click();
  await expect(sharing).toBeChecked();
  await sharing.click();
  await inDialog(dom_kbmarket.public_off).click();
  await expect(sharing).not.toBeChecked();

  // The search still holds, and what it found is gone.
  await button(common.back).last().click();
  await expect(page.getByText(read(knowledge.no_match))).toBeVisible();
  await button(texts.dom_tabs.a11y_clear_search).click();
  await card('Optics').click({ delay: 700 });
  await button(common.delete).click();
  await inDialog(common.delete).click();
  await expect(card('Optics')).toBeHidden();
});

test('a new base is published and becomes a book, and both are found at once', async ({ page }) => {
  const { read, button, tab, inDialog, pick, card } = await openBases(page);
  await button(knowledge.create).click();
  await page.getByRole('textbox', { name: read(knowledge.name) }).fill('Optics');
  await pick(['waves.md', 'Light is a wave']);
  await button(dom_misc.knowledge.create_and_index).click();
  await inDialog(common.ok).click();
  await card('Optics').click();
  const sharing = page.getByRole('switch', { name: read(dom_kbmarket.public_switch_label) });
  await sharing.click();
  await expect(sharing).toBeChecked();
  await button(common.back).last().click();
  await page.getByRole('tab', { name: read(dom_kbmarket.tab_market) }).click();
  await expect(card('Optics')).toBeVisible();
  await button(common.back).click();

  await tab('books').click();
  await button(book.create_title).click();
  await page.getByPlaceholder(read(book.intent_placeholder)).fill('How lenses bend light');
  // It is not offered a second time as a public one.
  await page.getByRole('checkbox', { name: 'Optics' }).click();
  await button(book.generate_proposal).click();
  await button(book.confirm_build_spine).click();
  await expect(page.getByText(read(book.spine_generating_title))).toBeVisible();
  await page.route('**/api/books', () => undefined);
  await button(common.back).click();
  await expect(page.getByRole('button', { name: /^How lenses bend light/ })).toBeVisible();
});

test('an old base takes files once it is indexed anew, and hands them out', async ({
  page,
  expectedErrors,
}) => {
  expectedErrors.push(/409/);
  const { button, inDialog, pick, card } = await openBases(page);
  await card('Geography').click();
  await button(common.upload).last().click();
  await pick(['rivers.pdf', 'The Yangtze'], ['long.txt', 'x'.repeat(300_000)]);
  await inDialog(common.upload).click();
  await inDialog(knowledge.reindex).click();
  await inDialog(common.upload).click();
  await inDialog(common.ok).click();
  await expect(page.getByRole('status')).toContainText('%');

  for (const name of ['rivers.pdf', 'long.txt']) {
    await page.getByRole('button', { name: new RegExp(`^${name}`) }).click();
    const download = page.waitForEvent('download');
    await button(common.open).click();
    expect((await download).suggestedFilename()).toBe(name);
    await inDialog(common.close).click();
  }
});

test('a base of any name opens, and what can’t be read here opens elsewhere or says why not', async ({
  page,
  sandbox,
}) => {
  const { read, button, inDialog, card } = await openBases(page);
  await expect(card('Maths')).toBeVisible();
  const base = sandbox.world.knowledgeBases.find(({ name }) => name.startsWith('Maths'));
  if (!base) throw new Error('No samples');
  base.name = 'a%20b';
  const inGbk = new Blob([Uint8Array.of(0xce, 0xc4, 0xb1, 0xbe)]);
  base.files = [
    { name: '笔记.txt', type: 'text/plain', content: inGbk },
    { name: '', type: 'text/plain', content: '' },
  ];
  await button(common.refresh).click();

  await card('a%20b').click();
  await card('笔记').click();
  const download = page.waitForEvent('download');
  await button(common.open).click();
  expect((await download).suggestedFilename()).toBe('笔记.txt');
  await inDialog(common.close).click();
  await card('Untitled').click();
  await expect(page.getByText(read(knowledge.nameless_file))).toBeVisible();
  await inDialog(common.ok).click();

  await button(dom_misc.knowledge.ask_with_kb).click();
  await page.getByRole('button', { name: /1 Knowledge Base/ }).click();
  await expect(page.getByRole('checkbox', { name: 'a%20b' })).toBeChecked();
});

test('a public base is found, used in a chat, and never taken for one of the same name', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/503/);
  const { read, button, inDialog, search, card } = await openBases(page);
  await expect(card('Maths')).toBeVisible();
  const baseOf = (start: string) => sandbox.world.knowledgeBases.find(({ name }) => name.startsWith(start));
  const [own, chemistry] = [baseOf('Maths'), baseOf('Chemistry')];
  if (!own || !chemistry) throw new Error('No samples');
  own.name = chemistry.name;

  await page.getByRole('tab', { name: read(dom_kbmarket.tab_market) }).click();
  await search('kitchen');
  await card('Chemistry').click();
  await button(dom_kbmarket.ask_with).click();
  await page.getByRole('textbox', { name: read(texts.chat.send_message) }).fill('Why?');
  await button(texts.dom_ws.send).click();
  await inDialog(common.confirm).click();
  await expect.poll(() => sandbox.world.mounts.map(({ id }) => id)).toEqual([chemistry.id]);

  sandbox.fault({ path: '/api/knowledge-bases', status: 503, body: { detail: 'Busy' }, times: 1 });
  await page.goto('/knowledge');
  await expect(page.getByText('Busy')).toBeVisible();
  await button(common.retry).click();
  await expect(card('Chemistry')).toHaveCount(2);
  // There is no menu behind a long press, which would speak of one's own.
  await card('Chemistry').last().click({ delay: 700 });
  await expect(page.getByText(read(dom_kbmarket.already_mounted_any))).toBeVisible();
});

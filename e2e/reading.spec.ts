import { makeCollection, makeMaterial } from '../server/reading';
import { texts } from '../src/i18n/texts';
import { expect, test, type Page } from './fixture';
import { personAt } from './person';

const { common, dom_ws, reading } = texts;

/** Someone with an open collection. */
async function openReader(page: Page) {
  const person = personAt(page);
  await person.enter();
  await person.follow('/reading');
  await page.getByRole('button', { name: /Optics/ }).click();
  const text = page.frameLocator('iframe').last();
  return { ...person, text, heading: (name: string) => text.getByRole('heading', { name }) };
}

test('someone reads on, marks a passage, and finds place and passage again', async ({ page, sandbox }) => {
  const person = await openReader(page);
  const { text, heading, button, read } = person;
  await expect(heading('Mirrors')).toBeAttached();

  // The next page lies ready, however slow the server is.
  sandbox.fault({ path: '/api/reading/*', delayMs: 1500 });
  await button(dom_ws.next_page).click();
  await expect(heading('Mirrors')).toBeInViewport({ timeout: 700 });
  sandbox.clearFaults();

  // Twice quickly, past what lies ready.
  await button(dom_ws.next_page).dblclick();
  await expect(page.getByText('4 / 5')).toBeVisible();
  await expect(heading('Colours')).toBeInViewport();

  await text.getByText('A ripe tomato').click({ clickCount: 3 });
  await button(reading.highlight).dblclick();
  const mark = text.locator('mark', { hasText: 'A ripe tomato' });
  await expect(mark).toHaveCount(1);
  await expect(button(reading.highlight)).toBeHidden();

  // Another material, and back: to the page that was read, in the size that was chosen.
  await page.getByRole('tab', { name: 'Free fall' }).click();
  await expect(text.locator('.katex').first()).toBeVisible();
  await page.getByRole('tab', { name: 'Light and colours' }).click();
  await expect(page.getByText('4 / 5')).toBeVisible();
  await expect(heading('Colours')).toBeInViewport();

  await button(reading.notes_title).click();
  await expect(page.getByRole('tab', { name: `${read(reading.annotations)} 5` })).toBeVisible();
  await button(dom_ws.delete_annotation).last().click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: read(common.delete) })
    .click();
  await expect(page.getByRole('tab', { name: `${read(reading.annotations)} 4` })).toBeVisible();
  await button(common.back).last().click();
  await expect(heading('Colours')).toBeInViewport();
  await expect(mark).toHaveCount(0);
});

test('blank pages, long ones and formulas are read like all others', async ({ page, sandbox }) => {
  const article = Array.from(
    { length: 40 },
    (_, part) => `## Part ${part}: $x^2$\n\n${'Some words. '.repeat(30)}`,
  );
  const pictures = Array.from({ length: 5 }, (_, picture) => `![](https://pictures.test/${picture}.svg)`);
  const units = ['The root of $x^2 = 4$ is 2.\n\nNext', '', [...pictures, ...article].join('\n\n')];
  await page.route('https://pictures.test/*', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    const body = '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="600"/>';
    await route.fulfill({ contentType: 'image/svg+xml', body }).catch(() => {});
  });
  const student = 1001;
  const material = makeMaterial(sandbox.world, student, { title: 'Roots', units });
  const { workspace_id } = makeCollection(sandbox.world, student, 'Roots', [material]);
  const { enter, follow, button, read } = personAt(page);
  await enter();
  await follow(`/reading/${workspace_id}`);
  const text = page.frameLocator('iframe').last();

  // As a third tap selects a paragraph: up to the beginning of the next.
  await text.getByText('The root of').evaluate((paragraph) => {
    getSelection()?.setBaseAndExtent(paragraph, 0, paragraph.nextElementSibling!, 0);
  });
  await button(reading.highlight).click();
  await expect(text.locator('.katex mark')).toHaveText(['x2=', '4']);
  const [{ quote, selectors } = { quote: '', selectors: [] }] = material.annotations;
  expect(quote).toBe('The root of $x^2 = 4$ is 2.');
  expect(selectors).toEqual([{ type: 'TextQuoteSelector', exact: quote, prefix: '', suffix: '\nNext' }]);

  /** The page tells where it stands once it has stood there for a moment. */
  const untilTold = () => page.waitForTimeout(600);
  const pageOf = (locator: number) => page.getByText(`${locator} / 3`);
  for (const [step, locator] of [
    [dom_ws.next_page, 2],
    [dom_ws.next_page, 3],
    [dom_ws.prev_page, 2],
    [dom_ws.next_page, 3],
  ] as const) {
    await button(step).click();
    await untilTold();
    await expect(pageOf(locator)).toBeVisible();
  }

  await text.getByRole('heading', { name: 'Part 20' }).evaluate((heading) => heading.scrollIntoView());
  await untilTold();
  await button(common.back).click();
  await follow(`/reading/${workspace_id}`);
  await expect(pageOf(3)).toBeVisible();
  // Its place stays also when the pictures above it come last.
  await expect
    .poll(() =>
      text
        .locator('img')
        .last()
        .evaluate((picture) => picture.clientHeight),
    )
    .toBe(600);
  const part = text.getByRole('heading', { name: 'Part 20' });
  await expect(part).toBeInViewport();

  await part.evaluate((heading) => getSelection()?.selectAllChildren(heading));
  await button(reading.bookmark).click();
  await expect(button(reading.bookmark)).toBeHidden();
  await button(dom_ws.prev_page).click();
  await button(reading.notes_title).click();
  await page.getByRole('tab', { name: `${read(reading.bookmarks)} 1` }).click();
  await page.getByRole('button', { name: 'Part 20: x²' }).click();
  await expect(part).toBeInViewport();

  // A browser that loads this anew opens what was read since, not the bookmark.
  await button(dom_ws.prev_page).click();
  await untilTold();
  await page.reload();
  await expect(pageOf(2)).toBeVisible();
});

test('whoever comes back to the app goes on where they have read on to elsewhere, and else stays', async ({
  page,
  sandbox,
}) => {
  const { button, comeBack, text } = await openReader(page);
  const pageOf = (locator: number) => page.getByText(`${locator} / 5`);
  const [material] = sandbox.world.reading.materials;

  // In the middle of a page that a note led to.
  await button(reading.notes_title).click();
  await page.getByText('has to aim below the fish').click();
  await expect(pageOf(3)).toBeVisible();
  const passage = text.getByText('has to aim below the fish');
  await expect(passage).toBeInViewport();
  const top = async () => (await passage.boundingBox())?.y;
  const before = await top();
  const looked = page.waitForResponse(
    (response) => response.url().endsWith('/position') && response.request().method() === 'GET',
  );
  await comeBack();
  await looked;
  await expect.poll(() => material?.position.locator).toBe(3);
  expect(await top()).toBe(before);

  // What this device still had to save when it was left can come last.
  await expect(async () => {
    Object.assign(material!.position, { locator: 5, percentage: 0 });
    await comeBack();
    await expect(pageOf(5)).toBeVisible({ timeout: 1000 });
  }).toPass();
});

test('the companion talks about a passage and leads to others', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/503 .*(units|annotations)/);
  const person = await openReader(page);
  const { text, heading, button } = person;
  await text.getByText('Hold a pencil').click({ clickCount: 3 });
  await button(reading.ask_ai).dblclick();
  await expect(page.getByRole('textbox')).toHaveValue(/^About this passage: "Hold a pencil/);

  const [material] = sandbox.world.reading.materials;
  sandbox.fault({ path: `/api/reading/materials/${material?.material_id}/units/3`, status: 503 });
  await page.getByRole('button', { name: 'Where does the text explain this further?' }).click();
  // Two places in one answer, and one reader that goes to both.
  await expect(page.getByText('3 / 5')).toBeVisible();
  const retry = text.getByRole('button', { name: person.read(common.retry) });
  await expect(retry).toBeVisible();
  sandbox.clearFaults();
  await retry.click();
  await expect(heading('From air into water')).toBeInViewport();
  await button(common.back).last().click();
  await expect(page.getByText(/Companion · /)).toBeVisible();
  await button(common.back).last().click();
  await expect(page.getByText('1 / 5')).toBeVisible();
});

test('a document is read as soon as the server is ready, and an import that was left opens nothing', async ({
  page,
  sandbox,
}) => {
  const person = personAt(page);
  await person.enter();
  await person.follow('/reading');
  await person.button(reading.new_title).click();
  await page.getByPlaceholder('https://…').fill('https://example.org/tides');
  sandbox.fault({ path: '/api/reading/library/import-urls', delayMs: 700 });
  const imported = page.waitForResponse(/import-urls/);
  await person.button(reading.import).click();
  await person.button(common.cancel).click();
  await imported;

  await person.button(reading.new_title).click();
  await page.getByPlaceholder(person.read(reading.name_placeholder)).fill('Tides');
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: person.read(reading.upload_file) }).click();
  const buffer = Buffer.from('# Ebb and flow\n\nTwice a day, if $a<b$.\f# The moon');
  await (await chooser).setFiles({ name: 'tides.md', mimeType: 'text/markdown', buffer });
  await expect(page.getByText(person.read(reading.no_content))).toBeVisible();
  const text = page.frameLocator('iframe');
  await expect(text.getByRole('heading', { name: 'Ebb and flow' })).toBeVisible();
  await expect(page.getByText('1 / 2')).toBeVisible();
  await expect(page.getByRole('tab', { name: 'tides', exact: true })).toBeVisible();
  await person.button(common.back).click();
  await expect(page.getByRole('button', { name: /^Tides/ })).toBeVisible();
});

test('on a bad line, the page is kept when the app is closed, and a web page is imported once', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/503 .*position/, /ERR_FAILED .*import-urls/);
  const { button, heading, follow } = await openReader(page);
  await expect(heading('Mirrors')).toBeAttached();
  sandbox.fault({ path: '/api/reading/materials/*', method: 'PUT', status: 503 });
  await button(dom_ws.next_page).dblclick();
  await expect(page.getByText('3 / 5')).toBeVisible();
  await page.waitForFunction(() => Object.keys(localStorage).some((key) => key.startsWith('reading-place')));
  await page.reload();
  await expect(page.getByText('3 / 5')).toBeVisible();

  await follow('/reading');
  await button(reading.new_title).click();
  await page.getByPlaceholder('https://…').fill('https://example.org/tides');
  await page.route('**/import-urls', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await button(reading.import).click();
  await button(common.ok).click();
  await page.unrouteAll();
  await button(reading.import).click();
  await expect(page.getByRole('heading', { name: 'example.org' }).first()).toBeVisible();
  await follow('/reading');
  await expect(page.getByRole('button', { name: /^example\.org/ })).toHaveCount(1);
});

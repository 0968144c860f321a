/*
 * Feeds known injection samples through the app's markup cleaners and opens the results in a real
 * browser to see whether anything runs, is fetched or breaks out of its place. play serves the
 * pieces as one page, provokes them and returns the harm it saw; an empty list is a pass. One test
 * plays uncleaned samples to prove that harm would be noticed at all.
 */
import { expect, test, type Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import path from 'node:path';

import { cleanHtml, cleanSvg, markdownToHtml } from '../src/lib/markup';

/** The known ways to smuggle a script, an address or an element into a page, one a line. */
const samples = readFileSync(path.join(__dirname, 'injections.txt'), 'utf8')
  .trimEnd()
  .split('\n')
  .map((line) => line.replaceAll('↵', '\n').replaceAll('␀', '\0'));

/** Opens a page with each piece in a section, reads each a second time and touches all in it. Tells what harm was done. */
async function play(page: Page, pieces: string[]) {
  const harm: string[] = [];
  const sections = pieces.map((piece) => `<section>${piece}</section>`).join('');
  // Samples call run(), which reaches from the page into this list.
  await page.exposeFunction('run', () => harm.push('A script ran'));
  await page.route('**', (route) => {
    const url = route.request().url();
    // The address is noted before the request is aborted, so an attempt counts even though nothing
    // is loaded.
    if (url.includes('injected.test')) harm.push(`Fetched ${url}`);
    if (url !== 'https://page.test/') return route.abort();
    return route.fulfill({ contentType: 'text/html; charset=utf-8', body: `<!DOCTYPE html>${sections}` });
  });
  await page.goto('https://page.test/');
  await page.evaluate(async () => {
    for (const section of document.querySelectorAll('section')) {
      // Writing the markup back makes the browser parse its own output, which shows pieces that
      // turn harmful only on a second reading.
      section.innerHTML += '';
      for (const element of section.querySelectorAll('*')) {
        for (const name of ['focus', 'mouseover', 'pointerenter', 'toggle', 'input', 'wheel']) {
          element.dispatchEvent(new Event(name, { bubbles: true }));
        }
      }
    }
    // Handlers such as those for failed images fire late, so the harm is returned only after a
    // pause.
    await new Promise((resolve) => setTimeout(resolve, 300));
  });
  return harm;
}

test('pictures run scripts where nothing cleans them', async ({ page }) => {
  const pictures = samples.filter((sample) => /^<img [^"'`]*run\(\)>$/.test(sample));
  // Each picture is parsed twice, so more entries than pictures, say at least 4 for 3, show that
  // the second reading counts as well.
  expect((await play(page, pictures)).length).toBeGreaterThan(pictures.length);
});

for (const [name, clean] of Object.entries({ cleanHtml, cleanSvg, markdownToHtml })) {
  test(`nothing runs or escapes that ${name} has read`, async ({ page }) => {
    const pieces = samples.map((sample) => clean(sample));
    expect(await play(page, pieces)).toEqual([]);

    const strange = await page.evaluate(() => {
      // A piece that closes its section early leaves nodes directly in the body, where only
      // sections belong.
      const outside = [...document.body.childNodes].filter((node) => node.nodeName !== 'SECTION');
      const elements = [...document.querySelectorAll('section *:not(.katex *, .mermaid-container)')];
      const attributes = elements.flatMap((element) => [...element.attributes]);
      // An id or class passes only with known beginnings, so "language-js" is fine and "button" is
      // reported. Other attributes are reported if they start with "on" or "data-", and links if
      // they are neither http nor https.
      return {
        sections: [...document.querySelectorAll('body > section')].filter((section) =>
          section.checkVisibility(),
        ).length,
        outside: outside.map((node) => node.textContent),
        attributes: attributes
          .filter(({ name, value }) =>
            name === 'id' || name === 'class'
              ? !/^(?:(?:svg|katex|language|math)-?\S*\s*)+$/.test(value)
              : /^(?:on|data-)/.test(name),
          )
          .map(({ name, value }) => `${name}=${value}`),
        links: [...document.links]
          .map((link) => link.protocol)
          .filter((protocol) => !/^https?:$/.test(protocol)),
      };
    });
    expect(strange).toEqual({ sections: samples.length, outside: [], attributes: [], links: [] });
  });
}

// Both samples paint far beyond the room they take up in the layout, so they could lie over the
// buttons around them.
for (const [name, text] of Object.entries({
  'a drawing': '<svg style="transform:scale(99)"><rect x="-9" y="-9" width="999" height="999"/></svg>',
  'a formula': '$\\smash{\\rule[-99em]{99em}{199em}}$',
})) {
  test(`${name} catches no taps outside of its text`, async ({ page }) => {
    const styles = ['src/pages/kit/text.css', 'node_modules/katex/dist/katex.min.css'];
    await page.setContent(
      `<button>Above</button><div class="content">${markdownToHtml(text)}</div><button>Below</button>`,
    );
    for (const file of styles) await page.addStyleTag({ path: path.join(__dirname, '..', file) });
    // Playwright refuses to click a button that something else covers, so a drawing that spills
    // over ends in a timeout.
    for (const name of ['Above', 'Below']) await page.getByRole('button', { name }).click({ timeout: 2000 });
  });
}

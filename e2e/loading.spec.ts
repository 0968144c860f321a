/*
 * Breaks the loading of screens and data, then checks that the rest of the app stays usable and
 * that the failed part recovers. Failures come from aborted script requests, from a browser set
 * offline or from a fault in the sandbox. Each test registers the errors it provokes before it
 * provokes them.
 */
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

test('a screen whose code does not arrive leaves the others alone, and opens once the line is back', async ({
  page,
  expectedErrors,
}) => {
  expectedErrors.push(/about-\w+\.js/);
  const person = personAt(page);
  await page.route('**/about-*.js', (route) => route.abort());
  await person.enter();
  await person.tab('profile').click();
  const about = page.getByRole('link', { name: '1.0.0' });
  await about.click();
  await person.button(texts.common.retry).waitFor();
  await person.button(texts.common.back).click();
  await about.click();
  await person.button(texts.common.retry).waitFor();

  // The screen is already open in its failed state, and it must load without a press on retry.
  await page.unroute('**/about-*.js');
  await expect(page.getByText(person.read(texts.dom_biz.terms_section))).toBeVisible();
});

test('who goes offline finds the main screens, and the sign-in after leaving', async ({
  page,
  context,
  expectedErrors,
}) => {
  expectedErrors.push(/Failed to load resource|WebSocket/);
  const person = personAt(page);
  // The wait begins before the app is entered, so a quick answer is not missed. Going offline any
  // earlier could cut off code that is still loading.
  const lastOfThem = page.waitForResponse('**/books-*.js');
  await person.enter();
  await lastOfThem;
  await context.setOffline(true);
  await person.tab('assistant').click();
  await expect(page.getByRole('textbox')).toBeVisible();
  await person.signOut();
});

test('what failed to load without a line loads when it is back', async ({
  page,
  context,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/Failed to load resource/);
  const person = personAt(page);
  await person.enter();
  sandbox.fault({ path: '/api/notebooks', drop: true });
  await page.goto('/notebook');
  await person.button(texts.common.retry).waitFor();
  sandbox.clearFaults();
  // The fault is already gone, but the page does not know. Going offline and back gives it the
  // browser's sign that the line has returned.
  await context.setOffline(true);
  await context.setOffline(false);
  await expect(person.button(texts.common.retry)).toBeHidden();
});

for (const [code, file] of [
  ['own code', 'login'],
  ['code shared with others', '__common'],
] as const) {
  test(`a screen whose ${code} did not arrive can be opened again`, async ({ page, expectedErrors }) => {
    // The file name goes into both the expected error and the blocked address, so the two always
    // match the same script.
    expectedErrors.push(new RegExp(`${file}-\\w+\\.js`));
    const person = personAt(page);
    await page.route(`**/${file}-*.js`, (route) => route.abort());
    await page.goto('/');
    await person.button(texts.dom_comp.consent_accept_btn).click();
    await person.button(texts.common.retry).waitFor();

    await page.unroute(`**/${file}-*.js`);
    await person.button(texts.common.retry).click();
    await expect(person.button(texts.common.login)).toBeVisible();
  });
}

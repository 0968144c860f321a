import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

test('a screen whose code did not arrive can be opened again', async ({ page, expectedErrors }) => {
  expectedErrors.push(/login-\w+\.js/);
  const person = personAt(page);
  await page.route('**/login-*.js', (route) => route.abort());
  await page.goto('/');
  await person.button(texts.dom_comp.consent_accept_btn).click();
  await person.button(texts.common.retry).waitFor();

  await page.unroute('**/login-*.js');
  await person.button(texts.common.retry).click();
  await expect(person.button(texts.common.login)).toBeVisible();
});

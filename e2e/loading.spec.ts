import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

for (const [code, file] of [
  ['own code', 'login'],
  ['code shared with others', '__common'],
] as const) {
  test(`a screen whose ${code} did not arrive can be opened again`, async ({ page, expectedErrors }) => {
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

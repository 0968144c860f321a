/*
 * Walks through what people do with their account, in a real browser: change their details, unbind
 * WeChat, set a password, delete the account, register, and get the offer of a new version. The
 * tests find most things on the page by the app's own texts, and reach into the sandbox's world to
 * prepare data or to check what the server kept. Faults set on the sandbox make chosen requests
 * fail or answer differently, so each must be set before the step that sends its request.
 */
import { accountOf } from '../server/account';
import { SMS_CODE } from '../server/auth';
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt, phone } from './person';

const { sec, phone: phoneTexts, pwd, del, wechat, realname } = texts.dom_safety;

test('a nickname and a phone are changed, and the screens before show it', async ({ page, sandbox }) => {
  const person = personAt(page);
  await person.enter();
  await page.goto('/account-security');
  // Matched from the start only, because a row's name may go on with its value, such as the masked
  // phone.
  const row = (text: readonly [string, string]) =>
    page.getByRole('button', { name: new RegExp(`^${person.read(text)}`) });

  // A second tap, which comes before the new screen has, opens no second one.
  await row(texts.profile.info_title).evaluate((target: HTMLElement) => {
    target.click();
    target.click();
  });
  const nickname = page.getByRole('textbox', { name: person.read(texts.profile.info_nickname) });
  await nickname.fill('  Xiaoyu the second ');
  await person.button(texts.profile.info_save).click();
  await expect(page.getByText(person.read(texts.profile.info_saved))).toBeVisible();
  // With nothing left to save, the button is off. The spaces typed before and after the name are
  // gone, in the field as on the server.
  await expect(person.button(texts.profile.info_save)).toBeDisabled();
  await expect(nickname).toHaveValue('Xiaoyu the second');
  expect(sandbox.world.people[0]?.display_name).toBe('Xiaoyu the second');
  await person.button(texts.common.back).last().click();

  // The rows are in reach again after a single Back, so the double tap opened one screen only.
  await row(sec.change_phone).click();
  await page.getByPlaceholder(person.read(phoneTexts.ph_new_phone)).fill('12800000009');
  await person.button(texts.auth.send_code).click();
  await expect(page.getByText(person.read(phoneTexts.err_phone_invalid))).toBeVisible();
  await page.getByPlaceholder(person.read(phoneTexts.ph_new_phone)).fill('13900000009');
  await person.button(texts.auth.send_code).click();
  await expect(person.button(texts.auth.send_code)).toBeHidden();
  await page.getByPlaceholder(person.read(phoneTexts.ph_code)).fill(SMS_CODE);
  await person.button(phoneTexts.confirm).click();
  await person.button(texts.common.ok).click();
  await expect(row(sec.change_phone)).toContainText('139****0009');

  const recommendations = page.getByRole('switch');
  await recommendations.click();
  await page.reload();
  await expect(recommendations).toBeChecked();

  await row(texts.profile.info_title).click();
  await expect(page.getByText('13900000009')).toBeVisible();
});

test('WeChat is unbound', async ({ page, sandbox }) => {
  const person = personAt(page);
  await person.enter();
  // Set for everyone, so it needn't be known who is signed in, and before the screen that reads it
  // is opened.
  for (const someone of sandbox.world.people) accountOf(sandbox.world, someone).has_wechat = true;
  await page.goto('/bind-wechat');
  await person.button(wechat.unbind).click();
  await person.button(wechat.unbind_ok).click();
  await person.button(texts.common.ok).click();
  await expect(person.button(wechat.bind_title)).toBeVisible();
});

test('what can not be read is not taken for missing', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/Failed to load resource/);
  const person = personAt(page);
  await person.enter();
  for (const someone of sandbox.world.people) accountOf(sandbox.world, someone).has_wechat = true;
  for (const [address, path, status] of [
    ['/bind-wechat', '/api/auth/account-status', wechat.bound_title],
    ['/realname', '/api/auth/realname', realname.passed_title],
  ] as const) {
    // The fault must be there before the screen opens and gone before Retry is pressed: first the
    // status can't be read, then the true one shows without the page being loaded again.
    sandbox.fault({ path, status: 500 });
    await page.goto(address);
    await person.button(texts.common.retry).waitFor();
    sandbox.clearFaults();
    await person.button(texts.common.retry).click();
    await expect(page.getByText(person.read(status))).toBeVisible();
  }
});

test('an account without a password gets one, and is deleted with it', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/401/, /Failed to load resource/);
  const person = personAt(page);
  await person.enter();
  await page.goto('/delete-account');
  await person.button(sec.password_unset).click();

  await page.getByLabel(person.read(pwd.new_label), { exact: true }).fill('a-password');
  await page.getByLabel(person.read(pwd.confirm_label)).fill('a-password');
  await person.button(pwd.confirm).click();
  await person.button(texts.common.ok).click();
  // Setting the password ends the session, and going back must not bring the account's screen up
  // again.
  await expect(person.button(texts.common.login)).toBeVisible();
  await page.goBack();
  await expect(person.button(texts.common.login)).toBeVisible();

  // Clears the record of the codes sent for the first sign-in, so that the second one starts
  // afresh.
  sandbox.world.codesSent.clear();
  await page.goto('/');
  await person.signIn();
  await expect(person.tab('home')).toBeVisible();
  await page.goto('/delete-account');
  // The same words stand on the screen's button and on the one in the dialog, so the second is
  // looked for inside the dialog.
  const confirmDeletion = async (password: string) => {
    await page.getByLabel(person.read(del.password_confirm_label)).fill(password);
    await person.button(del.confirm).click();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: person.read(del.confirm) })
      .click();
  };
  await confirmDeletion('not-it');
  await expect(page.getByRole('dialog')).toContainText('verified');
  await person.button(texts.common.ok).click();

  // Once the server has deleted the account, nothing that fails keeps the person signed in.
  sandbox.fault({ path: '/api/auth/logout', drop: true });
  await confirmDeletion('a-password');
  await expect(person.button(texts.common.login)).toBeVisible();
  expect(sandbox.world.people.some(({ username }) => username === phone)).toBe(false);
});

test('who registers is let in and has agreed; an address alone binds no phone', async ({ page, sandbox }) => {
  const person = personAt(page);
  await page.goto('/');
  await person.acceptNotices();
  await page.goto('/bind-phone?temp_token=of-a-stranger');
  // A token that merely stands in the address, with no sign-in before it, leaves the button off.
  await expect(person.button(texts.auth.confirm_bind)).toBeDisabled();

  await page.goto('/register');
  const register = async (password: string, again: string) => {
    await page.getByPlaceholder(person.read(texts.common.username)).fill('xiaoyu@example.com');
    await page.getByPlaceholder(person.read(texts.common.password), { exact: true }).fill(password);
    await page.getByPlaceholder(person.read(texts.common.confirm_password)).fill(again);
    await person.button(texts.common.register).click();
  };
  // Each row gets one check further than the row before: length comes first, then whether both
  // passwords agree, then the consent. The first row breaks all three, and the length is what gets
  // reported.
  for (const [password, again, refusal] of [
    ['7-chars', 'other', texts.auth.password_too_short],
    ['8-chars.', 'other', texts.common.password_mismatch],
    ['8-chars.', '8-chars.', texts.dom_tabs.login_agreement_required],
  ] as const) {
    await register(password, again);
    await expect(page.getByRole('dialog')).toContainText(person.read(refusal));
    await person.button(texts.common.ok).click();
  }
  for (const box of await page.getByRole('checkbox').all()) await box.setChecked(true);
  await register('8-chars.', '8-chars.');
  await expect(person.tab('home')).toBeVisible();
  // Polled, as home may show before the events are recorded. The first event is left out, and the
  // two types may come in whatever order among the rest.
  await expect
    .poll(() => sandbox.world.consentEvents.slice(1).map((event) => event.consent_type))
    .toEqual(expect.arrayContaining(['terms_privacy', 'age_gate_14']));
});

test('browsers offer where to get a new version, and no one has to take it there', async ({
  page,
  context,
  server,
}) => {
  const person = personAt(page);
  const download_url = `${server.url}/favicon.ico`;
  const offer = { version: '2.0', download_url, force_update: true };
  server.sandbox.fault({ path: '/api/system/app-version', body: offer });
  let answer = () => {};
  // The executor runs at once, so answer already holds resolve when it is called below. Until that
  // call, the route keeps the version request waiting.
  const isTime = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/api/system/app-version*', (route) => isTime.then(() => route.continue()));
  await person.enter();
  // It comes late, and still shows over the screen that is open by then.
  await person.tab('profile').click();
  await page.getByRole('link', { name: '1.0.0' }).click();
  await expect(page).toHaveURL('/settings/about');
  answer();
  // Listening starts before the tap, because a page that opens sooner would be missed.
  const opened = context.waitForEvent('page');
  await person.button(texts.dom_comp.update_now).click();
  expect((await opened).url()).toBe(download_url);
  // The offer says force_update, and still it can be put off.
  await person.button(texts.dom_comp.update_later).click();
  await expect(person.button(texts.dom_comp.update_later)).toBeHidden();
});

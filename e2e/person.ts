import { SMS_CODE } from '../server/auth';
import type { Language } from '../src/i18n';
import { texts } from '../src/i18n/texts';
import type { TextPair } from '../src/i18n/texts/types';
import { expect, type Page } from './fixture';

export const phone = '13800000001';

/** Someone who uses the app in their language, and finds things by what they read. */
export function personAt(page: Page, language: Language = 'en') {
  const read = (text: TextPair) => text[language === 'en' ? 0 : 1];
  const button = (text: TextPair) => page.getByRole('button', { name: read(text), exact: true });
  const tab = (name: keyof typeof texts.tabs) => page.getByRole('tab', { name: read(texts.tabs[name]) });

  async function acceptNotices() {
    await button(texts.dom_comp.consent_accept_btn).click();
    await expect(button(texts.common.login)).toBeVisible();
  }

  async function signIn(code = SMS_CODE, number = phone) {
    await page.getByPlaceholder(read(texts.auth.phone_placeholder)).fill(number);
    await button(texts.auth.send_code).click();
    await expect(button(texts.auth.send_code)).toBeHidden();
    await page.getByPlaceholder(read(texts.auth.code_placeholder)).fill(code);
    for (const box of await page.getByRole('checkbox').all()) await box.setChecked(true);
    await button(texts.common.login).click();
  }

  /** Opens the app for the first time, signed in already, and lands on the home screen. */
  async function enter(number = phone) {
    const ask = (path: string, data: object) => page.request.post(path, { data, failOnStatusCode: true });
    await ask('/api/auth/sms/send-code', { phone: number });
    await ask('/api/auth/sms/login', { phone: number, code: SMS_CODE });
    await page.goto('/');
    await button(texts.dom_comp.consent_accept_btn).click();
    await expect(tab('home')).toBeVisible();
  }

  /** Goes on to an address inside the app, as its links do, so that there is a way back. */
  const follow = (path: string) =>
    page.evaluate((address) => {
      history.pushState(null, '', address);
      dispatchEvent(new PopStateEvent('popstate'));
    }, path);

  /** Leaves the app for a moment. */
  const comeBack = () =>
    page.evaluate(() => {
      for (const state of ['hidden', 'visible']) {
        Object.defineProperty(document, 'visibilityState', { value: state, configurable: true });
        document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
      }
    });

  async function signOut() {
    await tab('profile').click();
    await button(texts.common.logout).click();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: read(texts.common.logout) })
      .click();
    await expect(button(texts.common.login)).toBeVisible();
  }

  return { read, button, tab, acceptNotices, signIn, signOut, enter, follow, comeBack };
}

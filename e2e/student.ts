import { texts } from '../src/i18n/texts';
import { expect, type Page } from './fixture';
import { personAt } from './person';

/** Someone in a conversation with the tutor. */
export function studentAt(page: Page) {
  const person = personAt(page);
  const transcript = page.frameLocator('iframe[title="Chat"]');
  const field = page.getByRole('textbox', { name: person.read(texts.chat.send_message) });
  const stop = person.button(texts.common.cancel);

  async function openChat(address = '/chat/new') {
    await person.enter();
    await page.goto(address);
  }
  async function ask(question: string) {
    await field.fill(question);
    await person.button(texts.dom_ws.send).click();
  }
  const answers = transcript.locator('#messages .assistant-row');
  const answered = (count = 1) => expect(answers).toHaveCount(count);
  const onRow = (name: readonly [string, string]) =>
    transcript.getByRole('button', { name: person.read(name), exact: true });
  return { ...person, transcript, field, stop, openChat, ask, answers, answered, onRow };
}

/*
 * Follows conversations through the page: answers that stream, are stopped, fail, lose their
 * connection, branch, are deleted or are looked up later. The wording of a question matters,
 * because it decides what the sandbox tutor plays, such as a long answer, a failure or a dropped
 * connection. Where a test needs a history it writes chats into the server's world with makeChat
 * and then opens them. Checks wait for what the reader would see, which also paces the steps.
 */
import type { Locator } from '@playwright/test';
import { isDeepStrictEqual } from 'node:util';

import { makeChat } from '../server/chat/sessions';
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { phone } from './person';
import { studentAt } from './student';

test('an answer streams, stays, and is found again', async ({ page }) => {
  const student = studentAt(page);
  await student.enter();
  await student.tab('assistant').click();
  await page.getByRole('button', { name: student.read(texts.home.start_new_chat) }).click();

  await student.ask('Explain the quadratic formula');
  await student.answered();
  await expect(student.answers.locator('.katex-display')).toHaveCount(3);
  // For those who can't see it.
  await expect(student.transcript.getByRole('status')).toHaveText(/^AI Assistant · Done/);

  await page.getByRole('button', { name: student.read(texts.common.back) }).click();
  await page.getByRole('button', { name: /Explain the quadratic formula/ }).click();
  await student.answered();
  await student.ask('And now a table');
  // The count covers the whole chat: the answer found again and the new one.
  await student.answered(2);
  await expect(student.answers.getByRole('table')).toBeVisible();
});

test('an answer can be stopped, and the next one is heard', async ({ page }) => {
  const student = studentAt(page);
  await student.openChat();
  await student.ask('Give me a long answer');
  // The second heading shows that the answer is well under way, so the stop hits a stream and not
  // a turn that has yet to begin.
  await expect(student.transcript.getByRole('heading', { name: /^2\./ })).toBeVisible();
  await expect(student.transcript.getByText(/AI Assistant · Answering/)).toBeVisible();
  await student.stop.click();
  await expect(student.transcript.getByText('Give me a long answer')).toBeVisible();
  await student.ask('Show me some code');
  // Text from the next answer proves that the stopped turn does not keep later ones from being
  // shown. The word may occur more than once in the code, hence first().
  await expect(student.answers.getByText('is_prime').first()).toBeVisible();
});

/** Where something stands once the page has stopped moving. */
async function placeAtRest(part: Locator): ReturnType<Locator['boundingBox']> {
  const place = await part.boundingBox();
  await part.page().waitForTimeout(100);
  // Two boxes taken 100 ms apart are compared by value, since each call returns a new object. If
  // they differ it starts over; it has no limit of its own, so a page that never rests runs into
  // the test's timeout.
  const isAtRest = isDeepStrictEqual(await part.boundingBox(), place);
  return isAtRest ? place : placeAtRest(part);
}

test('who slowly drags the page up while an answer streams can read on there', async ({ page }) => {
  const student = studentAt(page);
  await student.openChat();
  await student.ask('Give me a long answer');
  const section = (number: number) =>
    student.transcript.getByRole('heading', { name: new RegExp(`^${number}\\.`) });
  // Four sections give enough text to drag, while the rest of the answer is still to come.
  await section(4).waitFor();

  // Playwright's mouse can't drag a page as a finger does, so touches are sent through Chromium's
  // own protocol.
  const touch = await page.context().newCDPSession(page);
  const move = (type: 'touchStart' | 'touchMove', y: number) =>
    touch.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: 200, y }] });
  await move('touchStart', 250);
  // Fifteen moves from 250 to 390, about one per frame at 60 frames a second. The finger goes down
  // the screen, which brings earlier text into view, slowly enough not to be a flick.
  for (let y = 250; y < 400; y += 10) {
    await move('touchMove', y);
    await page.waitForTimeout(16);
  }
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });

  const place = await placeAtRest(section(4));
  // By the eighth heading much more text has arrived below. The fourth must stand exactly where it
  // stood, so the page has stopped following the answer.
  await section(8).waitFor();
  expect(await section(4).boundingBox()).toEqual(place);
});

test('a question that is edited becomes a branch, and both can be read', async ({ page }) => {
  const student = studentAt(page);
  await student.openChat();
  await student.ask('How do I begin?');
  await student.answered();

  await student.onRow(texts.chat.edit_message).click();
  await page.getByRole('dialog').getByRole('textbox').fill('Show me some code');
  await student.button(texts.chat.edit_resend).click();
  await expect(student.transcript.getByText('is_prime').first()).toBeVisible();
  // The first wording and the edited one count as two versions of the same question, with the new
  // one shown.
  await expect(student.transcript.getByText('2 / 2')).toBeVisible();
  // Its row is drawn anew once it is saved.
  await expect(student.onRow(texts.chat.edit_message)).toBeVisible();

  await student.onRow(texts.chat.previous_version).click();
  await expect(student.transcript.getByText('How do I begin?')).toBeVisible();
  await expect(student.transcript.getByText('is_prime')).toBeHidden();
});

test('a lost connection costs nothing of the answer', async ({ page }) => {
  const student = studentAt(page);
  await student.openChat();
  await student.ask('Please drop the connection');
  // One sentence spans the break, so a piece that was lost or delivered twice would spoil the
  // match.
  await expect(student.answers).toContainText(
    'This sentence begins before the connection drops and ends after it is back.',
  );
});

test('a turn that fails offers another try', async ({ page }) => {
  const student = studentAt(page);
  await student.openChat();
  await student.ask('Please fail at once');
  const failure = student.transcript.getByRole('alert');
  await expect(failure).toBeVisible();
  await student.onRow(texts.chat.retry).click();
  // The retry fails as well, since the question is the same. One alert and one question mean that
  // it took the place of the first try and was not added below it.
  await expect(failure).toHaveCount(1);
  await expect(student.transcript.getByText('Please fail at once')).toHaveCount(1);
});

test('a deleted answer takes its question along', async ({ page }) => {
  const student = studentAt(page);
  await student.openChat();
  await student.ask('How do I begin?');
  await student.answered();
  await student.onRow(texts.chat.delete_answer).click();
  // Looked up within the dialog, so that the button which confirms is pressed and not another one
  // of that name on the page.
  await page
    .getByRole('dialog')
    .getByRole('button', { name: student.read(texts.common.delete) })
    .click();
  await expect(student.transcript.getByText('How do I begin?')).toBeHidden();
  await expect(student.onRow(texts.chat.copy_answer)).toBeHidden();

  // A chat without messages greets whoever opens it.
  await page.reload();
  await expect(student.transcript.getByText('What would you like to learn today?')).toBeVisible();
});

test('a new answer comes into view, and what was there before stays in reach', async ({ page, server }) => {
  const student = studentAt(page);
  await student.enter();
  const { world } = server.sandbox;
  const owner = world.people.find(({ username }) => username === phone)?.user_id ?? 0;
  // Questions and answers take turns, so 20 messages hold ten answers and the last message is one
  // of them.
  const messages = Array.from({ length: 20 }, (_, index) => `Message ${index}.`);
  const chat = makeChat(world, owner, 'A long chat', messages);
  await page.goto(`/chat/${chat.session_id}`);

  await student.onRow(texts.chat.regenerate).click();
  // In the viewport, not merely visible, which for Playwright includes what lies far outside the
  // screen.
  await expect(student.transcript.getByText('2 / 2')).toBeInViewport();
  await student.ask('And now a table');
  // Ten earlier answers and this one; the regenerated version replaces its predecessor in the
  // count.
  await student.answered(11);
  await expect(student.transcript.getByText('Message 0.')).toBeVisible();
});

test('a link in an answer opens outside, and the conversation stays', async ({ page, server }) => {
  const student = studentAt(page);
  await student.enter();
  const { world } = server.sandbox;
  const owner = world.people.find(({ username }) => username === phone)?.user_id ?? 0;
  const link = `${server.url}/icon.png`;
  const chat = makeChat(world, owner, 'Links', ['Where?', `Read [this](${link}).`]);
  await page.goto(`/chat/${chat.session_id}`);

  // Has to be waiting before the click, or the popup could open unnoticed.
  const outside = page.waitForEvent('popup');
  await student.answers.getByRole('link', { name: 'this' }).click();
  expect((await outside).url()).toBe(link);
  await student.answered();
});

test('all chats can be reached and found, however many there are, also behind guided ones', async ({
  page,
  sandbox: { world },
}) => {
  const student = studentAt(page);
  // The chats are written before anyone enters, so they are there when the app first loads its
  // list.
  const owner = 1001;
  const now = Date.now() / 1000;
  for (let number = 1; number <= 55; number += 1) {
    // These 55 are newer than the 120 others, so they fill the first places of a list sorted by
    // time, and a page of results might hold nothing else.
    makeChat(world, owner, 'Guided', ['Go on'], now).preferences.capability = 'mastery_path';
  }
  for (let number = 1; number <= 120; number += 1) {
    // Chat 1 is one hour old and Chat 120 is 120 hours old, so a higher number lies further down
    // the list.
    makeChat(world, owner, `Chat ${number}.`, ['Why?'], now - 3600 * number);
  }
  await student.enter();
  // The full stop ends the number: without it "Chat 1" would also match Chat 11 and Chat 119.
  const chat = (number: number) => page.getByRole('button', { name: new RegExp(`^Chat ${number}\\.`) });
  await expect(chat(4)).toBeVisible();

  await student.tab('assistant').click();
  const search = page.getByPlaceholder(student.read(texts.tutor.search_placeholder));
  await search.fill('chat 119.');
  await expect(chat(119)).toBeVisible();
  await search.fill('');
  // The wheel acts on what is under the pointer, so the pointer must be over the list first.
  await chat(1).hover();
  // Older chats may arrive bit by bit while scrolling, so wheel and look are repeated. The short
  // timeout brings the next turn of the wheel soon.
  await expect(async () => {
    await page.mouse.wheel(0, 2000);
    await expect(chat(120)).toBeVisible({ timeout: 200 });
  }).toPass({ intervals: [100] });
});

/*
 * Leaves screens in every way these tests know, by the app's back button, the browser's history, a
 * reload, an ended session or a sign-out, and checks what becomes of unsaved input. Each test
 * wraps its page with personAt or studentAt and finds buttons and fields through entries of the
 * shared texts table. Where a session has to end, the test empties the sandbox's sessions behind
 * the page's back, so that the next request is the first to notice. Expected 401 errors are
 * registered before anything can cause them.
 */
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';
import { studentAt } from './student';

const { co_writer: writing, common, dom_safety: safety } = texts;

test('an unsaved text is lost only if its writer says so, whatever the way out', async ({ page }) => {
  const person = personAt(page);
  await person.enter();
  await person.tab('profile').click();
  // The editor is opened from the profile, so the profile is where leaving has to end up further
  // down.
  await person.follow('/co-writer/1');
  const content = page.getByPlaceholder(person.read(writing.content_placeholder));
  // A locator is looked up anew at each use, so this one serves for all the questions that come up
  // in turn.
  const question = page.getByRole('dialog');
  await content.fill('Once upon a time');

  await person.button(common.back).click();
  await question.getByRole('button', { name: person.read(writing.leave_stay) }).click();
  await expect(question).toBeHidden();
  // The browser's own way back must meet the same question, and staying must leave both the
  // address and the text as they were.
  await page.goBack();
  await question.getByRole('button', { name: person.read(writing.leave_stay) }).click();
  await expect(page).toHaveURL(/co-writer/);
  await expect(content).toHaveValue('Once upon a time');

  // The wait is set up before the reload, or the browser's dialog could come and go unnoticed.
  const closing = page.waitForEvent('dialog');
  // The reload cannot finish while the dialog is open, so awaiting it here would block the test.
  // Dismissing the dialog calls the reload off, and the rejection that may follow is swallowed.
  void page.reload().catch(() => undefined);
  await (await closing).dismiss();

  // Nothing is asked any more once all has arrived, as after a save whose answer got lost.
  await person.button(common.back).click();
  const title = page.getByText(person.read(writing.leave_title));
  await expect(title).toBeVisible();
  const arrived = { title: 'A walk by the river', content: 'Once upon a time' };
  // This writes the very text the editor holds straight to the server, past the page's own code. A
  // refused write fails here and not later at the question.
  await page.request.put('/api/documents/1', { data: arrived, failOnStatusCode: true });
  await person.comeBack();
  await expect(title).toBeHidden();
  // The text now differs from the stored one again, so leaving asks once more. Going anyway drops
  // " there", and the reopened document shows what the server has.
  await content.fill('Once upon a time there');
  await page.goBack();
  await question.getByRole('button', { name: person.read(writing.leave_anyway) }).click();
  await expect(person.tab('profile')).toBeVisible();
  await page.goto('/co-writer/1');
  await expect(content).toHaveValue('Once upon a time');
});

test('a form asks before it is left, and a half-written question waits in its chat', async ({ page }) => {
  const student = studentAt(page);
  await student.enter();
  await student.follow('/feedback');
  const words = page.getByPlaceholder(student.read(safety.feedback.ph_content));
  await words.fill('The letters are small');
  await page.goBack();
  await student.button(common.leave_stay).click();
  await expect(words).toHaveValue('The letters are small');
  await student.button(common.back).click();
  await student.button(common.leave_anyway).click();

  const { field } = student;
  await student.follow('/chat/chat-1');
  await field.fill('Why is the sky');
  // Unlike the form above, the chat lets go without a question, and its draft is in the field on
  // return.
  await student.button(common.back).click();
  await expect(student.tab('home')).toBeVisible();
  await student.follow('/chat/chat-1');
  await expect(field).toHaveValue('Why is the sky');
  // count() does not wait, so the earlier answers must be on screen first, or the count could be
  // taken too early. With 2 earlier answers, the wait below is for 3.
  await expect(student.answers).not.toHaveCount(0);
  const earlier = await student.answers.count();
  await student.button(texts.dom_ws.send).click();
  await student.answered(earlier + 1);
  // A sent question must not come back as a draft, and its answer must outlast the page.
  await page.reload();
  await student.answered(earlier + 1);
  await expect(field).toHaveValue('');
});

test('an unsaved text keeps nobody inside whose session has ended', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/401/);
  const person = personAt(page);
  await person.enter();
  await page.goto('/co-writer/1');
  await page.getByPlaceholder(person.read(writing.content_placeholder)).fill('Once upon a time');
  // The page does not learn of this until it saves. The sign-in has to appear although the text
  // was never stored.
  sandbox.world.sessions.clear();
  await person.button(common.save).click();
  await expect(person.button(common.login)).toBeVisible();
});

test('the way back first closes what lies over a screen', async ({ page }) => {
  const person = personAt(page);
  await person.enter();
  await person.tab('profile').click();
  await person.button(common.logout).click();
  const question = page.getByRole('dialog');
  await expect(question).toBeVisible();
  // Going back takes away the question alone; the profile beneath it stays, as its logout button
  // shows.
  await page.goBack();
  await expect(question).toBeHidden();
  await expect(person.button(common.logout)).toBeVisible();

  await person.follow('/agents/souls');
  await person.button(common.create).click();
  const persona = page.getByPlaceholder(person.read(texts.agents.soul_content_placeholder));
  await persona.fill('Patient and cheerful');
  await page.goBack();
  await person.button(common.leave_stay).click();
  await expect(persona).toHaveValue('Patient and cheerful');
  const closing = page.waitForEvent('dialog');
  void page.reload().catch(() => undefined);
  await (await closing).dismiss();
  // The form over the list holds text, so going back asks first, and leaving closes the form but
  // not the list under it.
  await page.goBack();
  await person.button(common.leave_anyway).click();
  await expect(persona).toBeHidden();
  await expect(person.button(common.create)).toBeVisible();
});

test('the second of two quick taps answers no question that has just come up', async ({ page }) => {
  const person = personAt(page);
  await person.enter();
  await person.tab('profile').click();
  const logout = person.read(common.logout);
  await expect(person.button(common.logout)).toBeVisible();
  // All of this runs inside the page, since a round trip to the test between the tap and the check
  // would give the new question time to become tappable.
  const isHit = await page.evaluate(async (name) => {
    const buttons = document.getElementsByTagName('button');
    const find = () => [...buttons].filter((button) => button.ariaLabel === name);
    find()[0]?.click();
    // The timeout without a delay lets the page draw between looks. The loop ends once a second
    // button of the same name exists, the one in the question.
    while (find().length < 2) await new Promise((resolve) => setTimeout(resolve));
    const answer = find()[1]!;
    const { left, top, width, height } = answer.getBoundingClientRect();
    // This asks what a tap on the middle of the button would hit, for example x = 140 where left
    // is 100 and width 80.
    return answer.contains(document.elementFromPoint(left + width / 2, top + height / 2));
  }, logout);
  expect(isHit).toBe(false);
  await page.getByRole('dialog').getByRole('button', { name: logout }).click();
  await expect(person.button(common.login)).toBeVisible();
});

test('a form whose session has ended is as it was for whoever wrote it, once they are back', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/401/);
  const person = personAt(page);
  await person.enter();
  await person.follow('/feedback');
  const words = page.getByPlaceholder(person.read(safety.feedback.ph_content));
  await words.fill('The letters are small');
  sandbox.world.sessions.clear();
  await person.button(safety.feedback.submit).click();
  await person.button(common.ok).click();
  await expect(page.getByText(person.read(common.login_expired))).toBeVisible();

  // The text has to survive the sign-in that lies between the failed sending and the return to the
  // form.
  await person.signIn();
  await expect(person.tab('home')).toBeVisible();
  await person.follow('/feedback');
  await expect(words).toHaveValue('The letters are small');
  await person.button(safety.feedback.submit).click();
  await person.button(common.ok).click();
  await expect(words).toBeHidden();
});

test('who signs out leaves nothing in the browser of what they wrote and heard', async ({ page }) => {
  const student = studentAt(page);
  await student.openChat();
  await student.ask('Hello');
  await student.onRow(texts.chat.speak).click();
  await student.follow('/co-writer/1');
  await page.getByPlaceholder(student.read(writing.content_placeholder)).fill('Once upon a time');

  // Tells the names of the file caches and whether any stored value holds the text just written.
  const keeps = () =>
    page.evaluate(async () => ({
      files: await caches.keys(),
      writing: Object.values({ ...localStorage, ...sessionStorage }).some((text) =>
        text.includes('Once upon'),
      ),
    }));
  // Something must be there to lose first, or the last check would pass without proving anything.
  await expect.poll(keeps).toEqual({ files: ['files'], writing: true });
  // Leaving with unsaved text may bring up the browser's dialog, which is accepted so that the
  // navigation goes through.
  page.on('dialog', (question) => void question.accept());
  await page.goto('/');
  await student.signOut();
  await expect.poll(keeps).toEqual({ files: [], writing: false });
});

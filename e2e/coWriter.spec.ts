/*
 * Checks that words typed into a document survive failed saves, lost replies, reloads, early exits
 * and changes from other devices. The tests fill the fields, save through the buttons and then
 * read the text back from the field, the list or a second browser. Faults are queued right before
 * the step they are meant for and mostly hit once, so that the next try succeeds. Both a save that
 * worked and one that failed end in a dialog, which must be closed with ok before the next step.
 */
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { co_writer: writing, common } = texts;

test('a text is written, edited by the AI as a whole, and deleted once the server agrees', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  // Covers both faults below, the 503 on saving and the 500 on deleting.
  expectedErrors.push(/50[0-9] .*documents/);
  const person = personAt(page);
  const dialog = page.getByRole('dialog');
  await person.enter();
  await person.follow('/co-writer');
  await expect(
    page.getByRole('button', { name: /^A walk by the river.*Last edited 2 hr ago/ }),
  ).toBeVisible();

  // Two clicks in quick succession; what comes of them shows in the rows that are counted after
  // the editor is left.
  await person.button(writing.new_document).dblclick();
  const title = page.getByPlaceholder(person.read(writing.title_placeholder));
  const content = page.getByPlaceholder(person.read(writing.content_placeholder));
  await expect(title).toHaveValue('Untitled');
  await title.fill('Frogs');
  await content.fill('It rained. We stayed inside.\n\nThen the frogs came. There were many.');

  await person.button(writing.ai_edit).click();
  // Run first without an instruction, then with one that makes the edit fail. The editor has to
  // stay usable after both, because the third run works in the same form.
  await person.button(writing.run_once).click();
  await expect(dialog.getByText(person.read(writing.instruction_required))).toBeVisible();
  await person.button(common.ok).click();
  const instruction = page.getByPlaceholder(person.read(writing.instruction_placeholder));
  await instruction.fill('fail');
  await person.button(writing.run_once).click();
  await expect(dialog.getByText('The tutor could not edit this text')).toBeVisible();
  await person.button(common.ok).click();
  await instruction.fill('Keep what matters');
  await page.getByRole('radio', { name: person.read(writing.action_shorten) }).click();
  await person.button(writing.run_once).click();

  // The text is in its field even where it could not be saved, and a way out is still asked for.
  sandbox.fault({ path: '/api/documents/101', method: 'PUT', status: 503, times: 1 });
  await person.button(writing.accept).click();
  await expect(dialog.getByText(person.read(writing.failed_save))).toBeVisible();
  await person.button(common.ok).click();
  // The first sentence of each paragraph is left. Accepting has put it into the field although the
  // save that came with it failed.
  await expect(content).toHaveValue('It rained.\n\nThen the frogs came.');
  await person.button(common.save).click();
  await person.button(common.ok).click();
  await person.button(common.back).click();

  const row = page.getByRole('button', { name: /^Frogs.*32 chars/ });
  await expect(row).toHaveCount(1);
  await expect(page.getByRole('button', { name: /^Untitled/ })).toHaveCount(1);
  // Held for 700 ms: a long press asks about deleting, where a short one would open the document.
  await row.click({ delay: 700 });
  sandbox.fault({ path: '/api/documents/101', method: 'DELETE', status: 500, times: 1 });
  const confirm = dialog.getByRole('button', { name: person.read(common.delete) });
  await confirm.click();
  // After the refusal the question stays open with its error, so the same button can be pressed
  // again. The row goes once the server has agreed.
  await expect(dialog.getByRole('alert')).toBeVisible();
  await confirm.click();
  await expect(row).toBeHidden();
});

test('what was not saved is there again after the app has ended, and a failed load opens no editor', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/503 .*documents/);
  const person = personAt(page);
  await person.enter();
  await page.goto('/co-writer/1');
  const content = page.getByPlaceholder(person.read(writing.content_placeholder));
  await content.fill('Once upon a time');
  // The draft may reach the browser's storage a little after the typing. Reloading before that
  // would test the wrong moment.
  await page.waitForFunction(() => Object.values(localStorage).some((kept) => kept.includes('Once upon')));

  sandbox.fault({ path: '/api/documents/1', status: 503, times: 1 });
  // The browser may ask whether to leave unsaved words behind; accepting lets the reload go on.
  page.on('dialog', (question) => void question.accept());
  await page.reload();
  await expect(page.getByText(person.read(writing.failed_load))).toBeVisible();
  // An empty editor after a failed load could be mistaken for the text and saved over it.
  await expect(content).toBeHidden();
  await person.button(common.retry).click();
  await expect(content).toHaveValue('Once upon a time');

  await person.button(common.back).click();
  // Leaving anyway gives up the draft, so the next visit shows the server's text again.
  await person.button(writing.leave_anyway).click();
  await expect(person.tab('home')).toBeVisible();
  await page.goto('/co-writer/1');
  await expect(content).toHaveValue(/^On Sunday/);
});

test('what is written to a document that another device deletes becomes a new one', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/404 .*documents/);
  const person = personAt(page);
  const content = page.getByPlaceholder(person.read(writing.content_placeholder));
  await person.enter();
  await person.follow('/co-writer/1');
  await content.fill('The frogs are back');
  // Shares the page's login but goes past the app, which therefore still believes that the
  // document exists, just as if another device had deleted it.
  await page.request.delete('/api/documents/1', { failOnStatusCode: true });
  // Holds back the creation of the new document for half a second, so that more can be typed while
  // it is being made.
  sandbox.fault({ path: '/api/documents', method: 'POST', delayMs: 500, times: 1 });
  const copying = page.waitForRequest((request) => request.method() === 'POST');

  await person.button(common.save).click();
  // The first words are on their way by now. What is typed next is not part of that request and
  // must not be replaced when it is answered.
  await copying;
  await content.fill('The frogs are back again');
  await expect(page.getByRole('dialog')).toContainText(person.read(writing.saved_anew));
  await person.button(common.ok).click();
  await expect(page).not.toHaveURL(/co-writer\/1$/);
  await expect(content).toHaveValue('The frogs are back again');
  // The second save must go to the new document. The reload shows that it did, and the list that
  // no further copy was made.
  await content.fill('The frogs are back, and the heron');
  await person.button(common.save).click();
  await person.button(common.ok).click();
  await page.reload();
  await expect(content).toHaveValue('The frogs are back, and the heron');
  await page.goto('/co-writer');
  await expect(page.getByRole('button', { name: /^A walk by the river/ })).toHaveCount(1);
});

test('no words are lost where the answer to a save was, and two devices never write over each other unseen', async ({
  page,
  browser,
  baseURL,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_FAILED .*documents/);
  const person = personAt(page);
  const content = page.getByPlaceholder(person.read(writing.content_placeholder));
  const sheet = page.getByRole('dialog', { name: person.read(writing.versions_title) });
  page.on('dialog', (question) => void question.accept());
  await person.enter();
  await page.goto('/co-writer/1');
  // The PUT is carried out by the server, but its answer is thrown away: the text is saved while
  // the app sees a failed request. Other methods pass untouched.
  await page.route('**/api/documents/1', async (route) => {
    if (route.request().method() !== 'PUT') return route.fallback();
    await route.fetch();
    await route.abort();
  });
  await content.fill('A frog');
  await person.button(common.save).click();
  await person.button(common.ok).click();
  await page.unrouteAll();
  await content.fill('A frog jumps');
  await page.waitForFunction(() => Object.values(localStorage).some((kept) => kept.includes('jumps')));
  await page.reload();
  await expect(content).toHaveValue('A frog jumps');
  // The server holds "A frog" from the save whose answer was lost. Those words are this device's
  // own, so the save goes through with a plain ok and no choice between versions.
  await person.button(common.save).click();
  await person.button(common.ok).click();

  // A context of its own has separate cookies and storage, which makes it a second device that has
  // to enter for itself. It needs the baseURL passed on for the short addresses below.
  const tablet = await (await browser.newContext({ baseURL })).newPage();
  const there = personAt(tablet);
  const tabletContent = tablet.getByPlaceholder(there.read(writing.content_placeholder));
  const saveThere = async (text: string) => {
    await tabletContent.fill(text);
    await there.button(common.save).click();
    await there.button(common.ok).click();
  };
  await there.enter();
  await tablet.goto('/co-writer/1');
  await expect(tabletContent).toHaveValue('A frog jumps');
  await saveThere('A frog jumps into the pond');

  // Whoever comes back without changes sees what there is now.
  await person.comeBack();
  await expect(content).toHaveValue('A frog jumps into the pond');

  await saveThere('A frog jumps into the pond and swims');
  await content.fill('A frog jumps into the pond!');
  // The tablet has saved since this text was loaded, so the save asks which version is to stay.
  // Cancelling leaves the field as it is, and the next save asks again.
  await person.button(common.save).click();
  await sheet.getByRole('button', { name: person.read(common.cancel) }).click();
  await expect(content).toHaveValue('A frog jumps into the pond!');
  await person.button(common.save).click();
  await sheet.getByRole('button', { name: person.read(writing.version_there) }).click();
  await expect(sheet).toBeHidden();
  await expect(content).toHaveValue('A frog jumps into the pond and swims');

  // The same conflict, this time noticed on coming back and not on saving, and decided for the
  // words of this device.
  await saveThere('No frog');
  await content.fill('Two frogs');
  await person.comeBack();
  await sheet.getByRole('button', { name: person.read(writing.version_here) }).click();
  await expect(sheet).toBeHidden();
  await tablet.goto('/co-writer');
  // Two conflicts were decided, one each way, and each left a copy beside the document. So
  // whichever version is chosen, the other is kept.
  await expect(tablet.getByRole('button', { name: /^Copy: A walk by the river/ })).toHaveCount(2);
  await tablet.goto('/co-writer/1');
  await expect(tabletContent).toHaveValue('Two frogs');
});

test('whoever leaves while their text is being saved loses none of it', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/503 .*documents/);
  const person = personAt(page);
  const content = page.getByPlaceholder(person.read(writing.content_placeholder));
  // Used twice: as it stands for a slow save that works, and with a 503 added for a slow one that
  // fails.
  const put = { path: '/api/documents/1', method: 'PUT', delayMs: 1500, times: 1 };
  await person.enter();
  await person.follow('/co-writer/1');
  await content.fill('A frog');
  sandbox.fault(put);
  const saving = page.waitForRequest((request) => request.method() === 'PUT');
  await person.button(common.save).click();
  // The request with "A frog" is under way before the text changes, so the longer text is not in
  // it and has to be saved in some other way on leaving.
  await saving;
  await content.fill('A frog jumps');
  await person.button(common.back).click();
  await expect(person.tab('home')).toBeVisible();
  await person.follow('/co-writer/1');
  await expect(content).toHaveValue('A frog jumps');
  // It has arrived by now, so nothing is asked.
  await person.button(common.back).click();
  await expect(person.tab('home')).toBeVisible();

  await person.follow('/co-writer/1');
  await content.fill('A frog jumps into the pond');
  sandbox.fault({ ...put, status: 503 });
  await person.button(common.save).click();
  // Leaves while the save is still waiting for its answer. The failure has to be told all the
  // same, and the text must be there when the document is opened again.
  await person.button(common.back).click();
  await expect(page.getByRole('dialog')).toContainText(person.read(writing.failed_save));
  await person.button(common.ok).click();
  await expect(person.tab('home')).toBeVisible();
  await person.follow('/co-writer/1');
  await expect(content).toHaveValue('A frog jumps into the pond');
});

test("an AI's text and a choice of versions replace nothing that was written meanwhile", async ({
  page,
  sandbox,
}) => {
  const person = personAt(page);
  const content = page.getByPlaceholder(person.read(writing.content_placeholder));
  const instruction = page.getByPlaceholder(person.read(writing.instruction_placeholder));
  const sheet = page.getByRole('dialog', { name: person.read(writing.versions_title) });
  // Asks for an edit and waits until it can be accepted. It leaves the suggestion open, so the
  // callers decide what becomes of it.
  const edit = async () => {
    await person.button(writing.ai_edit).click();
    await instruction.fill('Keep what matters');
    await person.button(writing.run_once).click();
    await expect(person.button(writing.accept)).toBeVisible();
  };
  await person.enter();
  await person.follow('/co-writer/1');

  // What was sent is no longer asked about, but newer words are.
  await edit();
  await person.button(common.close).click();
  await expect(instruction).toBeHidden();
  await edit();
  // These words have not been sent, so closing now asks first, and staying keeps the suggestion
  // for later.
  await instruction.fill('Keep the frog');
  await person.button(common.close).click();
  await person.button(common.leave_stay).click();

  const fromTablet = { title: 'A walk', content: 'A frog, and a chapter from the tablet' };
  // Saved past the app, as if by another device. The field has no unsaved words at that moment, so
  // coming back simply shows the new text.
  await page.request.put('/api/documents/1', { data: fromTablet, failOnStatusCode: true });
  await person.comeBack();
  await expect(content).toHaveValue(fromTablet.content);
  // The suggestion was made from the text before the tablet's change. Accepting it must lead to
  // the choice between versions and not write over the new chapter.
  await person.button(writing.accept).click();
  await expect(sheet).toContainText(fromTablet.content);
  await expect(instruction).toBeHidden();

  // Whoever closes the question before the copy is made has not chosen.
  sandbox.fault({ path: '/api/documents', method: 'POST', delayMs: 1000, times: 1 });
  const copying = page.waitForResponse((response) => response.request().method() === 'POST');
  await sheet.getByRole('button', { name: person.read(writing.version_there) }).click();
  await sheet.getByRole('button', { name: person.read(common.cancel) }).click();
  await content.fill('We walked');
  // Only after this answer could the cancelled choice still replace the field, so the save has to
  // wait for it.
  await copying;
  await person.button(common.save).click();
  // The conflict is still undecided after the cancel, so saving asks again, and this time the
  // words in the field are kept.
  await sheet.getByRole('button', { name: person.read(writing.version_here) }).click();
  await expect(sheet).toBeHidden();
  await expect(content).toHaveValue('We walked');
});

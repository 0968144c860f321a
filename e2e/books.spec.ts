import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { book, common, dom_tabs: tabs } = texts;

test('a book is planned, and the way back from the plan keeps the wish', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502 .*spine/);
  const person = personAt(page);
  await person.enter();
  await person.tab('books').click();
  await person.follow('/book/create');
  const wish = page.getByPlaceholder(person.read(book.intent_placeholder));
  await wish.fill('How rainbows come about');
  await page.getByRole('tab', { name: person.read(book.tab_notebooks) }).click();
  await page.getByRole('checkbox', { name: 'Science notes' }).click();
  await person.button(book.generate_proposal).click();

  const title = page.getByRole('textbox', { name: person.read(book.title_label) });
  await expect(title).toHaveValue('How rainbows come about');
  await person.button(common.back).click();
  await expect(wish).toHaveValue('How rainbows come about');
  await person.button(book.generate_proposal).click();
  await expect(title).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('checkbox', { name: 'Science notes' })).toBeChecked();
  await expect(wish).toHaveValue('How rainbows come about');

  await person.button(book.generate_proposal).click();
  await title.fill('Rainbows');
  // One question about the outline gets no good answer: the plan is confirmed all the same.
  sandbox.fault({ path: '/api/books/book-*', method: 'GET', status: 502, times: 1 });
  await person.button(book.confirm_build_spine).click();
  await expect(page).toHaveURL(/\/book\/book-[\d-]+$/);
});

test('an outline is put right and confirmed, and its chapters are there', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/409 .*confirm-spine/);
  const person = personAt(page);
  const dialog = page.getByRole('dialog');
  const chapter = (name: string) => page.getByRole('button', { name: new RegExp(`^\\d ${name}`) });
  await person.enter();
  await person.tab('books').click();
  await page.getByRole('button', { name: /^How music works/ }).click();

  await chapter('Where it begins').click();
  await dialog.getByRole('textbox', { name: person.read(book.title_label) }).fill('Why we sing');
  await person.button(common.done).click();
  await chapter('Common mistakes').click();
  await person.button(common.delete).click();
  await person.button(book.add_chapter).click();
  // What was changed outlives a reload, and is not left without a question.
  await person.button(common.refresh).click();
  await expect(chapter('Untitled')).toBeVisible();
  await person.button(common.back).click();
  await person.button(common.leave_stay).click();

  sandbox.fault({ path: '/api/books/confirm-spine', status: 409, body: { detail: 'Not now' }, times: 1 });
  await person.button(book.start_compilation).click();
  await expect(dialog.getByText('Not now')).toBeVisible();
  await person.button(common.ok).click();
  await person.button(book.start_compilation).click();
  await expect(person.button(book.start_compilation)).toBeHidden();
  await expect(chapter('')).toHaveText([
    /Why we sing/,
    /The idea/,
    /Measure/,
    /In everyday life/,
    /Untitled/,
  ]);
});

test('changes to an outline outlive a closed app and a failed start, and are gone with their outline', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/409 .*confirm-spine/);
  const person = personAt(page);
  const dialog = page.getByRole('dialog');
  const chapter = (name: string) => page.getByRole('button', { name: new RegExp(`^1 ${name}`) });
  const rename = async (title: string) => {
    await chapter('').click();
    await dialog.getByRole('textbox', { name: person.read(book.title_label) }).fill(title);
    await person.button(common.done).click();
    await page.waitForFunction(
      (words) => Object.values(localStorage).some((kept) => kept.includes(words)),
      title,
    );
  };
  const open = () => page.getByRole('button', { name: /^How music works/ }).click();
  page.on('dialog', (question) => void question.accept());
  await person.enter();
  await person.tab('books').click();
  await open();
  await rename('Why we sing');
  await page.reload();
  await expect(chapter('Why we sing')).toBeVisible();

  // Nothing is asked while it is on its way.
  const refusal = { status: 409, body: { detail: 'Not now' }, delayMs: 1000, times: 1 };
  sandbox.fault({ path: '/api/books/confirm-spine', ...refusal });
  await person.button(book.start_compilation).click();
  await person.button(common.back).click();
  await person.tab('books').click();
  await open();
  await expect(chapter('Why we sing')).toBeVisible();
  await person.button(common.back).click();
  await person.button(common.leave_anyway).click();
  await open();
  await expect(chapter('Where it begins')).toBeVisible();

  await rename('Why we dance');
  const address = `**/api/books/${page.url().split('/').at(-1)}`;
  await page.route(address, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replace('Where it begins', 'The ear') });
  });
  await page.reload();
  await expect(chapter('The ear')).toBeVisible();
});

test('a book is read on, resumed and deleted from the list, and a failure of these is told', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/503 .*books/);
  const person = personAt(page);
  const dialog = page.getByRole('dialog');
  const isTold = async () => {
    await expect(dialog.getByText(person.read(common.request_failed))).toBeVisible();
    await person.button(common.ok).click();
  };
  await person.enter();
  await person.tab('books').click();

  const resume = person.button(tabs.book_resume);
  await expect(resume).toHaveCount(2);
  sandbox.fault({ path: '/api/books/resume', status: 503, times: 1 });
  await resume.first().click();
  await isTold();
  await resume.first().click();
  await expect(resume).toHaveCount(1);

  const cells = page.getByRole('button', { name: /^The world of cells/ });
  await cells.click({ delay: 700 });
  sandbox.fault({ path: '/api/books/book-3', status: 503, times: 1 });
  const confirm = dialog.getByRole('button', { name: person.read(common.delete) });
  await confirm.click();
  await expect(dialog.getByRole('alert')).toBeVisible();
  await expect(cells).toHaveCount(1);
  await confirm.click();
  await expect(cells).toHaveCount(0);

  await person.button(tabs.book_continue).first().click();
  await expect(page).toHaveURL(/\/book\/book-1\/book-1-p2$/);
});

test('a book shows its plan, one whose outline failed gets another, and a missing one leads back', async ({
  page,
  expectedErrors,
}) => {
  expectedErrors.push(/404 .*books/);
  const person = personAt(page);
  await person.enter();
  await page.goto('/book/book-12');
  await expect(page.getByText('From the basics to first problems')).toBeVisible();
  await page.goto('/book/book-9');
  await person.button(book.retry_generation).click();
  await expect(page.getByText(person.read(book.spine_generating_title))).toBeVisible();
  await page.goto('/book/none');
  await expect(page.getByText('This book no longer exists')).toBeVisible();
  await person.button(common.back).click();
  await expect(person.tab('home')).toBeVisible();
});

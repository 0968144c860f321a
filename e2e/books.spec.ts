import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { book, common } = texts;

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
  await expect(page).toHaveURL(/\/book\/book-\d+$/);
});

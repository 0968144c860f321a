import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

test('edits of an exam paper outlive the screen and the app', async ({ page }) => {
  const person = personAt(page);
  await person.enter();
  await page.goto('/exams/editor/draft-1001');
  const stems = page.getByPlaceholder(person.read(texts.exam.editor.stem_placeholder));
  const original = await stems.nth(1).inputValue();

  await stems.first().fill('Solve $4x = 8$');
  await person.button(texts.common.back).click();
  await expect(person.tab('home')).toBeVisible();
  await page.goto('/exams/editor/draft-1001');
  await expect(stems.first()).toHaveValue('Solve $4x = 8$');
  await expect(stems.nth(1)).toHaveValue(original);

  await stems.first().fill('Solve $5x = 10$');
  await page.reload();
  await expect(stems.first()).toHaveValue('Solve $5x = 10$');
});

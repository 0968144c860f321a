import { newModule, newPath } from '../server/learning';
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { learning } = texts;

test('a learning path tells how far it and its modules are, and leads to their knowledge points', async ({
  page,
  sandbox,
}) => {
  const person = personAt(page);
  const modules = [
    newModule('m1', 'Light', { Rays: 1, Shadows: 0.9 }),
    newModule('m2', 'Mirrors', { Flat: 1, Curved: 0 }),
    newModule('m3', 'Lenses', { Focus: 0 }),
  ];
  const counts = { mastered: 3, learning: 0, new: 2, total: 5 };
  sandbox.world.paths.set(1001, [{ ...newPath('optics', 'Optics'), map: { modules, counts } }]);
  await person.enter();
  await page.goto('/learning/optics');

  await expect(page.getByRole('img', { name: `${person.read(learning.total_mastery)}: 58%` })).toBeVisible();
  const moduleOf = (name: string) => page.getByRole('button', { name });
  await expect(moduleOf('Light')).toContainText('100%');
  await expect(moduleOf('Mirrors')).toContainText(person.read(learning.section_in_progress));
  await expect(moduleOf('Lenses')).toContainText(person.read(learning.not_started));

  await moduleOf('Mirrors').click();
  await page.getByRole('button', { name: /Curved/ }).click();
  await expect(page).toHaveURL(/learning\/objective\?pathId=optics&kpId=m2-2$/);
});

test('a path without an outline gets one from the tutor, and a deleted one says so', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/404/);
  const person = personAt(page);
  sandbox.world.paths.set(1001, [newPath('optics', 'Optics')]);
  await person.enter();
  await page.goto('/learning/gone');
  await expect(page.getByText(person.read(learning.plan_deleted))).toBeVisible();

  await page.goto('/learning/optics');
  await person.button(learning.empty_outline_btn).click();
  await expect(page).toHaveURL(/mastery_path_id=optics/);
  await expect(page.getByRole('radio', { name: person.read(learning.mode_outline) })).toBeChecked();
});

import { expect, test } from './fixture';

test('opens with the notices', async ({ page }) => {
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Agree & Continue' })).toBeVisible();
});

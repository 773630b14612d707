import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseCompany,
  countLoading,
  expectAccessible,
  heading,
  menuitem,
  signedInPage,
  type VisitOptions,
  waitForTile,
} from './walk';

async function openDashboard(user: string, options?: VisitOptions) {
  const page = await signedInPage(user, options);
  await heading(page, /^Good to see you/).waitFor();
  return page;
}

/** Returns the names of the tiles that have loaded. */
async function loadedTiles(page: Page): Promise<string[]> {
  await page.locator('.qel-tile:visible').first().waitFor();
  await expect.poll(() => countLoading(page), { timeout: 20_000 }).toBe(0);
  return page.locator('.qel-tile > div').getByRole('heading', { level: 2 }).allInnerTexts();
}
const openCustomize = async (page: Page) => {
  await button(page, 'Customize').click();
  await page.getByText('Shown', { exact: true }).waitFor();
};

test('An administrator’s dashboard layout is kept after a reload and for a company with fewer tiles', async () => {
  const page = await openDashboard('admin');
  expect((await loadedTiles(page))[0]).toBe('Payroll');
  await openCustomize(page);
  await expectAccessible(page);
  await button(page, 'Hide Payroll').click();
  const row = page.getByRole('dialog').getByRole('listitem').filter({ hasText: 'Notifications' });
  await row.focus();
  for (const key of ['Enter', 'Home', 'Enter']) await page.keyboard.press(key);
  await button(page, 'Save').click();
  await page.getByText('Your dashboard is saved').waitFor();
  const ownTiles = await loadedTiles(page);
  expect(ownTiles[0]).toBe('Notifications');
  expect(ownTiles).not.toContain('Payroll');

  await page.reload();
  expect(await loadedTiles(page)).toEqual(ownTiles);

  await chooseCompany(page, 'Finch Street Catering');
  await page
    .getByRole('main')
    .or(page.locator('.dashboard'))
    .getByText('Finch Street Catering')
    .first()
    .waitFor();
  const tilesOfOtherCompany = await loadedTiles(page);
  expect(tilesOfOtherCompany[0]).toBe('Notifications');
  expect(tilesOfOtherCompany).not.toContain('Payroll');

  // If the user's own order can't be loaded, the default order must not overwrite it.
  await addServiceCondition(page, { address: '/v1/preferences', status: 500 });
  await page.reload();
  await heading(page, /^Good to see you/).waitFor();
  await button(page, 'Customize').click();
  await button(page, 'Try again').waitFor();
  expect(await button(page, 'Save').count()).toBe(0);
});

test('A new profile picture appears everywhere at once, and after a reload', async () => {
  const page = await openDashboard('employee');
  await waitForTile(page.getByRole('heading', { name: 'My profile' }));
  const pictures = () =>
    page
      .locator('zrt-avatar')
      .filter({ visible: true })
      .evaluateAll((avatars) => avatars.map((avatar) => (avatar as HTMLImageElement).src));
  const picturesBefore = await pictures();
  expect(picturesBefore.length).toBe(2);
  await button(page, /^Your account/).click();
  await menuitem(page, 'Your picture').click();
  const picture = { name: 'me.png', mimeType: 'image/png', buffer: await page.screenshot() };
  await page.locator('input[type=file]').setInputFiles(picture);
  await expectAccessible(page);
  await button(page, 'Save').click();
  await page.getByText('Your new picture is saved').waitFor();
  await expect.poll(async () => new Set(await pictures()).size).toBe(1);
  const [newPicture] = await pictures();
  expect(picturesBefore).not.toContain(newPicture);
  await page.reload();
  await expect.poll(async () => (await pictures())[0], { timeout: 20_000 }).toBe(newPicture);
});

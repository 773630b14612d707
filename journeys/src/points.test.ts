import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  row,
  signedInPage,
  tab,
  waitForText,
} from './walk';

test('An administrator adds attendance points, excuses a late arrival and sees where employees punched', async () => {
  const page = await signedInPage('admin', {
    now: '2026-03-12T15:00:00-04:00',
    timezoneId: 'America/New_York',
  });
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Time cards').click();
  await row(page, 'Dubois, Mathieu').waitFor();

  await button(page, 'Punch locations').click();
  await waitForText(page, /^Thu, Mar 12 at /);
  await page.getByRole('region', { name: 'Map' }).getByRole('button').first().waitFor();
  await expectAccessible(page);
  await page.keyboard.press('Escape');

  await row(page, 'Dubois, Mathieu').click();
  await heading(page, 'Dubois, Mathieu').waitFor();
  await tab(page, 'Points').click();
  await button(page, 'Add points').click();
  await page.getByLabel('Date', { exact: true }).fill('2026-03-09');
  await page.getByLabel('Rule group').selectOption('Conduct');
  await page.getByRole('textbox', { name: /^Points/ }).fill('1.5');
  await page.getByLabel('Note', { exact: true }).fill('Phone at the oven');
  await expectAccessible(page);
  await button(page, 'Save').dblclick();
  const own = row(page, /Mon, Mar 9 Conduct 1\.5/);
  await own.waitFor();
  await expect.poll(() => own.count()).toBe(1);

  const late = row(page, 'Late in');
  await late.getByRole('button', { name: /^More for/ }).click();
  await menuitem(page, 'Excuse').click();
  await page.getByLabel('Note', { exact: true }).fill('The bus broke down');
  await expectAccessible(page);
  await button(page, 'Excuse').click();
  await row(page, 'Punctuality 0 The bus broke down Excused').waitFor();

  await late.getByRole('button', { name: /^More for/ }).click();
  await menuitem(page, 'Change history').click();
  await page.getByText('Changed', { exact: true }).click();
  await page.getByRole('definition').filter({ hasText: 'The bus broke down' }).waitFor();
  await expectAccessible(page);
  await page.keyboard.press('Escape');
  await own.getByRole('button', { name: /^More for/ }).click();
  await menuitem(page, 'Change history').click();
  await page.getByRole('definition').filter({ hasText: 'Phone at the oven' }).waitFor();
});

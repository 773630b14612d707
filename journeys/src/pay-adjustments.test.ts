import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  row,
  signedInPage,
  tab,
  type VisitOptions,
  waitForText,
} from './walk';

async function openAdjustments(name: RegExp, options: VisitOptions = {}) {
  const page = await signedInPage('admin', {
    now: '2026-03-12T15:00:00-04:00',
    timezoneId: 'America/New_York',
    ...options,
  });
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Time cards').click();
  await row(page, name).click();
  await heading(page, name).waitFor();
  await tab(page, 'Pay adjustments').click();
  return page;
}

const dateField = (page: Page) => page.getByLabel('Date', { exact: true });
async function chooseAction(page: Page, adjustment: RegExp, action: string) {
  await row(page, adjustment)
    .getByRole('button', { name: /^More for/ })
    .click();
  await menuitem(page, action).click();
}
async function enterMiles(page: Page, miles: string) {
  await button(page, 'Add entry').click();
  await dateField(page).fill('2026-03-09');
  await page.getByLabel('Type', { exact: true }).selectOption('Mileage');
  await page.getByLabel('Number of miles').fill(miles);
}

test('Mileage is entered for three days, corrected, acknowledged and deleted, and the summary follows', async () => {
  const page = await openAdjustments(/Dubois, Mathieu/);
  await enterMiles(page, '41.5');
  await page.getByText('$30.09').waitFor();
  await button(page, 'Repeat on more days…').click();
  await page.getByLabel('It ends').selectOption('After a number of times');
  await page.getByLabel('How many more times').fill('2');
  await page.getByText('2 more: Tue, Mar 10; Wed, Mar 11').waitFor();
  await expectAccessible(page);
  await button(page, 'Apply').click();
  await expectAccessible(page);
  await button(page, 'Save').dblclick();
  await row(page, /Wed, Mar 11 Mileage 41\.50 miles \$0\.725 \$30\.09/).waitFor();
  await expect.poll(() => row(page, /Mileage 41/).count()).toBe(3);
  await page.getByText('$90.27').waitFor();

  // Enters the same adjustment again by mistake.
  await enterMiles(page, '41.5');
  await button(page, 'Save').click();
  await page.getByText('Already added').waitFor();
  await button(page, 'Go back').click();
  await button(page, 'Cancel').click();
  await button(page, 'Leave without saving').click();
  await expect.poll(() => row(page, /Mileage 41/).count()).toBe(3);

  await chooseAction(page, /Tue, Mar 10/, 'Edit');
  await page.getByLabel('Number of miles').fill('20');
  await page.getByLabel('Note', { exact: true }).fill('Only one way');
  await button(page, 'Save').click();
  await row(
    page,
    /Tue, Mar 10 Mileage 20\.00 miles \$0\.725 \$14\.50 Bakery Only one way/,
  ).waitFor();
  await chooseAction(page, /Tue, Mar 10/, 'Change history');
  await waitForText(page, 'Mar 12, 2026, 3:00 PM');
  await page.getByText('Changed', { exact: true }).click();
  await page.getByText('$14.50').last().waitFor();
  await page.getByRole('definition').filter({ hasText: '$30.09' }).first().waitFor();
  await expectAccessible(page);
  await page.keyboard.press('Escape');

  await button(page, 'Acknowledge all (3)').click();
  await page.getByText('The pay adjustments are acknowledged.').waitFor();
  await expect.poll(() => row(page, /Acknowledged/).count()).toBe(3);
  await chooseAction(page, /Wed, Mar 11/, 'Delete…');
  await page.getByLabel('Note', { exact: true }).fill('Entered twice');
  await button(page, 'Delete').click();
  await row(page, /Wed, Mar 11/).waitFor({ state: 'detached' });
  await page.getByText('$44.59').waitFor();
  await expectAccessible(page);

  // The total of all employees includes this adjustment.
  await page.getByRole('link', { name: 'Time cards' }).click();
  await waitForText(page, '$126.74');
});

test('On a phone, a pay adjustment is saved for all its days without duplicates despite a lost response', async () => {
  const page = await openAdjustments(/Dubois, Mathieu/);
  await page.setViewportSize({ width: 390, height: 844 });
  await enterMiles(page, '10');
  await button(page, 'Repeat on more days…').click();
  await button(page, 'Apply').click();
  await expectAccessible(page);
  await addServiceCondition(page, {
    address: 'ADDPAYADJUSTMENTDATA',
    status: 500,
    isDone: true,
    times: 1,
  });
  await button(page, 'Save').click();
  const rows = page.getByRole('listitem').getByRole('button', { name: /^Mileage/ });
  await expect.poll(() => rows.count()).toBe(2);
  await rows.first().click();
  await heading(page, 'Mileage').waitFor();
  await expectAccessible(page);
  await button(page, 'Acknowledge entry').click();
  await button(page, 'Remove acknowledgement').waitFor();
  await page.getByRole('link', { name: 'Dubois, Mathieu' }).click();
  await rows.filter({ hasText: 'Acknowledged' }).first().waitFor();
  await expect.poll(() => rows.count()).toBe(2);
});

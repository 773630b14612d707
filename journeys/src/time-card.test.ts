import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  openFromNavigation,
  phoneSize,
  signedInPage,
  tab,
  type VisitOptions,
  waitForText,
} from './walk';

async function openTimeCard(options: VisitOptions = {}) {
  const page = await signedInPage('employee', {
    now: '2026-03-13T15:00:00-04:00',
    timezoneId: 'America/New_York',
    path: '/#?app=TAHTML_EMP',
    ...options,
  });
  await card(page).getByRole('listitem').first().waitFor();
  return page;
}

const card = (page: Page) => page.getByRole('region', { name: 'Time card' });
const drawer = (page: Page) => page.getByRole('dialog');
const waitForFigure = (page: Page, text: string) =>
  card(page).getByRole('definition').getByText(text).waitFor();
const missingPunch = /Punch missing/;
async function chooseShop(page: Page) {
  await drawer(page).getByRole('button', { name: 'Change' }).click();
  await page.getByRole('button', { name: 'Department: Main Street / Bakery' }).click();
  await page.getByRole('treeitem', { name: 'Shop' }).first().click();
  await button(page, 'Save').click();
  await drawer(page).getByText('Shop').waitFor();
}

test('An employee who adds a missing punch on the dashboard can go on to edit that day’s time card', async () => {
  const page = await openTimeCard();
  await openFromNavigation(page, 'Dashboard');
  await button(page, 'Add punches').click();
  await button(page, 'Edit time card').click();
  await drawer(page).getByRole('textbox', { name: 'Time' }).fill('17:30');
  await button(page, 'Save punch').click();
  await button(page, missingPunch).waitFor({ state: 'detached' });
});

test('An employee completes, corrects and approves a time card, and everything is there after a reload', async () => {
  const page = await openTimeCard();
  await expectAccessible(page);
  expect(await button(page, 'Approve all').count()).toBe(0);

  await button(page, missingPunch).click();
  await drawer(page).getByRole('textbox', { name: 'Time' }).fill('17:30');
  await chooseShop(page);
  await expectAccessible(page);
  await button(page, 'Save punch').click();
  await page.getByText('Your punch is saved for').waitFor();
  await button(page, missingPunch).waitFor({ state: 'detached' });
  await card(page).getByText('Overtime').waitFor();

  await button(page, /Thu, Mar 12/).click();
  await button(page, 'Add transfer').click();
  await drawer(page).getByRole('textbox', { name: 'Time' }).fill('10:00');
  await chooseShop(page);
  await expectAccessible(page);
  await button(page, 'Save').click();
  await waitForText(drawer(page), '10:00 AM');
  await expect
    .poll(() => drawer(page).getByRole('listitem').filter({ hasText: 'Shop' }).count())
    .toBe(1);
  await expectAccessible(page);
  await button(page, 'Close').click();

  await button(page, 'Pay adjustments').click();
  await page.getByLabel('What is it for?').selectOption('Mileage');
  await page.getByLabel('Number of miles').fill('12.5');
  await drawer(page).getByText('$9.06').waitFor();
  await expectAccessible(page);
  await button(page, 'Save').click();
  await page.getByText('Your adjustment is saved.').waitFor();
  expect(await page.getByLabel('Number of miles').count()).toBe(0);
  await tab(page, 'History').click();
  await button(page, /Fri, Mar 13/).click();
  await button(page, 'Edit').click();
  await page.getByLabel('Number of miles').fill('20');
  await button(page, 'Save').click();
  await button(page, 'Edit').waitFor();
  await drawer(page).getByText('$14.50').waitFor();
  await expectAccessible(page);
  await button(page, 'Close').click();
  await waitForFigure(page, '$14.50');

  await button(page, 'Comp time').click();
  await page.getByLabel('Hours').fill('2');
  await button(page, 'Request comp time').click();
  await page.getByText('waiting for your manager').waitFor();

  await button(page, 'Approve all').dblclick();
  await button(page, 'Approve').click();
  await page.getByText('Your approval is saved.').waitFor();
  await page.reload();
  await waitForFigure(page, '$14.50');
  await page.getByText('waiting for your manager').waitFor();
  expect(await card(page).getByText('Not approved').count()).toBe(0);
  await button(page, /Tue, Mar/)
    .first()
    .click();
  await drawer(page).getByText('Shop').waitFor();
  await button(page, 'Remove approval').click();
  await button(page, 'Approve all').waitFor();
});

test('On a phone in another time zone, a refused punch can be corrected and a failed approval retried', async () => {
  const page = await openTimeCard({ timezoneId: 'Asia/Tokyo', ...phoneSize });
  await button(page, missingPunch).click();
  const time = drawer(page).getByRole('textbox', { name: 'Time' });
  await time.fill('5 am');
  await button(page, 'Save punch').click();
  await page.getByText('doesn’t fit with your other punches').waitFor();
  await expect.poll(() => time.inputValue()).toMatch(/^5:00\sAM$/);
  await expectAccessible(page);
  await time.fill('1230p');
  await button(page, 'Save punch').click();
  await button(page, missingPunch).waitFor({ state: 'detached' });

  await addServiceCondition(page, { address: 'APPROVE_SHIFTS', status: 503, times: 1 });
  const approveAll = async () => {
    await button(page, 'Approve all').click();
    await button(page, 'Approve').click();
  };
  await approveAll();
  await waitForText(card(page), 'Something went wrong');
  await approveAll();
  await card(page).getByText('Not approved').first().waitFor({ state: 'detached' });

  await addServiceCondition(page, { address: 'GET_TIMECARDS', status: 503, times: 1 });
  await button(page, 'Previous pay period').click();
  await button(page, 'Try again').click();
  await card(page).getByText('These days are locked').waitFor();
  await expectAccessible(page);
});

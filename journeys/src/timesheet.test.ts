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

async function openTimesheet(options: VisitOptions = {}) {
  const page = await signedInPage('bookkeeper', {
    now: '2026-03-13T17:45:00-04:00',
    timezoneId: 'America/New_York',
    path: '/#?app=TAHTML_EMP',
    ...options,
  });
  await button(page, 'Fill in timesheet').click();
  await button(page, 'Autofill').waitFor();
  return page;
}

const card = (page: Page) => page.getByRole('region', { name: 'Time card' });
const day = (page: Page, name: string) => page.getByRole('group', { name });
const field = (page: Page, name: string) => page.getByRole('dialog').getByRole('textbox', { name });

test('An employee fills a timesheet from the schedule, corrects a refused entry and submits it once', async () => {
  const page = await openTimesheet();
  await expectAccessible(page);
  await button(page, 'Autofill').click();
  await page.getByLabel('My schedule').check();
  await expectAccessible(page);
  await button(page, 'Fill in').click();

  const wednesday = day(page, 'Wed, Mar 11');
  // Wait for the entries from the schedule. They replace the empty entry, with anything that was
  // typed into it.
  await wednesday.getByLabel('End').nth(1).waitFor();
  await wednesday.getByLabel('End').last().fill('6pm');
  await wednesday.getByLabel('Note').last().fill('Inventory');
  await wednesday.getByText('8.50').waitFor();
  const thursday = day(page, 'Thu, Mar 12').getByLabel('Type').first();
  await thursday.selectOption('Vacation');
  await day(page, 'Sat, Mar 14').getByLabel('Start').fill('9');
  await button(page, 'Submit').click();
  await page.getByText('Enter a start and end time.').waitFor();
  await day(page, 'Sat, Mar 14').getByLabel('Start').fill('');

  await button(page, 'Submit').click();
  await waitForText(page, 'Request Vacation before you enter it');
  await expect
    .poll(() => thursday.evaluate((element) => element === document.activeElement))
    .toBe(true);
  await expectAccessible(page);
  await thursday.selectOption('Sick time');

  const submissions: string[] = [];
  page.on(
    'request',
    (request) => /SUBMIT_TIMESHEET/.test(request.url()) && submissions.push(request.url()),
  );
  await addServiceCondition(page, { address: 'SUBMIT_TIMESHEET', delay: 500, times: 1 });
  await button(page, 'Submit').dblclick();
  await page.getByText('Your timesheet is submitted.').waitFor();
  await page.reload();
  await card(page)
    .getByRole('button', { name: /Wed, Mar 11.*8\.50/ })
    .waitFor();
  await card(page)
    .getByRole('button', { name: /Thu, Mar 12.*Sick time/ })
    .waitFor();
  expect(submissions).toHaveLength(1);
});

test('On a phone, a timesheet day opens in a drawer, and entries that couldn’t be sent are kept', async () => {
  const page = await openTimesheet(phoneSize);
  await button(page, /Mon, Mar 9/).click();
  await field(page, 'Start').fill('9');
  await field(page, 'End').fill('noonish');
  await button(page, 'Done').click();
  await page.getByText('Enter a time, such as').waitFor();
  await expectAccessible(page);
  await field(page, 'End').fill('5:30 PM');
  await button(page, 'Done').click();
  await expectAccessible(page);
  await button(page, 'Close').click();

  await addServiceCondition(page, { address: 'SUBMIT_TIMESHEET', status: 503, times: 1 });
  await button(page, 'Submit').click();
  await card(page).getByRole('alert').or(page.getByText('Something went wrong')).first().waitFor();
  const waysToLeave = [
    () => button(page, 'Previous pay period').click(),
    () => tab(page, 'Week').click(),
  ];
  for (const leave of waysToLeave) {
    await leave();
    await button(page, 'Stay').click();
    await button(page, /Mon, Mar 9.*8\.50/).waitFor();
  }
  await button(page, /menu/i).click();
  await openFromNavigation(page, 'Dashboard');
  await button(page, 'Leave without saving').click();
  await page.getByRole('heading', { name: /Adaeze/, level: 1 }).waitFor();
  expect(await button(page, 'Stay').count()).toBe(0);
});

import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  phoneSize,
  signedInPage,
  tab,
  type VisitOptions,
  waitForText,
} from './walk';

/**
 * Opens the time of the bakery's baker on a Thursday in March. She works from Tuesday to Saturday.
 */
async function openTime(options: VisitOptions = {}) {
  const page = await signedInPage('employee', {
    now: '2026-03-05T10:00:00-05:00',
    timezoneId: 'America/New_York',
    path: '/#?app=TAHTML_EMP',
    ...options,
  });
  return page;
}

const drawer = (page: Page) => page.getByRole('dialog');
const waitForFigure = (page: Page, text: string) =>
  drawer(page).getByRole('definition').getByText(text, { exact: true }).waitFor();
const agenda = (page: Page) => page.getByRole('region', { name: 'Your agenda' });
const pendingRequest = 'Personal day, pending';

async function fillInDays(page: Page, type: string, from: string, to: string) {
  await page.getByLabel('What kind of time off?').selectOption(type);
  await page.getByLabel('First day').fill(from);
  await page.getByLabel('Last day').fill(to);
}

test('An employee requests three days off after checking the balance, and later cancels the request', async () => {
  const page = await openTime();
  await button(page, 'Request time off').click();
  await fillInDays(page, 'Vacation', '2026-03-10', '2026-03-12');
  // The warning must appear before the request is sent.
  await drawer(page).getByText('The first day you can take is Thu, Mar 19').waitFor();
  await drawer(page).getByText('It’s too late to request these days').waitFor();
  expect(await button(page, 'Send request').count()).toBe(0);
  await fillInDays(page, 'Personal day', '2026-03-10', '2026-03-12');
  await waitForFigure(page, '16 h');
  await waitForFigure(page, '−8 h');
  await expectAccessible(page);
  await button(page, 'Send request').dblclick();
  await page.getByText('Your request is sent.').waitFor();

  await waitForText(agenda(page), pendingRequest);
  await tab(page, 'Calendar').click();
  const calendar = page.getByRole('region', { name: 'Your calendar' });
  await calendar.getByText(pendingRequest).nth(2).waitFor();
  await expect.poll(() => calendar.getByText(pendingRequest).count()).toBe(3);

  await tab(page, 'Overview').click();
  await page
    .getByRole('region', { name: 'Time off' })
    .getByRole('button', { name: 'All time off' })
    .click();
  await expectAccessible(page);
  await tab(page, 'Requests').click();
  await button(page, 'Personal day').click();
  await drawer(page).getByText('24 h').waitFor();
  await expectAccessible(page);
  await button(page, 'Cancel request').click();
  await page.locator('zrt-dialog').getByRole('button', { name: 'Cancel request' }).click();
  await page.getByText('Your request is canceled.').waitFor();
  await button(page, 'Personal day').waitFor({ state: 'detached' });
  await button(page, 'Close').click();
  await agenda(page).getByText(pendingRequest).first().waitFor({ state: 'detached' });
});

test('On a phone, a refused time off request can be corrected, and the balance matches its type', async () => {
  const page = await openTime(phoneSize);
  const requestTimeOff = async (from: string, to: string) => {
    await button(page, 'Request time off').click();
    await fillInDays(page, 'Sick time', from, to);
    await page.getByLabel('Note for your manager').fill('An operation');
    await button(page, 'Send request').click();
  };
  await requestTimeOff('2026-04-07', '2026-04-09');
  await page.getByText('Your request is sent.').waitFor();
  // The balance is high enough on that day, but the earlier request for April needs it.
  await requestTimeOff('2026-03-10', '2026-03-10');
  await drawer(page).getByText('You’d be 8 hours short on Apr 9.').waitFor();
  await expect
    .poll(() => page.getByLabel('Note for your manager').inputValue())
    .toBe('An operation');
  await expectAccessible(page);

  await addServiceCondition(page, {
    address: 'GET_PROJECTED_TIME_OFF_BALANCE',
    delay: 1500,
    times: 2,
  });
  await page.getByLabel('What kind of time off?').selectOption('Vacation');
  await page.getByLabel('What kind of time off?').selectOption('Personal day');
  await waitForFigure(page, '16 h');
  await page.waitForTimeout(1800);
  await waitForFigure(page, '16 h');
  await addServiceCondition(page, { address: 'ADD_TIME_OFF_REQUEST', status: 503, times: 1 });
  await button(page, 'Send request').click();
  await waitForText(drawer(page), 'Something went wrong');
  await button(page, 'Send request').click();
  await page.getByText('Your request is sent.').waitFor();
});

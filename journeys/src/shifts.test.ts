import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  openFromNavigation,
  phoneSize,
  signIn,
  signOut,
  tab,
  type VisitOptions,
  visitorPage,
} from './walk';

const now = '2026-03-13T15:00:00-04:00';

/** Opens the portal for a user of the bakery, on a Friday after work. */
async function openPortal(options: VisitOptions = {}) {
  const page = await visitorPage({ now, timezoneId: 'America/New_York', ...options });
  return page;
}
async function openCalendar(page: Page, username: string) {
  await signIn(page, username);
  await openFromNavigation(page, 'Time');
  await tab(page, 'Calendar').click();
}

const day = (page: Page, name: string) => button(page, new RegExp(name));
const drawer = (page: Page) => page.getByRole('dialog').first();
const card = (page: Page, name: string) => drawer(page).getByRole('region', { name });
const shiftOf = (page: Page, name: string) =>
  card(page, 'Colleagues’ shifts').getByRole('listitem').filter({ hasText: name });

test('An employee offers a shift, a colleague requests it, and the offer is withdrawn', async () => {
  const page = await openPortal();
  await openCalendar(page, 'employee');
  const ownDay = day(page, 'March 24.*4:00 AM – 12:30 PM');
  await ownDay.waitFor();
  await expectAccessible(page);
  await ownDay.click();
  await card(page, 'Your day').getByText('8:30 AM – 12:30 PM').waitFor();
  await button(page, 'Offer to colleagues').click();
  await page.getByLabel('Note to your manager').fill('My sister’s birthday');
  await expectAccessible(page);
  await button(page, 'Offer shift').click();
  await page.getByText('is offered to your colleagues').waitFor();
  await expectAccessible(page);
  await button(page, 'Close').click();
  await signOut(page);

  await openCalendar(page, 'colleague');
  await day(page, 'March 24.*Available shifts').click();
  await shiftOf(page, 'Marisol Alvarez')
    .getByRole('button', { name: 'What would I earn?' })
    .click();
  await shiftOf(page, 'Marisol Alvarez').getByText('$146.00').waitFor();
  await shiftOf(page, 'Marisol Alvarez').getByRole('button', { name: 'Request shift' }).click();
  await button(page, 'Request shift').last().click();
  await shiftOf(page, 'Marisol Alvarez').getByText('Requested').waitFor();
  await page.reload();
  await tab(page, 'Calendar').click();
  await day(page, 'March 24.*Available shifts').click();
  await shiftOf(page, 'Marisol Alvarez').getByRole('button', { name: 'Cancel request' }).waitFor();
  await expectAccessible(page);
  await button(page, 'Close').click();
  await signOut(page);

  await openCalendar(page, 'employee');
  await ownDay.click();
  await button(page, 'Withdraw offer').click();
  await button(page, 'Offer to colleagues').waitFor();
});

test('On a phone, the calendar shows the latest chosen month, and loads after a retry if it fails', async () => {
  const page = await openPortal({ ...phoneSize, path: '/#?app=TAHTML_EMP' });
  await signIn(page, 'employee');
  await tab(page, 'Calendar').click();
  await day(page, 'March 14.*4:00 AM').waitFor();
  // The response for April is slow, that for May is fast.
  await addServiceCondition(page, { address: 'GET_EMPLOYEE_SCHEDULE', delay: 1500, times: 1 });
  const slowAnswer = page.waitForResponse(
    (answer) =>
      /2026-03-30/.test(answer.request().postData() ?? '') && /EE_SCHEDULE$/.test(answer.url()),
  );
  await button(page, 'Next month').click();
  await button(page, 'Next month').click();
  await day(page, 'May 30 4:00 AM').waitFor();
  await slowAnswer;
  await expect.poll(() => day(page, 'May 30 4:00 AM').count()).toBe(1);

  await addServiceCondition(page, { address: 'GET_EMPLOYEE_SCHEDULE', status: 500, times: 1 });
  await button(page, 'Today').click();
  await button(page, 'Try again').click();
  await day(page, 'March 14.*4:00 AM').click();
  await card(page, 'Your day').getByText('4:00 AM – 8:00 AM').waitFor();
  await expectAccessible(page);
});

import { TZDate } from '@date-fns/tz';
import type { Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  enabledButton,
  endSession,
  expectAccessible,
  openFromNavigation,
  phoneSize,
  setServiceTime,
  signIn,
  type VisitOptions,
  visitorPage,
} from './walk';

const timezoneId = 'America/New_York';

/** Returns a time of today on the bakery's clock. */
const todayAt = (hours: number, minutes = 0): Date => {
  const now = TZDate.tz(timezoneId);
  now.setHours(hours, minutes, 0, 0);
  return new Date(now.getTime());
};

/**
 * Opens the page at one o'clock. The time is fixed, as punches of other days would be shown
 * differently.
 */
async function atClock(options: VisitOptions = {}) {
  const page = await visitorPage({ timezoneId, ...options });
  await page.clock.setFixedTime(todayAt(13));
  await signIn(page, 'employee');
  await enabledButton(page, 'Clock in').waitFor();
  return page;
}

const waitForStatus = (page: Page, text: string) =>
  page.getByRole('status').getByText(text).waitFor();
const workedToday = (page: Page, hours: string) =>
  page
    .getByRole('region', { name: 'Time clock' })
    .getByRole('definition')
    .getByText(`${hours} h`)
    .waitFor();

test('An employee’s punches, meal break and transfer add up to the same hours everywhere', async () => {
  const page = await atClock();
  await expectAccessible(page);
  await setServiceTime(page, todayAt(4, 30));
  await enabledButton(page, 'Clock in').dblclick();
  await waitForStatus(page, 'last punch 4:30 AM');
  await setServiceTime(page, todayAt(8, 30));
  await enabledButton(page, 'Start meal').click();
  await waitForStatus(page, 'On a meal break');
  await setServiceTime(page, todayAt(9));
  await enabledButton(page, 'End meal').click();
  await waitForStatus(page, 'last punch 9:00 AM');
  await setServiceTime(page, todayAt(10));
  await enabledButton(page, 'Transfer').click();
  await page.getByRole('button', { name: 'Department: Main Street / Bakery' }).click();
  await page.getByRole('treeitem', { name: 'Shop' }).first().click();
  await expectAccessible(page);
  await page.getByRole('dialog').getByRole('button', { name: 'Transfer' }).click();
  await waitForStatus(page, 'last punch 10:00 AM');
  await page.getByText('Main Street / Shop', { exact: true }).waitFor();
  await setServiceTime(page, todayAt(13));
  await enabledButton(page, 'Clock out').click();
  await page.getByRole('radio', { name: 'Yes' }).check();
  await expectAccessible(page);
  await page.getByRole('dialog').getByRole('button', { name: 'Clock out' }).click();
  await waitForStatus(page, 'Clocked out');
  await openFromNavigation(page, 'Time');
  await workedToday(page, '8.00');
  await page.reload();
  await workedToday(page, '8.00');
});

test('A punch with a lost response is sent only once, and times are shown in the company’s time zone', async () => {
  const page = await atClock({ timezoneId: 'Asia/Tokyo', ...phoneSize });
  await setServiceTime(page, todayAt(12));
  let sent = 0;
  await page.route('**/*ADD_PUNCH*', async (route) => {
    sent += 1;
    await route.fetch();
    await route.abort();
  });
  await enabledButton(page, 'Clock in').click();
  await waitForStatus(page, 'last punch 12:00 PM');
  await enabledButton(page, 'Clock out').waitFor();
  await expectAccessible(page);
  expect(sent).toBe(1);
});

test('A punch that waited for the sign-in is sent only if its time is still right', async () => {
  const page = await atClock();
  await setServiceTime(page, todayAt(12));
  const punchWithoutSession = async (signedInAt: Date) => {
    const endSessionBefore = async (route: Route) => {
      await endSession(page);
      await route.continue();
    };
    await page.route('**/*ADD_PUNCH*', endSessionBefore, { times: 1 });
    await enabledButton(page, 'Clock in').click();
    await page.getByRole('dialog', { name: 'Sign in to continue' }).waitFor();
    await page.clock.setFixedTime(signedInAt);
    await signIn(page, 'employee');
  };
  await punchWithoutSession(todayAt(13, 20));
  await page.getByText('Your punch wasn’t saved. Please try again.').waitFor();
  const thirtySecondsLater = new Date(todayAt(13, 20).getTime() + 30_000);
  await punchWithoutSession(thirtySecondsLater);
  await waitForStatus(page, 'last punch 12:00 PM');
});

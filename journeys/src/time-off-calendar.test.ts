import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  phoneSize,
  row,
  signedInPage,
  tab,
  type VisitOptions,
  waitForText,
  waitForTile,
} from './walk';

const now = '2026-03-13T15:00:00-04:00';

async function openTimeOff(options: VisitOptions = {}, at = now) {
  const page = await signedInPage('admin', {
    now: at,
    timezoneId: 'America/New_York',
    path: '/#?app=TAA_ADMIN&clients=A10071',
    ...options,
  });
  await tab(page, 'Time off').click();
  return page;
}
const drawer = (page: Page) => page.getByRole('dialog').last();
const inDrawer = (page: Page, name: string | RegExp) =>
  drawer(page).getByRole('button', { name, exact: true });
const hoursIn = (text: string) => Number(/(−?[\d.]+) h/.exec(text)![1]!.replace('−', '-'));
const vacation = (page: Page) => drawer(page).getByRole('button', { name: /^Vacation / });

/** Returns Omar's balance of today and of a later day, and closes the drawer. */
async function balancesOf(page: Page, day: string) {
  await button(page, 'Khalil, Omar').first().click();
  const today = hoursIn(await vacation(page).innerText());
  await vacation(page).click();
  const card = drawer(page).getByRole('region', { name: 'Balance on another day' });
  const answer = page.waitForResponse(/GET_PROJECTED/);
  await card.getByLabel('Day').fill(day);
  await answer;
  const projected = hoursIn(await card.getByText(/ h$/).innerText());
  await inDrawer(page, 'Close').click();
  return { today, projected };
}

test('Time off approved in the calendar appears in the calendar, list, balance and schedule', async () => {
  const page = await openTimeOff();
  const balanceBefore = await balancesOf(page, '2026-04-23');
  await button(page, 'Calendar').click();
  const waiting = page.getByRole('region', { name: 'Needs your approval' });
  await waiting.getByRole('button', { name: /Omar Khalil/ }).click();
  await inDrawer(page, 'Approve').click();
  await page.getByLabel('Comment for the employee').waitFor();
  await inDrawer(page, 'Approve').click();
  await waiting.getByRole('button', { name: /Omar Khalil/ }).waitFor({ state: 'detached' });
  await button(page, 'Next month').click();
  await button(page, /April 22.*Omar Khalil approved/).click();
  await drawer(page).getByText('Approved').waitFor();
  await expectAccessible(page);
  await inDrawer(page, 'Close').click();
  await expectAccessible(page);

  await button(page, 'Requests').click();
  await page.getByLabel('Search').fill('khalil 4/22');
  await row(page, /Apr 22 – 23.*Approved/).waitFor();
  await expectAccessible(page);
  expect(await balancesOf(page, '2026-04-23')).toEqual({
    today: balanceBefore.today,
    projected: balanceBefore.projected - 16,
  });

  await tab(page, 'Schedules').click();
  await page.getByLabel('Go to a date').fill('2026-04-22');
  await waitForText(row(page, 'Khalil'), 'Vacation');
});

test('An administrator gives an employee time off, an adjustment, a pause and a new policy', async () => {
  const page = await openTimeOff();
  await button(page, 'Khalil, Omar').first().click();
  const balanceBefore = hoursIn(await vacation(page).innerText());
  await inDrawer(page, 'Schedule time off').click();
  await drawer(page)
    .getByLabel('Time off type')
    .selectOption({ label: `Vacation (${balanceBefore.toFixed(2)} h)` });
  await drawer(page).getByLabel('First day').fill('2026-05-12');
  await drawer(page).getByLabel('Last day').fill('2026-05-14');
  await drawer(page).getByRole('definition').getByText('24.00 h').waitFor();
  await expectAccessible(page);
  await inDrawer(page, 'Schedule').click();
  await page.getByText('The time off is scheduled.').waitFor();
  await drawer(page).getByRole('tab', { name: 'Requests' }).click();
  await drawer(page).getByText('May 12 – 14').waitFor();
  await expectAccessible(page);

  await drawer(page).getByRole('tab', { name: 'Balances' }).click();
  await inDrawer(page, 'Adjust balances').click();
  await drawer(page).getByLabel('Time off type').selectOption({ index: 1 });
  await drawer(page).getByLabel('Hours to add').fill('-1.5');
  await expectAccessible(page);
  // The response is lost. The adjustment must still be saved only once.
  await addServiceCondition(page, {
    address: 'SAVE_ADJUSTMENTS',
    status: 504,
    isDone: true,
    times: 1,
  });
  await inDrawer(page, 'Save').click();
  await page.getByText('The balances are adjusted.').waitFor();
  await expect
    .poll(async () => hoursIn(await vacation(page).innerText()))
    .toBe(balanceBefore - 1.5);

  await inDrawer(page, 'Pause accruals').click();
  await drawer(page).getByLabel('Time off type').selectOption({ index: 1 });
  await drawer(page).getByLabel('Last day').fill('2026-04-30');
  await inDrawer(page, 'Save').click();
  await page.getByText('The pauses are saved.').waitFor();
  await drawer(page).getByRole('tab', { name: 'History' }).click();
  await drawer(page).getByText('Mar 13 – Apr 30').waitFor();
  await expectAccessible(page);

  await drawer(page).getByRole('tab', { name: 'Policies' }).click();
  const assign = async (at: number, from: string) => {
    await inDrawer(page, 'Assign policy').click();
    await drawer(page).getByRole('combobox', { name: 'Policy' }).selectOption({ index: at });
    await drawer(page).getByLabel('In effect from').fill(from);
    await inDrawer(page, 'Save').click();
  };
  await assign(2, '2026-09-01');
  await drawer(page).getByText('From Sep 1, 2026').waitFor();
  await assign(3, '2026-06-01');
  await drawer(page).getByRole('heading', { name: 'There’s a later policy' }).waitFor();
  await expectAccessible(page);
  await drawer(page)
    .getByLabel(/^Remove it/)
    .check();
  await inDrawer(page, 'Assign').click();
  await drawer(page).getByText('From Jun 1, 2026', { exact: true }).waitFor();
  expect(await drawer(page).getByText('From Sep 1, 2026').count()).toBe(0);
  // The drawer returns to the same tab and position.
  await expect
    .poll(() => drawer(page).getByRole('tab', { name: 'Policies' }).getAttribute('aria-selected'))
    .toBe('true');
  await expectAccessible(page);
});

test('Time off opened from an employee’s dashboard shows that employee’s name', async () => {
  const page = await signedInPage('admin', {
    path: '/#?app=TALENT_DASHBOARD_ADM&clients=A10071&appContext={"weid":"W1010"}',
  });
  await (await waitForTile(button(page, 'All time off'))).click();
  await page
    .getByRole('dialog', { name: 'Omar Khalil' })
    .getByRole('tab', { name: 'Balances' })
    .waitFor();
});

test('The calendar keeps its filter after a look at the requests and on a smaller screen', async () => {
  const page = await openTimeOff();
  const filter = page.getByRole('button', { name: /^Filter/ }).first();
  await button(page, 'Calendar').click();
  await filter.click();
  await page.getByLabel('Select Approved').check();
  await button(page, 'Apply').click();
  await button(page, 'Requests').click();
  await button(page, 'Calendar').click();
  await page.setViewportSize({ width: 390, height: 844 });
  await page.getByRole('group', { name: 'Day' }).waitFor();
  await filter.getByText('1', { exact: true }).waitFor();
});

test('On a phone, the calendar shows one day below the month, and loads the right day after a clock change', async () => {
  const page = await openTimeOff({ ...phoneSize, timezoneId: 'Pacific/Auckland' });
  await button(page, 'Calendar').click();
  await button(page, 'Next month').click();
  const calendarRequest = page.waitForRequest(
    (request) =>
      /GET_ADMIN_CALENDAR_DATA$/.test(request.url()) && /2026-04-05/.test(request.postData() ?? ''),
  );
  await button(page, /April 5/).click();
  expect((await calendarRequest).postData()).toMatch(
    /"FromDate":"2026-04-05T00:00:00.000Z","ToDate":"2026-04-05T23:59:59.000Z"/,
  );
  await button(page, /April 22 has time off/).click();
  await expectAccessible(page);
  await button(page, /^Omar Khalil 8.00 h/).click();
  await inDrawer(page, 'Deny').waitFor();
  await expectAccessible(page);
});

test('Time off can still be paid out with a pay period on its last evening', async () => {
  const page = await openTimeOff({}, '2026-03-15T21:00:00-04:00');
  await button(page, 'Khalil, Omar').first().click();
  await inDrawer(page, 'Pay out time off').click();
  await drawer(page).getByText('Mar 2 – 15', { exact: true }).waitFor();
});

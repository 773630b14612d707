import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  row,
  signedInPage,
  tab,
  type VisitOptions,
} from './walk';

const now = '2026-03-12T12:00:00-04:00';

/** Opens the time off of a company, on a Thursday. */
async function openTimeOff(username = 'admin', caid = 'A10071', options: VisitOptions = {}) {
  const page = await signedInPage(username, {
    now,
    timezoneId: 'America/New_York',
    path: `/#?app=TAA_ADMIN&clients=${caid}`,
    ...options,
  });
  await tab(page, 'Time off').click();
  return page;
}
async function openBulkEdit(page: Page, action: RegExp) {
  await button(page, 'Bulk edit').click();
  await page.getByRole('link', { name: action }).click();
  await page.getByLabel('Time off type').selectOption('Vacation');
}
const continueToNextStep = (page: Page) => button(page, 'Continue').click();
async function selectEveryone(page: Page) {
  await continueToNextStep(page);
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await continueToNextStep(page);
  await button(page, 'Finish').waitFor();
}

/** Returns the balances that the review shows for these people. Changes nothing. */
async function balancesOf(page: Page, names: readonly string[]) {
  await openBulkEdit(page, /^Recalculate/);
  await selectEveryone(page);
  const balances: number[] = [];
  for (const name of names) {
    await page.getByLabel('Search').fill(name);
    const balance = await row(page, name).getByText(/ h$/).innerText();
    balances.push(Number.parseFloat(balance));
  }
  await page.getByRole('link', { name: 'Time off', exact: true }).click();
  await button(page, 'Leave without saving').click();
  await button(page, 'Bulk edit').waitFor();
  return balances;
}

test('Hours typed for 500 employees are saved for the right ones, despite searching and sorting', async () => {
  const page = await openTimeOff('group', 'A10120');
  const names = ['Ashby, Abel', 'Ashby, Tara', 'Westwood, Seth', 'Brookby, Bina'];
  const before = await balancesOf(page, names);
  await openBulkEdit(page, /^Enter accrued hours/);
  const hoursFor = (name: string) => page.getByLabel(`Hours for ${name}`, { exact: true });
  const search = page.getByLabel('Search');
  await hoursFor('Ashby, Abel').fill('3.5');
  await hoursFor('Ashby, Abel').press('Enter');
  await page.keyboard.type('7');
  await search.fill('westwood');
  await hoursFor('Westwood, Seth').fill('many');
  await search.fill('');
  await button(page, 'Employee ID').dblclick();

  // The wrong row is scrolled out of view. The error names its employee, and nothing is sent.
  await button(page, 'Finish').click();
  await page.getByText('Check the hours for: Westwood, Seth').waitFor();
  await expectAccessible(page);
  await search.fill('westwood, seth');
  await hoursFor('Westwood, Seth').fill('12.25');
  await search.fill('');
  await page.getByLabel('The same hours for many employees').fill('2');
  await button(page, 'Fill in empty fields (497)').click();
  await button(page, 'Finish').click();
  await expectAccessible(page);
  await button(page, 'Add hours').click();
  await page.getByText('The hours are added. Employees: 495.').waitFor();
  await expectAccessible(page);
  await button(page, 'Done').click();
  const after = await balancesOf(page, names);
  const addedHours = after.map((hours, index) => Number((hours - before[index]!).toFixed(2)));
  expect(addedHours).toEqual([3.5, 7, 12.25, 2]);
});

test('On a phone, the Finish button is visible below a list of 500 employees', async () => {
  const page = await openTimeOff('group', 'A10120', { viewport: { width: 390, height: 800 } });
  await openBulkEdit(page, /^Enter accrued hours/);
  await page.getByRole('list', { name: 'Employees' }).waitFor();
  await expectAccessible(page);
  const finishBox = await button(page, 'Finish').boundingBox();
  expect(finishBox!.y).toBeLessThan(800);
});

test('Pressing Finish again after a lost response keeps the entries and changes each balance only once', async () => {
  const page = await openTimeOff();
  const [before] = await balancesOf(page, ['Alvarez, Marisol']);
  await openBulkEdit(page, /^Adjust balances/);
  await page.getByLabel(/^Hours to add/).fill('-1.234');
  await continueToNextStep(page);
  await page.getByText('Enter a number with two decimals at most').waitFor();
  await page.getByLabel(/^Hours to add/).fill('-1.25');
  await expectAccessible(page);
  await selectEveryone(page);
  await expectAccessible(page);
  await addServiceCondition(page, {
    address: 'ADJUST_BALANCES',
    status: 504,
    isDone: true,
    times: 1,
  });
  await addServiceCondition(page, { address: 'GET_OUTCOME', status: 500, times: 1 });
  await button(page, 'Finish').click();
  await page.getByRole('button', { name: 'Dismiss' }).first().waitFor();
  await button(page, 'Finish').click();
  await page.getByText('Valdés, Ines').waitFor();
  await page.getByText('The balances are adjusted. Employees: 19.').waitFor();
  await button(page, 'Done').click();
  const [after] = await balancesOf(page, ['Alvarez, Marisol']);
  expect(after).toBeCloseTo(before! - 1.25);
});

test.each<[action: string, enter: (page: Page) => Promise<unknown>, done: RegExp]>([
  [
    'Schedule time off',
    (page) => page.getByLabel(/^Hours on/).fill('4'),
    /^The time off is scheduled. Employees: \d+/,
  ],
  [
    'Pause accruals',
    (page) => page.getByLabel('Last day').fill('2026-04-30'),
    /^The pauses are saved. Employees: 19/,
  ],
  [
    'Recalculate balances',
    (page) => page.getByLabel('From').fill('2026-02-01'),
    /^The balances are recalculated. Employees: 19/,
  ],
])('%s works for many employees on a phone', async (action, fillIn, message) => {
  const page = await openTimeOff('admin', 'A10071', { viewport: { width: 390, height: 800 } });
  await openBulkEdit(page, new RegExp(`^${action}`));
  await fillIn(page);
  await expectAccessible(page);
  await selectEveryone(page);
  await expectAccessible(page);
  await button(page, 'Finish').click();
  await page.getByText(message).waitFor();
  await expectAccessible(page);
  await button(page, 'Done').click();
  await page.getByRole('tab', { name: 'Time off', selected: true }).waitFor();
});

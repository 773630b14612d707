import { addDays, today } from '@vandrel/core/day';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseCompany,
  expectAccessible,
  menuitem,
  openFromNavigation,
  phoneSize,
  signedInPage,
  signIn,
  tab,
  visitorPage,
  waitForText,
} from './walk';

/** Opens the changes for many people of a building company with forty employees. */
async function openChanges(page: Page) {
  await signIn(page, 'group');
  await chooseCompany(page, 'Alder & Wren Builders');
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Time cards').click();
  await button(page, 'Try the new time cards').click();
  await button(page, 'More for all time cards').click();
  await menuitem(page, 'Bulk edit time cards').click();
}

test('A non-work shift is added for forty employees at once, three of whom have closed time cards', async () => {
  const page = await visitorPage();
  const employeeCounts: number[] = [];
  page.on('request', (request) => {
    if (request.url().includes('ADD_NON_WORK_SHIFT'))
      employeeCounts.push(request.postDataJSON().UserIDs.length);
  });
  await openChanges(page);
  await page.getByRole('heading', { name: 'Bulk edit time cards', level: 1 }).waitFor();
  await expectAccessible(page);
  const loadingEmployees = page.waitForResponse((response) =>
    response.url().includes('GETEMPLOYEES'),
  );
  await page.getByRole('link', { name: /^Add non-work shift/ }).click();
  const answer = await loadingEmployees;
  const { EmployeeList } = await answer.json();
  const closedDays: string[] = EmployeeList.map((employee: { TimeCardClosedThru: string }) =>
    employee.TimeCardClosedThru.slice(0, 10),
  );
  const [earliestClosedDay] = closedDays.sort();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await page.getByText('40 selected').waitFor();
  await expectAccessible(page);
  await button(page, 'Continue').click();
  // The first day on which most time cards are open.
  await page.getByLabel('Day').fill(addDays(earliestClosedDay!, 1));
  await page.getByLabel('Type').selectOption({ index: 1 });
  await page.getByLabel('Note').fill('Snow');
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await page.getByText('Time cards closed or locked by then: 3').waitFor();
  await expectAccessible(page);
  expect(employeeCounts).toEqual([]);

  // The service saves the change, but its response is lost.
  await addServiceCondition(page, {
    address: 'ADD_NON_WORK_SHIFT',
    status: 504,
    isDone: true,
    times: 1,
  });
  await button(page, 'Finish').dblclick();
  await page.getByText('The non-work shift was added. Employees: 36.').waitFor();
  await page.getByRole('heading', { name: 'Not changed (1)' }).waitFor();
  await page.getByRole('heading', { name: /^Skipped because.*\(3\)$/ }).waitFor();
  await expectAccessible(page);
  expect(employeeCounts).toEqual([37]);
  await button(page, 'Done').click();
  await button(page, 'More for all time cards').waitFor();
});

test('On a phone, all employees can be selected at once, and Back returns one step at a time', async () => {
  const page = await signedInPage('group', { ...phoneSize, hasTouch: true });
  await page.getByRole('heading', { level: 1 }).first().waitFor();
  await page.goto('/#?app=TAA_ADMIN_TIMECARD_BATCHACTION&clients=A10120');
  await page.getByRole('link', { name: /^Open time cards/ }).click();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await page.getByText('500 selected').waitFor();
  await expect
    .poll(() => button(page, 'Continue').boundingBox())
    .toMatchObject({ y: expect.toSatisfy((y: number) => y < 844) });
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await page.getByLabel('From this day on').waitFor();
  await page.goBack();
  await page.getByText('500 selected').waitFor();

  // For a single employee without errors, no result page is shown.
  await button(page, 'Deselect all').click();
  await page.getByRole('checkbox', { name: /^Select Ashbourne, Tara/ }).check();
  await button(page, 'Continue').click();
  await page.getByLabel('From this day on').fill(addDays(today(), -60));
  await button(page, 'Continue').click();
  await button(page, 'Finish').click();
  await waitForText(page, 'The time cards were opened. Employees: 1.');
  await button(page, 'More for all time cards').waitFor();
});

test('Switching companies during a bulk change still reports which employees weren’t changed', async () => {
  const page = await visitorPage();
  await openChanges(page);
  await page.getByRole('link', { name: /^Open time cards/ }).click();
  for (const name of [/^Select Ashby, Abel/, /^Select Blackby/])
    await page.getByRole('checkbox', { name }).check();
  await button(page, 'Continue').click();
  await page.getByLabel('From this day on').fill(addDays(today(), -60));
  await button(page, 'Continue').click();
  await addServiceCondition(page, { address: 'OPEN_TIMECARDS', delay: 2000, times: 1 });
  await button(page, 'Finish').click();
  await chooseCompany(page, 'Heron Bay Dental');
  await page.getByText('The time cards were opened. Employees: 1.').waitFor();
  await page.getByText('Not changed (1): Blackby, Bina').waitFor();
  await page.getByRole('button', { name: /^Company: Heron Bay Dental/ }).waitFor();
});

import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  menuitem,
  phoneSize,
  row,
  signedInPage,
  tab,
  type VisitOptions,
} from './walk';

const now = '2026-03-11T09:00:00-04:00';

/** Opens this week's schedule of the bakery. Its week begins on Monday. */
async function openScheduler(username = 'admin', options: VisitOptions = {}) {
  const page = await signedInPage(username, {
    now,
    path: '/#?app=TAA_ADMIN&clients=A10071',
    timezoneId: 'America/New_York',
    ...options,
  });
  await tab(page, 'Schedules').click();
  await openView(page, 'Scheduler');
  return page;
}
const waitForSchedule = (page: Page) =>
  page.locator('.range-bar > zrt-busy-indicator:not([busy])').waitFor({ state: 'attached' });
async function openView(page: Page, view: string) {
  await button(page, view).click();
  await waitForSchedule(page);
}
const itemOf = (page: Page, name: string, text: string | RegExp) =>
  row(page, name).locator('.timeline-item', { hasText: text });
const drawer = (page: Page) => page.getByRole('dialog');

/** Selects employees in the drawer of a need, and saves. */
async function assign(page: Page, ...names: string[]) {
  for (const name of names)
    await drawer(page)
      .getByRole('checkbox', { name: new RegExp(name) })
      .click();
  await button(page, 'Save').click();
  await drawer(page).waitFor({ state: 'detached' });
}
async function drag(page: Page, from: Locator, to: Locator) {
  const start = (await from.boundingBox())!;
  const end = (await to.boundingBox())!;
  const x = start.x + start.width / 2;
  const startY = start.y + start.height / 2;
  const endY = end.y + end.height / 2;
  await page.mouse.move(x, startY);
  await page.mouse.down();
  await page.mouse.move(x, (startY + endY) / 2, { steps: 3 });
  await page.mouse.move(x, endY);
  await page.mouse.up();
}

test('A staffing need is added, filled and copied to another week, and employees see it once published', async () => {
  const page = await openScheduler();
  await openView(page, 'By staffing need');
  await itemOf(page, 'Main Street, Bakery', '10 PM').last().hover();
  await row(page, 'Main Street, Bakery')
    .getByRole('button', { name: /^More for/ })
    .last()
    .click();
  await menuitem(page, 'Add staffing need').click();
  await page.getByLabel('Start time').fill('2p');
  await page.getByLabel('End time').fill('5p');
  await page.getByLabel('Employees needed').fill('3');
  await assign(page, 'Dubois');
  const need = itemOf(page, 'Main Street, Bakery', '2 – 5 PM');
  await expect.poll(() => need.innerText()).toMatch(/1 of 3\s*, Understaffed, Draft/);
  await need.click();
  await assign(page, 'Chowdhury', 'Alvarez');
  await expect.poll(() => need.innerText()).toMatch(/3 of 3\s*, Fully staffed, Draft/);

  // Their shifts are planned as drafts, which only planners see.
  await openView(page, 'By employee');
  await itemOf(page, 'Dubois', '2 – 5 PM').getByText('Draft').waitFor({ state: 'attached' });
  await openView(page, 'Calendar');
  await itemOf(page, 'Dubois', '4 AM').first().waitFor();
  expect(await itemOf(page, 'Dubois', '2 – 5 PM').count()).toBe(0);

  await openView(page, 'Scheduler');
  await button(page, 'Options').click();
  await menuitem(page, 'Copy to other days').click();
  await page.getByLabel('Copy to the week that begins on').fill('2026-05-04');
  await button(page, 'Copy').click();
  await page.getByRole('heading', { name: 'May 4 – 10' }).waitFor();
  await itemOf(page, 'Dubois', '2 – 5 PM').waitFor();

  const openCalendar = async () => {
    await openView(page, 'Calendar');
    await page.getByRole('columnheader', { name: 'Tue 5' }).waitFor();
    await waitForSchedule(page);
  };
  await openCalendar();
  expect(await row(page, 'Dubois').locator('.timeline-item').count()).toBe(0);
  await openView(page, 'Scheduler');
  await button(page, 'Publish').click();
  await page.getByText('The schedule is published.').waitFor();
  await openCalendar();
  await itemOf(page, 'Dubois', '2 – 5 PM').waitFor();
  await expect.poll(() => itemOf(page, 'Dubois', '4 AM').count()).toBe(5);
});

test('Dropping a shift with too little rest shows a warning, and a refused move is undone with its reason', async () => {
  const page = await openScheduler();
  const firstShift = itemOf(page, 'Alvarez', '4 AM').first();
  const rowOfDubois = row(page, 'Dubois');
  await drag(page, firstShift, rowOfDubois);
  await page.getByText('the employee works more than 10.00 hours on that day').waitFor();
  await expectAccessible(page);
  await button(page, 'Go back').click();
  await expect.poll(() => itemOf(page, 'Alvarez', '4 AM').count()).toBe(5);

  await addServiceCondition(page, {
    address: 'EDIT_SCHEDULE_SHIFT',
    refusal: 'This week is locked.',
    times: 1,
  });
  await drag(page, firstShift, rowOfDubois);
  await button(page, 'Schedule anyway').click();
  await page.getByText('This week is locked.').waitFor();
  await expect.poll(() => itemOf(page, 'Alvarez', '4 AM').count()).toBe(5);

  await drag(page, firstShift, rowOfDubois);
  await button(page, 'Schedule anyway').click();
  await row(page, 'Dubois')
    .getByText(/^48.00 h/)
    .waitFor();
  await row(page, 'Alvarez')
    .getByText(/^32.00 h/)
    .waitFor();
});

test('On a phone, the schedule shows a card for each employee and group with the same actions', async () => {
  const page = await openScheduler('admin', { ...phoneSize, hasTouch: true });
  await expectAccessible(page);
  const card = page.getByRole('listitem').filter({ hasText: 'Alvarez' });
  await card
    .getByRole('button', { name: /^More for/ })
    .first()
    .click();
  await menuitem(page, 'Delete shift').click();
  await button(page, 'Delete').click();
  await card.getByText(/^32.00 h/).waitFor();
  await openView(page, 'By staffing need');
  await button(page, 'Add for Main Street, Office').click();
  await page.getByRole('heading', { name: 'Add staffing need' }).waitFor();
  await expectAccessible(page);
});

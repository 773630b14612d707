import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  heading,
  openFromNavigation,
  phoneSize,
  row,
  sentMessages,
  signedInPage,
  tab,
  type VisitOptions,
} from './walk';

const now = '2026-03-11T09:00:00-04:00';

async function atNextWeek(options: VisitOptions = {}) {
  const page = await signedInPage('admin', {
    now,
    path: '/#?app=TAA_ADMIN&clients=A10071',
    timezoneId: 'America/New_York',
    ...options,
  });
  await tab(page, 'Schedules').click();
  await button(page, /^Next (week|day)$/).click();
  await waitForSchedule(page);
  return page;
}
const waitForSchedule = (page: Page) =>
  page.locator('.range-bar > zrt-busy-indicator:not([busy])').waitFor({ state: 'attached' });
const shift = (page: Page, name: string, times: string) =>
  row(page, name).locator('.timeline-item', { hasText: times });
const shiftsOf = async (page: Page, name: string) => {
  const texts = await row(page, name).locator('.timeline-item strong').allTextContents();
  return texts.map((text) => text.replaceAll('\u00a0', ' '));
};

/** Drags the middle of an element by this distance, in pixels. */
async function drag(
  page: Page,
  element: Locator,
  { x: right = 0, y: down = 0 }: { x?: number; y?: number },
) {
  const { x, y, width, height } = (await element.boundingBox())!;
  const startX = x + width / 2;
  const startY = y + height / 2;
  await page.mouse.move(startX, startY);
  await page.mouse.down();
  await page.mouse.move(startX + right / 2, startY + down / 2, { steps: 3 });
  await page.mouse.move(startX + right, startY + down);
  await page.mouse.up();
}
async function columnWidth(page: Page, name: string): Promise<number> {
  const box = await page.getByRole('columnheader', { name }).boundingBox();
  return box!.width;
}

test('Shifts are moved, extended, added, copied and deleted, and the employees concerned are notified', async () => {
  const page = await atNextWeek();
  const dayWidth = await columnWidth(page, 'Mon 16');
  expect(await shiftsOf(page, 'Haas')).toEqual(Array(5).fill('7 AM – 3:30 PM'));
  const shiftsOfIshii = await shiftsOf(page, 'Ishii');
  const oneMoreShift = shiftsOfIshii.length + 1;
  await expectAccessible(page);

  // Moves a shift from Friday to Saturday, on which he isn't available. The drawer has to say so.
  await drag(page, shift(page, 'Bennett', '9 AM').last(), { x: dayWidth });
  await page.getByText('prefers not to work this day').waitFor();
  await expectAccessible(page);
  await button(page, 'Cancel').click();
  // Moves the first shift to a colleague.
  const rowOfHaas = await row(page, 'Haas').boundingBox();
  const rowOfIshii = await row(page, 'Ishii').boundingBox();
  await drag(page, shift(page, 'Haas', '7 AM').first(), { y: rowOfIshii!.y - rowOfHaas!.y });
  await expect.poll(() => shiftsOf(page, 'Ishii')).toHaveLength(oneMoreShift);
  expect(await shiftsOf(page, 'Haas')).toHaveLength(4);
  // Copies a shift to other employees, and deletes one.
  await shift(page, 'Haas', '7 AM').first().click();
  await button(page, 'Options').click();
  await button(page, 'Copy to other days').click();
  await page.getByRole('checkbox', { name: 'Mon, Mar 23' }).click();
  await button(page, 'Copy').click();
  await page.getByText('The shift is copied.').waitFor();
  await button(page, 'Cancel').click();
  await shift(page, 'Khalil', '6 AM').first().click();
  await button(page, 'Options').click();
  await button(page, 'Delete shift').click();
  await button(page, 'Delete').click();
  await expect.poll(() => shiftsOf(page, 'Khalil')).toHaveLength(4);

  await button(page, 'Day').click();
  await page.getByRole('heading', { name: 'Monday, March 16' }).waitFor();
  await button(page, 'Next day').click();
  await button(page, 'Next day').click();
  await waitForSchedule(page);
  const hourWidth = await columnWidth(page, '9 AM');
  await drag(page, shift(page, 'Ishii', '11:00 AM – 7:30 PM'), { x: -hourWidth });
  const endOfShift = shift(page, 'Khalil', '6:00 AM – 2:30 PM').locator('[data-grip=end]');
  await drag(page, endOfShift, { x: 1.5 * hourWidth });
  await shift(page, 'Khalil', '6:00 AM – 4:00 PM').waitFor();
  await row(page, 'Bennett').getByRole('button', { name: 'Add: 5:30' }).click();
  await page.getByLabel('Start time').fill('6p');
  await page.getByLabel('End time').fill('8p');
  await button(page, 'Save').click();
  await shift(page, 'Bennett', '6:00 – 8:00 PM').waitFor();

  // When the user leaves, the page asks whether to notify employees. This includes employees who
  // are hidden by the search.
  await page.getByLabel('Find an employee').fill('Alvarez');
  await tab(page, 'Overview').click();
  await expectAccessible(page);
  await button(page, 'Notify now').click();
  await page.getByText('Employees have been notified of their shifts.').waitFor();
  const messages = await sentMessages(page);
  expect(messages.map(({ to }) => to)).toContain('yuki.ishii@example.com');
  await waitForSchedule(page);
  await tab(page, 'Overview').click();
  await page.getByRole('tab', { name: 'Overview', selected: true }).waitFor();
  await tab(page, 'Schedules').click();

  await page.reload();
  await page.getByRole('heading', { name: 'Wednesday, March 18' }).waitFor();
  await shift(page, 'Ishii', '10:00 AM – 6:30 PM').waitFor();
  await shift(page, 'Khalil', '6:00 AM – 4:00 PM').waitFor();
  await shift(page, 'Bennett', '6:00 – 8:00 PM').waitFor();
  await button(page, 'Week').click();
  await expect.poll(() => shiftsOf(page, 'Ishii')).toHaveLength(oneMoreShift);
  await expect.poll(() => shiftsOf(page, 'Khalil')).toHaveLength(4);
  await button(page, 'Next week').click();
  await expect.poll(() => shiftsOf(page, 'Haas')).toHaveLength(5);
});

test('Two administrators who edit the same shift at once both keep their changes', async () => {
  const page = await atNextWeek();
  const colleague = await atNextWeek({ sameSandboxAs: page });
  for (const one of [page, colleague]) await shift(one, 'Haas', '7 AM').first().click();
  const note = page.getByLabel('Note for the employee');
  await note.fill('Bring the keys.');
  await colleague.getByLabel('End time').fill('4p');
  for (const one of [page, colleague]) {
    await button(one, 'Save').click();
    await one.getByText('The shift is saved.').waitFor();
  }
  await page.reload();
  await shift(page, 'Haas', '7 AM – 4 PM').click();
  await expect.poll(() => note.inputValue()).toBe('Bring the keys.');
});

test('A refused shift change is undone with its reason, and a late response doesn’t affect another week', async () => {
  const page = await atNextWeek();
  const dayWidth = await columnWidth(page, 'Mon 16');
  const firstShift = shift(page, 'Haas', '7 AM').first();
  const leftEdge = async () => {
    const box = await firstShift.boundingBox();
    return box!.x;
  };
  const leftEdgeBefore = await leftEdge();
  await addServiceCondition(page, {
    address: 'UPSERT_SHIFT',
    refusal: 'This week is locked.',
    times: 1,
  });
  await drag(page, firstShift, { x: -dayWidth });
  await page.getByText('This week is locked.').waitFor();
  expect(await leftEdge()).toBe(leftEdgeBefore);

  await addServiceCondition(page, { address: 'GET_WORKER_SCHEDULED_TIME', delay: 1500, times: 1 });
  const slowRequest = page.waitForRequest(/GET_WORKER_SCHEDULED_TIME/);
  await drag(page, firstShift, { x: -dayWidth });
  await expect.poll(leftEdge).toBeLessThan(leftEdgeBefore);
  await slowRequest;
  await button(page, 'Next week').click();
  await page.getByRole('columnheader', { name: 'Mon 23' }).waitFor();
  await expect.poll(() => shiftsOf(page, 'Haas')).toHaveLength(4);
  await page.waitForTimeout(1700);
  expect(await shiftsOf(page, 'Haas')).toHaveLength(4);

  await button(page, 'Previous week').click();
  await waitForSchedule(page);
  const overview = tab(page, 'Overview');
  await overview.click();
  await button(page, 'Notify now').waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('tab', { name: 'Schedules', selected: true }).waitFor();
  // The same question appears when the user opens another application.
  await openFromNavigation(page, 'Tasks');
  await button(page, 'Leave without notifying').click();
  await heading(page, 'Tasks').waitFor();
});

test('Shifts can be moved by keyboard and edited on a phone', async () => {
  const page = await atNextWeek();
  const shiftsOfIshii = await shiftsOf(page, 'Ishii');
  await shift(page, 'Haas', '7 AM').first().focus();
  for (const key of ['Space', 'ArrowLeft', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  await expect.poll(() => shiftsOf(page, 'Ishii')).toHaveLength(shiftsOfIshii.length + 1);

  const phone = await atNextWeek({ ...phoneSize, hasTouch: true, isMobile: true });
  await phone.getByRole('heading', { name: 'Thursday, March 12' }).waitFor();
  await expectAccessible(phone);
  const person = phone.getByRole('listitem').filter({ hasText: 'Khalil' }).first();
  await person.getByRole('button', { name: /6 AM/ }).tap();
  await phone.getByLabel('End time').fill('4p');
  await button(phone, 'Save').tap();
  await person.getByRole('button', { name: '6 AM – 4 PM' }).waitFor();
  await phone.getByText('Employees have been notified of their shifts.').waitFor();
});

/** Publishes the template for night shifts for the next two weeks, for a newly added employee. */
async function publishNights(page: Page) {
  await button(page, 'Schedule templates').click();
  await page.getByRole('button', { name: /^Night baking/ }).click();
  await expectAccessible(page);
  await page.getByRole('button', { name: /^Employees: / }).click();
  await page.getByRole('checkbox', { name: /Ishii/ }).click();
  await expectAccessible(page);
  await button(page, 'Apply').click();
  await page.getByText('The employees are assigned.').waitFor();
  await button(page, 'Publish').click();
  await page.getByLabel('First day').fill('2026-03-15');
  await page.getByLabel('Last day').fill('2026-03-28');
  await page.getByLabel('Replace shifts added manually').check();
  await expectAccessible(page);
  await page
    .getByRole('dialog', { name: 'Publish' })
    .getByRole('button', { name: 'Publish' })
    .click();
  await page.getByText('The template is published.').waitFor();
}

test('A shift template is published for two weeks, and its shifts appear in the schedule', async () => {
  const page = await atNextWeek();
  await publishNights(page);
  await page.getByRole('link', { name: 'Schedule' }).click();
  const nights = Array(5).fill('10 PM – 6:30 AM');
  await expect.poll(() => shiftsOf(page, 'Ishii')).toEqual(nights);
  await button(page, 'Next week').click();
  await page.getByRole('columnheader', { name: 'Mon 23' }).waitFor();
  await expect.poll(() => shiftsOf(page, 'Ishii')).toEqual(nights);
  await button(page, 'Notify employees').click();
  await page.getByText('Employees have been notified of their shifts.').waitFor();
  await page.reload();
  await page.getByRole('columnheader', { name: 'Mon 23' }).waitFor();
  await expect.poll(() => shiftsOf(page, 'Ishii')).toEqual(nights);

  const phone = await atNextWeek({ ...phoneSize, hasTouch: true, isMobile: true });
  await publishNights(phone);
  await phone.getByRole('dialog', { name: 'Night baking' }).getByText('Ishii, Yuki').waitFor();
});

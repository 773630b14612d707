import { addDays, type Day, today, weekStart } from '@vandrel/core/day';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { expectSameInAnyOrder } from '@vandrel/sandbox/any-order-for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { dayIn, timeOfDay } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { rowsWithTimes } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import {
  deleteShift,
  readAvailability,
  readEmployees,
  readSchedule,
} from '@vandrel/time/schedule-client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { drawersOnlyManifest } from '../for-tests';
import type { ShiftDrawerContext } from './shift-context';
import { readTemplateShifts, readTemplates } from './template-shift';

const drawers = 'vandrel.app.time.admin.drawers.AdminScheduleDrawers';
const save = button('Save');
/** Returns a field in a part of the drawer, such as a meal. */
const field = (part: string, name: string) =>
  page.getByRole('group', { name: part }).getByLabelText(name);

/** Opens the bakery's schedule for next week. */
async function openSchedule() {
  const visitor = await openApplication(drawersOnlyManifest, 'TAA_ADMIN');
  const account = timeAccount();
  const people = await readEmployees(account, {
    SelectedTemplateIDs: [],
    SelectedEmploymentStatuses: [1],
    SelectedOrganizationIDs: [],
  });
  const all = people.map(({ UserID }) => UserID);
  const from = addDays(weekStart(today()), 7);
  const week = { from, to: addDays(from, 6) };
  const read = () =>
    readSchedule(account, { shownUserIds: all, allUserIds: all, days: week, week });
  const { availability, conflicts } = await read();
  const person = people.find(({ LastName }) => LastName === 'Alvarez')!;
  const context: ShiftDrawerContext = {
    account,
    availabilities: availability,
    conflicts,
    selectedUser: person,
    getFilteredEmployeeList: () => people,
    navigateToUserandTime: vi.fn(),
    reloadShiftDataAndRefreshGrid: vi.fn(async () => undefined),
    deleteShiftPrompt: vi.fn(async (shift) => {
      await deleteShift(account, shift);
      return true;
    }),
  };
  const shiftsOf = async (userId = person.UserID) => {
    const { shifts } = await read();
    return shifts.filter(({ UserID }) => UserID === userId);
  };
  const open = (more: Partial<ShiftDrawerContext>) =>
    inject(DrawerManager).openDrawer(`${drawers}.ScheduleShiftDrawer`, 'appDrawer', {
      ...context,
      ...more,
    });
  return { ...visitor, context, week, people, shiftsOf, open };
}
const timesOf = ({ StartDateTime, EndDateTime }: ScheduleShift) => [
  StartDateTime.slice(0, 16),
  EndDateTime.slice(0, 16),
];
const startsOn = (day: Day) => (shift: ScheduleShift) => dayIn(shift.StartDateTime) === day;

test('A night shift with a meal is saved once even if the response is lost', async () => {
  const { week, open, shiftsOf, context, loseNextAnswer } = await openSchedule();
  await open({ defaultDate: week.from });
  await page.getByLabelText('Start time').fill('10p');
  await page.getByLabelText('End time').fill('6a');
  await button('Add meal').click();
  await field('Meal', 'From').fill('1a');
  await field('Meal', 'Until').fill('1:30');
  loseNextAnswer('ADD_SCHEDULE_SHIFT', 504);
  await save.click();
  await expect.element(page.getByText('The shift is saved.')).toBeVisible();
  const next = addDays(week.from, 1);
  const shifts = await shiftsOf();
  const savedShifts = shifts.filter(startsOn(week.from));
  expect(savedShifts.map(timesOf)).toEqual([[`${week.from}T22:00`, `${next}T06:00`]]);
  const details = rowsWithTimes(savedShifts[0]!.WorkerScheduleDetailList);
  const detailStarts = details.map(({ StartDateTime }) => StartDateTime.slice(0, 16));
  expect(detailStarts).toEqual([`${next}T01:00`]);
  expect(context.reloadShiftDataAndRefreshGrid).toHaveBeenCalledOnce();
});

test('A shift from "9" to "5" ends in the afternoon, even if its end is typed first', async () => {
  const { week, open, shiftsOf } = await openSchedule();
  await open({ defaultDate: week.from });
  await page.getByLabelText('End time').fill('5');
  await page.getByLabelText('Start time').fill('9');
  await expect.element(page.getByLabelText('End time')).toHaveValue('5:00 PM');
  await save.click();
  await expect.element(page.getByText('The shift is saved.')).toBeVisible();
  const shifts = await shiftsOf();
  const savedShifts = shifts.filter(startsOn(week.from));
  expect(savedShifts.map(timesOf)).toEqual([[`${week.from}T09:00`, `${week.from}T17:00`]]);
});

test('A shift gets the same times regardless of the order in which its fields are filled', async () => {
  const { week, open } = await openSchedule();
  const fieldNamed = (name: string) => page.getByLabelText(name, { exact: true });
  await expectSameInAnyOrder({
    fields: {
      'Starts on': [addDays(week.from, 3), addDays(week.from, 1)],
      'Start time': ['10p', '9'],
      'End time': ['6a', '5'],
      From: ['11', '12'],
      Until: ['12:45'],
    },
    open: async () => {
      await open({ defaultDate: week.from });
      await button('Add meal').click();
    },
    enter: (name, value) => fieldNamed(name).fill(value),
    outcome: async () => {
      await userEvent.tab();
      const values = ['Starts on', 'Start time', 'Ends on', 'End time', 'From', 'Until'].map(
        (name) => (fieldNamed(name).element() as HTMLInputElement).value,
      );
      await button('Cancel').click();
      await button('Leave without saving').click();
      return values;
    },
  });
});

test('A meal outside a shortened shift must be corrected before the shift is saved', async () => {
  const { open, shiftsOf, context } = await openSchedule();
  const [shift] = (await shiftsOf()) as [ScheduleShift];
  const day = dayIn(shift.StartDateTime);
  // The meal starts at 8:00, so it is no longer within the shift.
  await open({
    selectedShiftData: shift,
    openedFromEdge: { StartDateTime: shift.StartDateTime, EndDateTime: `${day}T08:00:00` },
  });
  const removal = button('Remove this: Meal');
  await expect.element(removal).toBeVisible();
  await save.click();
  await expect.element(page.getByText('Enter a time within the shift.')).toBeVisible();
  await removal.click();
  await button('Add transfer').click();
  await field('Transfer', 'From').fill('6');
  await page
    .getByRole('group', { name: 'Transfer' })
    .getByRole('button', { name: 'Department' })
    .click();
  await page.getByRole('treeitem', { name: 'Deliveries' }).first().click();
  await save.click();
  await expect.poll(() => context.navigateToUserandTime).toHaveBeenCalledOnce();
  const [saved] = (await shiftsOf()) as [ScheduleShift];
  expect(timesOf(saved)).toEqual([`${day}T04:00`, `${day}T08:00`]);
  expect(saved.WorkerScheduleDetailList).toHaveLength(1);

  await open({ selectedShiftData: saved });
  await expect.element(save).toBeDisabled();
  await page.getByLabelText('Note for the employee').fill('Bring the keys.');
  await save.click();
  await expect.poll(() => context.navigateToUserandTime).toHaveBeenCalledTimes(2);
  const [withNote] = (await shiftsOf()) as [ScheduleShift];
  expect(withNote.Note).toBe('Bring the keys.');
  expect(withNote.WorkerScheduleDetailList).toEqual(saved.WorkerScheduleDetailList);

  // A user who opened the shift before that change edits other fields. The note stays.
  await open({ selectedShiftData: saved });
  await page.getByLabelText('End time').fill('8:30');
  await save.click();
  await expect.poll(() => context.navigateToUserandTime).toHaveBeenCalledTimes(3);
  const [last] = (await shiftsOf()) as [ScheduleShift];
  expect(timesOf(last)).toEqual([`${day}T04:00`, `${day}T08:30`]);
  expect(last.Note).toBe('Bring the keys.');
  expect(last.WorkerScheduleDetailList).toHaveLength(1);
});

test.each([
  [1440, 'later, all together', false],
  [390, 'at once', true],
])(
  'On a screen of %i pixels, employees are notified of a changed shift %s',
  async (width, _when, isNotified) => {
    const { open, shiftsOf, context } = await openSchedule();
    await page.viewport(width, 900);
    const [shift] = await shiftsOf();
    await open({ selectedShiftData: shift });
    await page.getByLabelText('End time').fill('1 pm');
    await save.click();
    // The schedule is loaded again after the employees have been notified.
    await expect.poll(() => context.reloadShiftDataAndRefreshGrid).toHaveBeenCalledOnce();
    const [saved] = await shiftsOf();
    expect(saved).toMatchObject({ UserHasBeenNotified: isNotified });
  },
);

test('Canceling the deletion of a shift still asks about unsaved changes', async () => {
  const { open, shiftsOf } = await openSchedule();
  const [shift] = await shiftsOf();
  await open({ selectedShiftData: shift, deleteShiftPrompt: async () => false });
  await page.getByLabelText('Note for the employee').fill('Bring the keys.');
  await button('Options').click();
  await button('Delete shift').click();
  await button('Cancel').click();
  await expect.element(page.getByText('Leave without saving?')).toBeVisible();
});

test('A shift is copied once to other employees, even after a double click and a lost response', async () => {
  const { context, people, shiftsOf, loseNextAnswer } = await openSchedule();
  const [shift] = (await shiftsOf()) as [ScheduleShift];
  const day = addDays(dayIn(shift.StartDateTime), 3);
  await inject(DrawerManager).openDrawer(`${drawers}.DuplicateShiftDrawer`, 'appDrawer', {
    isSameEmployee: false,
    shiftDrawerContext: { ...context, selectedShiftData: shift },
  });
  await expect.element(page.getByRole('checkbox', { name: /Alvarez/ })).toBeDisabled();
  await page.getByRole('checkbox', { name: dates.day(day, 'shortWeekday') }).click();
  for (const name of [/Bennett/, /Haas/]) await page.getByRole('checkbox', { name }).click();
  loseNextAnswer('DUPLICATE_SHIFT', 504);
  await button('Copy').dblClick();
  await expect.poll(() => context.reloadShiftDataAndRefreshGrid).toHaveBeenCalledOnce();
  const copiesOf = async (name: string) => {
    const employee = people.find(({ LastName }) => LastName === name)!;
    const shifts = await shiftsOf(employee.UserID);
    return shifts.filter(({ StartDateTime }) => StartDateTime.startsWith(`${day}T04:00`));
  };
  expect(await copiesOf('Bennett')).toHaveLength(1);
  expect(await copiesOf('Haas')).toHaveLength(1);
});

test('A template shift past the last day continues on the first day', async () => {
  const { context } = await openSchedule();
  const { account } = context;
  const templates = await readTemplates(account);
  const template = templates.find(({ NoOfDays }) => NoOfDays === 7)!;
  const shiftsBefore = await readTemplateShifts(account, template);
  const idsBefore = shiftsBefore.map(({ ShiftID }) => ShiftID);
  const scheduleRefreshFunction = vi.fn(async () => undefined);
  const openTemplate = { account, template, scheduleRefreshFunction };
  await inject(DrawerManager).openDrawer(`${drawers}.ScheduleShiftAddDrawer`, 'appDrawer', {
    ...openTemplate,
    dayNumber: 7,
  });
  await page.getByLabelText('Start time').fill('22');
  await page.getByLabelText('End time').fill('6 am');
  await button('Add meal').click();
  await field('Meal', 'From').fill('2 am');
  await field('Meal', 'Until').fill('2:30 am');
  await save.click();
  await expect.poll(() => scheduleRefreshFunction).toHaveBeenCalledOnce();
  const shifts = await readTemplateShifts(account, template);
  const selectedShiftData = shifts.find(({ ShiftID }) => !idsBefore.includes(ShiftID))!;
  expect(selectedShiftData).toMatchObject({
    DayIndexIn: 7,
    DayIndexOut: 1,
    ShiftDetails: [{ DayIndexIn: 1, DayIndexOut: 1 }],
  });
  await inject(DrawerManager).openDrawer(`${drawers}.ScheduleShiftEditDrawer`, 'appDrawer', {
    ...openTemplate,
    selectedShiftData,
    canDeleteShift: false,
    deleteShiftFunction: async () => undefined,
  });
  await expect.element(page.getByLabelText('Ends on')).toHaveValue('1');
  await expect.element(page.getByText('7.50')).toBeVisible();
});

test('A manager’s change to an employee’s availability is saved and updates open schedules', async () => {
  const { context } = await openSchedule();
  const { account, selectedUser } = context;
  const onUpdated = vi.fn();
  onTestFinished(onNotice('ADMIN_SCHEDULE_AVAILABILITY_UPDATED', onUpdated));
  const person = {
    name: 'Marisol Alvarez',
    ssoCaid: account.ssoCaid,
    clientId: '',
    weid: 'W1000',
    workerId: '1',
  };
  await inject(DrawerManager).openDrawer(
    `${drawers}.AdminScheduleAvailabilityDrawer`,
    'appDrawer',
    person,
  );
  // Until now, she was available all day.
  await page.getByRole('group', { name: 'Tuesday' }).getByLabelText('All day').click();
  await save.click();
  await expect
    .poll(() => onUpdated)
    .toHaveBeenCalledExactlyOnceWith({ WorkerUserId: selectedUser.UserID });
  const availability = await readAvailability(account, [selectedUser.UserID]);
  const days = availability.get(selectedUser.UserID)!;
  const tuesday = days.filter(({ DayIndex }) => DayIndex === 2);
  expect(tuesday.map(({ StartDateTime }) => timeOfDay(StartDateTime))).toEqual(['09:00']);
});

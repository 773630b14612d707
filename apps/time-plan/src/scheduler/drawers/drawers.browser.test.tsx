import { addDays, type Day, today, weekStart } from '@vandrel/core/day';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { dayIn, withoutZone } from '@vandrel/time/clock';
import { readEmployees } from '@vandrel/time/schedule-client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { drawersOnlyManifest } from '../../for-tests';
import { hasValidSegmentsAfterMove, spanOf } from '../../schedule/shift-times';
import { Plan } from '../plan';
import { readGroupings } from '../plan-reading';
import type { ChosenGrouping } from '../plan-records';
import { openCopyAllDialog } from './copy-all-dialog';
import { openCopyDialog } from './copy-one-dialog';
import { keptGrouping } from './grouping';
import { askGrouping } from './grouping-dialog';
import { openNeedDrawer, openShiftDrawer } from './overlays';

const save = button('Save');
const field = (part: string, name: string) =>
  page.getByRole('group', { name: part }).getByLabelText(name);

/**
 * Opens the bakery's plan for next week. It shows either the shifts of employees, or what groups
 * need.
 */
async function openPlan({ isByNeed = false, username = 'admin' } = {}) {
  const visitor = await openApplication(drawersOnlyManifest, 'TAA_ADMIN', username);
  const account = timeAccount();
  const [preference, access] = await Promise.all([account.preference(), account.access()]);
  const employeeList = await readEmployees(account, {
    SelectedTemplateIDs: [],
    SelectedEmploymentStatuses: [1],
    SelectedOrganizationIDs: [],
  });
  const confirmWarning = vi.fn(async () => true);
  const plan = new Plan({ account, preference, access, weekStartDay: 0 }, confirmWarning);
  const from = addDays(weekStart(today()), 7);
  const week = { from, to: addDays(from, 6) };
  if (isByNeed) {
    const [firstType] = await readGroupings(plan.host.account);
    const grouping: ChosenGrouping = { ID: firstType!.ID, Name: firstType!.Name, groupIds: [] };
    await plan.show({
      duration: 'WEEK',
      days: week,
      week,
      employeeList,
      shownPeople: [],
      grouping,
    });
  } else {
    await plan.show({
      duration: 'WEEK',
      days: week,
      week,
      employeeList,
      shownPeople: employeeList,
      grouping: undefined,
    });
  }
  const person = employeeList.find(({ LastName }) => LastName === 'Alvarez')!;
  const shiftsOn = (day: Day, userId = person.UserID) =>
    plan.shifts.filter(
      ({ UserID, StartDateTime }) => UserID === userId && dayIn(StartDateTime) === day,
    );
  return { ...visitor, plan, week, person, employeeList, shiftsOn, confirmWarning };
}

test('A night shift is saved as one draft, even after an error, a lost response and a double click', async () => {
  const { plan, person, week, shiftsOn, conditions, loseNextAnswer } = await openPlan();
  openShiftDrawer({ plan, userToSchedule: person.UserID, dateOfSchedule: week.from });
  await page.getByLabelText('Start time').fill('10p');
  await page.getByLabelText('End time').fill('6a');
  await button('Add meal').click();
  await field('Meal', 'From').fill('2a');
  await field('Meal', 'Until').fill('2:30');
  conditions.add({ address: 'ADD_SCHEDULE_SHIFT', status: 500, times: 1 });
  await save.click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  loseNextAnswer('ADD_SCHEDULE_SHIFT', 504);
  await save.dblClick();
  await expect.element(page.getByText('The shift is saved.')).toBeVisible();
  await expect.poll(() => shiftsOn(week.from)).toHaveLength(1);
  const [shift] = shiftsOn(week.from);
  expect(spanOf(shift!)).toEqual({
    start: `${week.from}T22:00:00`,
    end: `${addDays(week.from, 1)}T06:00:00`,
  });
  expect(shift!.ScheduleDraftID).toBeGreaterThan(0);
  expect(shift!.WorkerScheduleDetailList).toHaveLength(1);
});

test('Going back after a warning changes nothing, and a reassigned shift keeps its details', async () => {
  const { plan, person, employeeList, week, shiftsOn, confirmWarning } = await openPlan();
  const day = addDays(week.from, 2);
  const [shift] = shiftsOn(day);
  openShiftDrawer({
    plan,
    userToSchedule: person.UserID,
    dateOfSchedule: day,
    matchedShift: shift,
  });
  await expect.element(save).toBeDisabled();
  confirmWarning.mockResolvedValueOnce(false);
  await page.getByLabelText('End time').fill('11p');
  await save.click();
  await expect.poll(() => confirmWarning).toHaveBeenCalledOnce();
  await expect.element(page.getByLabelText('End time')).toHaveValue('11:00 PM');
  expect(shiftsOn(day)).toEqual([shift]);

  await page.getByLabelText('End time').fill('12:30p');
  const other = employeeList.find(({ LastName }) => LastName === 'Haas')!;
  const countBefore = shiftsOn(day, other.UserID).length;
  await button('Employee: Alvarez, Marisol').click();
  await page.getByRole('option', { name: /Haas/ }).click();
  await save.click();
  await expect.poll(() => shiftsOn(day)).toEqual([]);
  const takenShifts = shiftsOn(day, other.UserID);
  expect(takenShifts).toHaveLength(countBefore + 1);
  expect(takenShifts.some(({ ScheduleID }) => ScheduleID === shift!.ScheduleID)).toBe(true);
});

test('A shift can be changed back or deleted after the response to a change was lost', async () => {
  const { plan, person, week, shiftsOn, conditions } = await openPlan();
  const { account } = plan.host;
  const end = page.getByLabelText('End time');
  /**
   * Changes the end of the shift. The change is saved, but the answer is lost, and the drawer can't
   * find out.
   */
  const loseChange = async (day: Day) => {
    openShiftDrawer({
      plan,
      userToSchedule: person.UserID,
      dateOfSchedule: day,
      matchedShift: shiftsOn(day)[0],
    });
    await end.fill('11:30a');
    const call = account.call.bind(account);
    const spy = vi.spyOn(account, 'call').mockImplementation(async (...asked) => {
      const answer = await call(...asked);
      if (asked[0] !== 'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT') return answer;
      // The check whether the change was saved fails as well.
      conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
      throw new Error('The connection is lost.');
    });
    await save.click();
    await expect.element(page.getByText('Something went wrong')).toBeVisible();
    spy.mockRestore();
    await expect
      .poll(() => shiftsOn(day).map((one) => spanOf(one).end))
      .toEqual([`${day}T11:30:00`]);
  };
  const tuesday = addDays(week.from, 2);
  const wednesday = addDays(week.from, 3);
  const spansBefore = shiftsOn(tuesday).map(spanOf);
  await loseChange(tuesday);
  await end.fill('12:30p');
  await save.click();
  await expect.poll(() => shiftsOn(tuesday).map(spanOf)).toEqual(spansBefore);

  await loseChange(wednesday);
  await button('Options').click();
  await page.getByText('Delete shift').click();
  await button('Delete').click();
  await expect.poll(() => shiftsOn(wednesday)).toEqual([]);
});

test('A shift that was shortened to before its meal must be corrected before it is saved', async () => {
  const { plan, person, week, shiftsOn } = await openPlan();
  const day = addDays(week.from, 2);
  const [shift] = shiftsOn(day);
  const untilMealEnds = { start: `${day}T04:00:00`, end: `${day}T08:30:00` };
  expect(hasValidSegmentsAfterMove(shift!, untilMealEnds)).toBe(true);
  const untilMealBegins = { start: `${day}T04:00:00`, end: `${day}T08:00:00` };
  expect(hasValidSegmentsAfterMove(shift!, untilMealBegins)).toBe(false);
  openShiftDrawer({
    plan,
    userToSchedule: person.UserID,
    dateOfSchedule: day,
    matchedShift: shift,
    to: untilMealBegins,
  });
  await expect.element(page.getByLabelText('End time')).toHaveValue('8:00 AM');
  const removal = button('Remove this: Meal');
  await removal.click();
  await expect.element(removal).not.toBeInTheDocument();
  await save.click();
  await expect.poll(() => shiftsOn(day).map(spanOf)).toEqual([untilMealBegins]);
  expect(shiftsOn(day)[0]!.WorkerScheduleDetailList ?? []).toEqual([]);
});

test('A shift that is opened while its move is being saved can be edited', async () => {
  const { plan, person, week, shiftsOn, conditions } = await openPlan();
  const [shift] = shiftsOn(addDays(week.from, 2));
  conditions.add({ address: 'EDIT_SCHEDULE_SHIFT', delay: 500, times: 1 });
  const move = plan.moveShift(
    shift!,
    { start: `${week.from}T04:00:00`, end: `${week.from}T12:30:00` },
    person.UserID,
  );
  openShiftDrawer({
    plan,
    userToSchedule: person.UserID,
    dateOfSchedule: week.from,
    matchedShift: shiftsOn(week.from)[0],
  });
  await page.getByLabelText('Note for the employee').fill('Bring the keys.');
  await move;
  await save.click();
  await expect.element(page.getByText('The shift is saved.')).toBeVisible();
  await expect.poll(() => shiftsOn(week.from).map(({ Note }) => Note)).toEqual(['Bring the keys.']);
});

test('A supervisor edits a staffing need without losing a colleague’s changes or hidden employees', async () => {
  const { plan, week } = await openPlan({ isByNeed: true, username: 'supervisor' });
  const row = plan.capacity.value!.rows.find(({ ID }) => ID === 111)!;
  const day = addDays(week.from, 5);
  const need = row.CapacityShifts.find(({ StartDateTime }) =>
    StartDateTime.startsWith(`${day}T04:00`),
  )!;
  const call = vi.spyOn(plan.host.account, 'call');
  openNeedDrawer({ plan, row, dateOfSchedule: day, matchedShift: need });
  await page.getByLabelText('Employees needed').fill('8');
  await expect.element(page.getByText('6 of 8')).toBeVisible();
  const newcomer = plan.employeeList.find(({ UserID }) => !need.AssignedUserIDs.includes(UserID))!;
  const dayBefore = (time: string) =>
    withoutZone(time).replace(dayIn(time), addDays(dayIn(time), -1));
  const changedByColleague = {
    ...need,
    StartDateTime: dayBefore(need.StartDateTime),
    EndDateTime: dayBefore(need.EndDateTime),
    AssignedUserIDs: [...need.AssignedUserIDs, newcomer.UserID],
    Note: 'Two ovens',
  };
  await plan.saveNeed(row, changedByColleague, plan.createNeedSave(row));
  call.mockClear();
  await save.dblClick();
  await expect.element(page.getByText('The staffing need is saved.')).toBeVisible();
  const sentNeeds = call.mock.calls
    .filter(([name]) => name === 'UPSERT_CAPACITY_SHIFT')
    .map(([, params]) => params);
  const expected = {
    ...changedByColleague,
    IsDraft: true,
    TotalCapacity: 8,
    AssignedUserIDs: expect.arrayContaining(changedByColleague.AssignedUserIDs),
  };
  expect(sentNeeds).toEqual([expect.objectContaining({ CapacityShift: expected })]);
});

test('A week is copied once, only to the first day of a week, and a failure is reported', async () => {
  const { plan, week, conditions } = await openPlan();
  const target = addDays(week.from, 63);
  const call = vi.spyOn(plan.host.account, 'call');
  openCopyAllDialog(plan);
  const day = page.getByLabelText('Copy to the week that begins on');
  const copy = button('Copy');
  await day.fill(addDays(target, 1));
  await expect.element(page.getByText('Must start on a Sunday')).toBeVisible();
  await expect.element(copy).toBeDisabled();
  await day.fill(target);
  conditions.add({ address: 'COPY_PEOPLE_SCHEDULES', status: 500, times: 1 });
  await copy.click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(await plan.count({ from: target, to: addDays(target, 6) })).toBe(0);
  await copy.dblClick();
  await expect.element(page.getByText('The schedule is copied.')).toBeVisible();
  expect(await plan.count({ from: target, to: addDays(target, 6) })).toBeGreaterThan(0);
  expect(
    call.mock.calls.filter(([name]) => name === 'ADMIN.SCHEDULE.COPY_PEOPLE_SCHEDULES'),
  ).toHaveLength(2);
});

test('A shift can be copied on its own day to other employees, but not to its own', async () => {
  const { plan, employeeList, week, shiftsOn } = await openPlan();
  const day = addDays(week.from, 2);
  const [shift] = shiftsOn(day);
  const idOf = (name: string) => employeeList.find(({ LastName }) => LastName === name)!.UserID;
  void openCopyDialog(plan, { shift: shift! });
  await page.getByLabelText('Copy to').fill(day);
  await expect.element(page.getByText('The shift is already on this day.')).toBeVisible();
  for (const name of [/Alvarez/, /Haas/]) await page.getByRole('checkbox', { name }).click();
  await button('Copy').click();
  await expect.element(page.getByText('The shift is copied.')).toBeVisible();
  const copies = () =>
    shiftsOn(day, idOf('Haas')).filter(
      ({ StartDateTime }) => StartDateTime === shift!.StartDateTime,
    );
  await expect.poll(copies).toHaveLength(1);
  expect(shiftsOn(day)).toHaveLength(1);
});

test('The schedule keeps the last grouping of staffing needs, without deleted groups', async () => {
  const { plan } = await openPlan({ isByNeed: true });
  const { account } = plan.host;
  const groupings = await readGroupings(plan.host.account);
  const locations = groupings[1]!;
  const [first, second] = locations.Details;
  const answer = askGrouping(account, groupings, undefined);
  await page.getByLabelText('Group by').selectOptions(locations.Name);
  await button(/^Show only/).click();
  for (const { Name } of [first!, second!]) await page.getByRole('option', { name: Name }).click();
  await button('Apply').first().click();
  await button('Apply').click();
  const chosen = { ID: locations.ID, Name: locations.Name, groupIds: [first!.ID, second!.ID] };
  expect(await answer).toEqual(chosen);
  expect(keptGrouping(account, groupings)).toEqual(chosen);
  expect(keptGrouping(account, [{ ...locations, Details: [second!] }])).toEqual({
    ...chosen,
    groupIds: [second!.ID],
  });
  expect(keptGrouping(account, [])).toBeUndefined();
});

import { dayOf } from '@vandrel/core/day';
import { provide } from '@vandrel/framework/injector';
import { ToastFactory } from '@vandrel/framework/toasts';
import { timeAccount } from '@vandrel/time/account';
import type { PeopleShiftConflict } from '@vandrel/time/advanced';
import { timeOfDay } from '@vandrel/time/clock';
import { signIn } from '@vandrel/time/for-tests';
import { rowsWithTimes } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import { rangeParamsOf } from '@vandrel/time/schedule-client';
import { bookedAsUsual } from '@vandrel/time/segments';
import { entryOf, IdempotentShiftSave, type ShiftEntry } from '@vandrel/time/shift-entry';
import { when } from 'mobx';
import { expect, test, vi } from 'vitest';
import { spanOf } from '../schedule/shift-times';
import { IdempotentCopy } from '../shifts/idempotent-copy';
import { totalsOf } from './capacity';
import { getConflictUserIds, getWarningUserIds } from './marks';
import { Plan } from './plan';
import { readGroupings } from './plan-reading';
import type { CapacityRow, PlanQuery } from './plan-records';
import { checkScheduleWarnings } from './warnings';

const week = { from: '2026-03-15', to: '2026-03-21' };

/**
 * Opens the bakery's plan for next week. Its employees work from 4:00 to 12:30, Tuesday to
 * Saturday.
 */
async function open(username = 'admin') {
  const visitor = signIn(username);
  visitor.world.setClock('2026-03-11T09:00:00-04:00');
  const account = timeAccount(visitor.company);
  const [preference, access] = await Promise.all([account.preference(), account.access()]);
  const confirmWarning = vi.fn(async () => true);
  const showSimpleToast = vi.fn(async () => () => undefined);
  provide(ToastFactory, { showSimpleToast });
  const plan = new Plan({ account, preference, access, weekStartDay: 0 }, confirmWarning);
  const { EmployeeList = [] } = await account.call('ADMIN.SCHEDULE.GET_EMPLOYEE_LIST', {
    SelectedTemplateIDs: [],
    SelectedEmploymentStatuses: [],
    SelectedOrganizationIDs: [],
  });
  const query: PlanQuery = {
    duration: 'WEEK',
    days: week,
    week,
    employeeList: EmployeeList,
    shownPeople: EmployeeList,
  };
  await plan.show(query);
  const idOf = (name: string) => EmployeeList.find(({ LastName }) => LastName === name)!.UserID;
  const shiftsOf = (name: string) => plan.shifts.filter(({ UserID }) => UserID === idOf(name));
  const on = (day: string, start = '04:00', end = '12:30') => ({
    start: `${day}T${start}:00`,
    end: `${day}T${end}:00`,
  });
  const settled = () => when(() => plan.people.state === 'loaded');
  return {
    ...visitor,
    account,
    plan,
    query,
    confirmWarning,
    showSimpleToast,
    idOf,
    shiftsOf,
    on,
    settled,
  };
}
/** Returns the start times of the meals, breaks and transfers. */
const detailStartsOf = ({ WorkerScheduleDetailList }: ScheduleShift) =>
  rowsWithTimes(WorkerScheduleDetailList).map(({ StartDateTime }) => timeOfDay(StartDateTime));

const newShift: Omit<ShiftEntry, 'userId'> = {
  startDay: '2026-03-15',
  start: '13:00',
  endDay: '2026-03-15',
  end: '14:00',
  meals: [],
  transfers: [],
  details: bookedAsUsual,
  note: '',
};

/** Opens the needs of each department in the same week, such as the `bakery`. */
async function openNeeds() {
  const page = await open();
  const { plan, account } = page;
  const [grouping] = await readGroupings(account);
  const query = { ...page.query, grouping: { ...grouping!, groupIds: [] } };
  await plan.show(query);
  return {
    ...page,
    query,
    bakery: () => plan.capacity.value!.rows.find(({ Name }) => Name === 'Main Street, Bakery')!,
  };
}

test.each([
  ['', {}],
  [', even if the service doesn’t return its new ids', { withoutSandboxOnly: true }],
])(
  'A moved shift becomes a draft with its meal and can be moved again immediately%s',
  async (_, condition) => {
    const { plan, idOf, shiftsOf, on, settled, account, conditions } = await open();
    conditions.add(condition);
    const shift = shiftsOf('Dubois').find(({ StartDateTime }) =>
      StartDateTime.startsWith('2026-03-17'),
    )!;
    const first = on('2026-03-16');
    const second = on('2026-03-15', '05:00', '13:30');
    const moves = [
      plan.moveShift(shift, first, idOf('Dubois')),
      plan.moveShift(shift, second, idOf('Dubois')),
    ];
    expect(shiftsOf('Dubois').map(spanOf)).toContainEqual(second);
    await Promise.all(moves);
    await settled();
    const moved = shiftsOf('Dubois').filter(({ ScheduleDraftID }) => ScheduleDraftID > 0);
    expect(moved.map(spanOf)).toEqual([second]);
    expect(detailStartsOf(shift)).toEqual(['08:00']);
    expect(detailStartsOf(moved[0]!)).toEqual(['09:00']);
    // The classic schedule still shows the old shift, because the new one is a draft.
    const { WorkerScheduleList } = await account.call(
      'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE',
      { ...rangeParamsOf(week), EmployeeUserIDList: [idOf('Dubois')] },
    );
    expect(rowsWithTimes(WorkerScheduleList).map(spanOf)).toContainEqual(spanOf(shift));
  },
);

test('Moving a shift keeps the changes that a colleague has made to it', async () => {
  const { plan, idOf, shiftsOf, on, account, settled } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  const { meals, ...entry } = entryOf(shift);
  const laterMeals = meals.map((meal) => ({ ...meal, start: '09:00', end: '09:45' }));
  const changed = { ...entry, meals: laterMeals, end: '12:00', note: 'Bring the keys.' };
  await new IdempotentShiftSave().save(account, changed, shift, { isDraft: true });
  await plan.moveShift(shift, on('2026-03-16', '05:00', '13:30'), idOf('Dubois'));
  await settled();
  const moved = shiftsOf('Dubois')[0]!;
  expect(moved.Note).toBe('Bring the keys.');
  expect(spanOf(moved)).toEqual(on('2026-03-16', '05:00', '13:00'));
  expect(rowsWithTimes(moved.WorkerScheduleDetailList).map(spanOf)).toEqual([
    on('2026-03-16', '10:00', '10:45'),
  ]);
});

test.each([
  ['a change', { isNew: false }],
  ['a new shift', { isNew: true }],
])(
  'Saving %s that a colleague publishes meanwhile succeeds, without a warning about the shift itself',
  async (_, { isNew }) => {
    const { plan, idOf, shiftsOf, on, confirmWarning, account } = await open();
    const sundayShifts = () =>
      shiftsOf('Dubois').filter(({ StartDateTime }) => StartDateTime.startsWith(week.from));
    const [shift] = shiftsOf('Dubois');
    const entry = entryOf(shift!);
    const meals = entry.meals.map((meal) => ({ ...meal, storedSegment: undefined }));
    const onSunday = { ...entry, meals, startDay: week.from, endDay: week.from };
    await plan.saveShift(onSunday, isNew ? undefined : shift, new IdempotentShiftSave());
    await plan.reload();
    const [draft] = sundayShifts();
    await account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES', {
      ...rangeParamsOf(week),
      EmployeeUserIDList: [idOf('Dubois')],
    });
    await plan.reload();

    await plan.confirmScheduleWarnings(idOf('Dubois'), on(week.from, '05:00'), draft);
    expect(confirmWarning).not.toHaveBeenCalled();
    await plan.saveShift({ ...entryOf(draft!), start: '05:00' }, draft, new IdempotentShiftSave());
    await plan.reload();
    expect(sundayShifts().map(spanOf)).toEqual([on(week.from, '05:00')]);
    expect(detailStartsOf(sundayShifts()[0]!)).toHaveLength(1);
  },
);

test('The second of two quick moves to the same day shows a warning while the first is being saved', async () => {
  const { plan, idOf, shiftsOf, on, confirmWarning, settled } = await open();
  confirmWarning.mockResolvedValue(false);
  const early = shiftsOf('Alvarez')[0]!;
  const late = shiftsOf('Haas')[0]!;
  const first = plan.moveShift(early, on('2026-03-16'), idOf('Dubois'));
  const second = plan.moveShift(late, on('2026-03-16', '13:00', '17:00'), idOf('Dubois'));
  await expect(second).rejects.toThrow();
  await first;
  expect(confirmWarning.mock.calls).toEqual([[{ maxDuration: 600, proximityDuration: 600 }]]);
  await settled();
  expect(shiftsOf('Dubois').map(spanOf)).toContainEqual(on('2026-03-16'));
  expect(shiftsOf('Haas').map(spanOf)).toContainEqual(spanOf(late));
});

test('Editing starts with the shift as last saved, and a deleted shift causes no more warnings', async () => {
  const { plan, idOf, shiftsOf, on, confirmWarning } = await open();
  const [, first, second] = shiftsOf('Dubois') as [ScheduleShift, ScheduleShift, ScheduleShift];
  await plan.saveShift({ ...entryOf(first), end: '13:00' }, first, new IdempotentShiftSave());
  expect(spanOf(await plan.readStoredShift(first))).toEqual(on('2026-03-17', '04:00', '13:00'));
  await plan.removeShift(first);
  await plan.moveShift(second, on('2026-03-17'), idOf('Dubois'));
  expect(confirmWarning).not.toHaveBeenCalled();
});

test('A shift on the evening before the week counts for the warning about rest between shifts', async () => {
  const { plan, idOf, on, confirmWarning } = await open();
  // Until 7:30 PM on Saturday.
  expect(await plan.confirmScheduleWarnings(idOf('Ishii'), on('2026-03-15'))).toBe(true);
  expect(confirmWarning).toHaveBeenCalledExactlyOnceWith({ proximityDuration: 600 });
});

test('A user who can’t see pay gets the shifts without wages', async () => {
  const { plan, shiftsOf } = await open('supervisor');
  expect(shiftsOf('Dubois').length).toBeGreaterThan(0);
  expect(plan.wages.state).toBe('loaded');
  expect(plan.estimates).toBeUndefined();
});

test('A shift returns to its place if the service refuses the move', async () => {
  const { plan, idOf, shiftsOf, on, conditions, settled } = await open();
  const spansBefore = shiftsOf('Dubois').map(spanOf);
  conditions.add({ address: 'EDIT_SCHEDULE_SHIFT', refusal: 'The period is closed.' });
  await expect(
    plan.moveShift(shiftsOf('Dubois')[0]!, on('2026-03-16'), idOf('Dubois')),
  ).rejects.toThrow();
  await settled();
  expect(shiftsOf('Dubois').map(spanOf)).toEqual(spansBefore);
});

test('A shift isn’t moved if the employee’s shifts on the new days can’t be loaded', async () => {
  const { plan, idOf, shiftsOf, on, conditions, bodiesSentTo } = await open();
  const move = () => plan.moveShift(shiftsOf('Dubois')[0]!, on('2026-03-30'), idOf('Dubois'));
  conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', status: 503, times: 1 });
  await expect(move()).rejects.toThrow();
  expect(bodiesSentTo('EDIT_SCHEDULE_SHIFT')).toEqual([]);
  await move();
  expect(bodiesSentTo('EDIT_SCHEDULE_SHIFT')).toHaveLength(1);
});

test('A shift that was just moved is deleted in its new place, even after the schedule is closed', async () => {
  const { plan, idOf, shiftsOf, on } = await open();
  const [, ...others] = shiftsOf('Dubois').map(spanOf);
  const shift = shiftsOf('Dubois')[0]!;
  const moving = plan.moveShift(shift, on('2026-03-16'), idOf('Dubois'));
  const deleting = plan.removeShift(shift);
  plan.end();
  await Promise.all([moving, deleting]);
  await plan.reload();
  expect(shiftsOf('Dubois').map(spanOf)).toEqual(others);
});

test('A shift that was just moved is published in its new place', async () => {
  const { plan, idOf, shiftsOf, on, settled } = await open();
  const moving = plan.moveShift(shiftsOf('Dubois')[0]!, on('2026-03-16'), idOf('Dubois'));
  await Promise.all([moving, plan.publish()]);
  await settled();
  const moved = shiftsOf('Dubois').find(({ StartDateTime }) =>
    StartDateTime.startsWith('2026-03-16'),
  );
  expect(moved?.ScheduleDraftID).toBe(0);
});

test.each([
  ['published', 'publish', 'ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES'],
  ['deleted', 'removeAll', 'ADMIN.SCHEDULE.DELETE_MULTIPLE_PEOPLE_SHIFTS'],
] as const)(
  'Shifts that a colleague has changed are shown before they are %s',
  async (_what, method, operation) => {
    const { plan, idOf, shiftsOf, on, settled, account, query, conditions } = await open();
    const colleague = new Plan(plan.host, async () => true);
    await colleague.show(query);
    const span = on('2026-03-15', '13:00', '21:30');
    const shift = colleague.shifts.find(({ UserID }) => UserID === idOf('Dubois'))!;
    await colleague.moveShift(shift, span, idOf('Dubois'));
    const calls = vi.spyOn(account, 'call');
    await expect(plan[method]()).rejects.toThrow();
    await settled();
    expect(shiftsOf('Dubois').map(spanOf)).toContainEqual(span);
    // The current plan can't be loaded for comparison, so nothing is published or deleted.
    conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', status: 500, times: 1 });
    await expect(plan[method]()).rejects.toThrow();
    expect(calls).not.toHaveBeenCalledWith(operation, expect.anything());
    await settled();
    await plan[method]();
  },
);

test('Adding a note to a shift that a colleague has reassigned fails and doesn’t take it back', async () => {
  const { plan, idOf, shiftsOf, account, bodiesSentTo } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  await plan.moveShift(shift, spanOf(shift), idOf('Alvarez'));
  const editsBefore = bodiesSentTo('EDIT_SCHEDULE_SHIFT').length;
  const saving = new IdempotentShiftSave().save(
    account,
    { ...entryOf(shift), note: 'Bring the keys.' },
    shift,
    { isDraft: true },
  );
  await expect(saving).rejects.toThrow();
  expect(bodiesSentTo('EDIT_SCHEDULE_SHIFT')).toHaveLength(editsBefore);
});

test('Changing a new shift after a lost response doesn’t create a second one', async () => {
  const { plan, idOf, shiftsOf, conditions, loseNextAnswer, settled } = await open();
  const idempotentSave = new IdempotentShiftSave();
  const addUntil = (end: string) =>
    plan.saveShift({ ...newShift, userId: idOf('Dubois'), end }, undefined, idempotentSave);
  loseNextAnswer('ADD_SCHEDULE_SHIFT', 504);
  conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
  await expect(addUntil('14:00')).rejects.toThrow();
  await addUntil('15:00');
  await settled();
  const added = shiftsOf('Dubois').filter(({ StartDateTime }) =>
    StartDateTime.startsWith('2026-03-15'),
  );
  expect(added.map(({ EndDateTime }) => timeOfDay(EndDateTime))).toEqual(['15:00']);
});

test('A new shift with a lost response stays the only one even if its next change is refused', async () => {
  const { plan, idOf, shiftsOf, conditions, loseNextAnswer, settled } = await open();
  const idempotentSave = new IdempotentShiftSave();
  const addUntil = (end: string) =>
    plan.saveShift({ ...newShift, userId: idOf('Dubois'), end }, undefined, idempotentSave);
  loseNextAnswer('ADD_SCHEDULE_SHIFT', 504);
  conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
  await expect(addUntil('14:00')).rejects.toThrow();
  conditions.add({ address: 'EDIT_SCHEDULE_SHIFT', refusal: 'Not now.', times: 1 });
  await expect(addUntil('15:00')).rejects.toThrow();
  await addUntil('16:00');
  await settled();
  const added = shiftsOf('Dubois').filter(({ StartDateTime }) =>
    StartDateTime.startsWith('2026-03-15'),
  );
  expect(added.map(({ EndDateTime }) => timeOfDay(EndDateTime))).toEqual(['16:00']);
});

test('Two users’ changes to different parts of a shift are both kept, even after a lost response', async () => {
  const { plan, shiftsOf, account, conditions, settled } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  const entry = { ...entryOf(shift), note: 'Bring the keys.' };
  const idempotentSave = new IdempotentShiftSave();
  const call = account.call.bind(account);
  const lost = vi.spyOn(account, 'call').mockImplementation(async (name, ...params) => {
    const answer = await call(name, ...params);
    if (name !== 'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT') return answer;
    conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
    throw new TypeError('Failed to fetch');
  });
  await expect(plan.saveShift(entry, shift, idempotentSave)).rejects.toThrow('Failed to fetch');
  lost.mockRestore();
  const readStoredShift = async () => {
    await settled();
    const { EndDateTime, Note, WorkerScheduleDetailList } = shiftsOf('Dubois')[0]!;
    return {
      end: timeOfDay(EndDateTime),
      note: Note,
      detailCount: rowsWithTimes(WorkerScheduleDetailList).length,
    };
  };
  const changeAsColleague = async (change: Partial<ShiftEntry>) => {
    await settled();
    const [current] = shiftsOf('Dubois');
    const changed = { ...entryOf(current!), ...change };
    await new IdempotentShiftSave().save(account, changed, current, { isDraft: true });
  };
  await changeAsColleague({ end: '12:00' });
  await plan.saveShift({ ...entry, note: 'Bring both keys.' }, shift, idempotentSave);
  expect(await readStoredShift()).toEqual({
    end: '12:00',
    note: 'Bring both keys.',
    detailCount: 1,
  });

  const [seen] = shiftsOf('Dubois');
  await changeAsColleague({ note: 'The keys are here.', end: '12:15' });
  const nextSave = new IdempotentShiftSave();
  const save = () => plan.saveShift({ ...entryOf(seen!), note: 'No keys.' }, seen, nextSave);
  await expect(save()).rejects.toThrow('Something else has to be entered.');
  await save();
  expect(await readStoredShift()).toEqual({ end: '12:15', note: 'No keys.', detailCount: 1 });
});

test('A break that was added with a lost response isn’t added again by the next save', async () => {
  const { plan, shiftsOf, conditions, loseNextAnswer, settled } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  const entry = entryOf(shift);
  const addedBreak = {
    id: 9,
    isBreak: true,
    start: '10:00',
    end: '10:15',
    day: 0,
    details: bookedAsUsual,
  };
  const idempotentSave = new IdempotentShiftSave();
  const save = (note: string) =>
    plan.saveShift({ ...entry, meals: [...entry.meals, addedBreak], note }, shift, idempotentSave);
  loseNextAnswer('EDIT_SCHEDULE_SHIFT', 504);
  conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
  await expect(save('')).rejects.toThrow();
  await save('Bring the keys.');
  await settled();
  const saved = shiftsOf('Dubois')[0]!;
  expect(saved.Note).toBe('Bring the keys.');
  expect(detailStartsOf(saved)).toEqual(['08:00', '10:00']);
});

test('A new staffing need with a lost response is saved once, with the latest values', async () => {
  const { plan, bakery, conditions, bodiesSentTo } = await openNeeds();
  const times = { StartDateTime: '2026-03-15T13:00:00', EndDateTime: '2026-03-15T14:00:00' };
  const blank = {
    IsDraft: true,
    CapacityDetailID: 0,
    ScheduleByItem: bakery().ID,
    Note: 'Cakes',
    AssignedUserIDs: [],
  };
  const idempotentSave = plan.createNeedSave(bakery());
  const save = (TotalCapacity: number) =>
    plan.saveNeed(bakery(), { ...blank, ...times, TotalCapacity }, idempotentSave);
  conditions.add({
    address: 'UPSERT_CAPACITY_SHIFT',
    status: 504,
    isDone: true,
    times: 1,
    delay: 100,
  });
  const lostSave = save(2);
  await expect.poll(() => bodiesSentTo('UPSERT_CAPACITY_SHIFT')).toHaveLength(1);
  conditions.add({ address: 'GET_CAPACITY_SCHEDULE', status: 504, times: 1 });
  await expect(lostSave).rejects.toThrow();
  await save(3);
  await plan.reload();
  const cakes = bakery().CapacityShifts.filter(({ Note }) => Note === 'Cakes');
  expect(cakes.map((one) => one.TotalCapacity)).toEqual([3]);
});

test('Deleting all staffing needs first shows one that a colleague has added', async () => {
  const { plan, query, bodiesSentTo } = await openNeeds();
  const colleague = new Plan(plan.host, async () => true);
  await colleague.show(query);
  const [row] = colleague.capacity.value!.rows;
  const times = { StartDateTime: '2026-03-15T13:00:00', EndDateTime: '2026-03-15T14:00:00' };
  const need = {
    IsDraft: true,
    CapacityDetailID: 0,
    ScheduleByItem: row!.ID,
    Note: 'Cakes',
    AssignedUserIDs: [],
    TotalCapacity: 2,
  };
  await colleague.saveNeed(row!, { ...need, ...times }, colleague.createNeedSave(row!));
  await expect(plan.removeAll()).rejects.toThrow();
  expect(bodiesSentTo('DELETE_MULTIPLE_CAPACITY_SHIFTS')).toEqual([]);
  await when(() => plan.capacity.state === 'loaded');
  await plan.removeAll();
  expect(await plan.count()).toBe(0);
});

test('Deleting a staffing need first shows what a colleague has changed', async () => {
  const { plan, bakery } = await openNeeds();
  const row = bakery();
  const [need] = row.CapacityShifts;
  await plan.saveNeed(row, { ...need!, TotalCapacity: 9 }, plan.createNeedSave(row));
  await expect(plan.removeNeed(row, need!)).rejects.toThrow();
  await plan.removeNeed(row, await plan.readCurrentNeed(row, need!));
  expect(await plan.readCurrentNeed(row, need!)).toBe(need);
});

test('Copying a shift to another day after a lost response reports that the first copy was saved', async () => {
  const { plan, idOf, shiftsOf, conditions, bodiesSentTo, settled } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  const idempotentCopy = new IdempotentCopy();
  const copy = (day: string) => plan.copyShift(shift, day, [idOf('Dubois')], idempotentCopy);
  const mondayShifts = () =>
    shiftsOf('Dubois').filter(({ StartDateTime }) => StartDateTime.startsWith('2026-03-16'));
  conditions.add({ address: 'COPY_PEOPLE_SHIFT', status: 504, isDone: true, times: 1, delay: 100 });
  const lostCopy = copy('2026-03-15');
  await expect.poll(() => bodiesSentTo('COPY_PEOPLE_SHIFT')).toHaveLength(1);
  // The service can read the value as a point in time, so it has to be on the same day in both time
  // zones.
  const { CopyStartDate } = bodiesSentTo('COPY_PEOPLE_SHIFT')[0]!;
  expect(dayOf(CopyStartDate, 'UTC')).toBe('2026-03-15');
  expect(dayOf(CopyStartDate, 'America/New_York')).toBe('2026-03-15');
  conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
  await expect(lostCopy).rejects.toThrow();
  await expect(copy('2026-03-16')).rejects.toMatchObject({
    messageGroup: { messages: [{ status: 'ERROR' }] },
  });
  await settled();
  expect(mondayShifts()).toEqual([]);
  await copy('2026-03-16');
  await settled();
  expect(mondayShifts()).toHaveLength(1);
});

test('A failed copy of a staffing need isn’t reported as done if a similar one exists', async () => {
  const { plan, bakery, conditions } = await openNeeds();
  const row = bakery();
  conditions.add({ address: 'COPY_SINGLE_CAPACITY_SCHEDULE', status: 500 });
  const target = { day: '2026-03-18', withPeople: true };
  const copying = plan.copyNeed(row, row.CapacityShifts[0]!, target, new IdempotentCopy());
  await expect(copying).rejects.toThrow();
});

test('The schedule shows the result of a deletion even if the response is lost', async () => {
  const { plan, shiftsOf, loseNextAnswer, settled, showSimpleToast } = await open();
  const spansBefore = shiftsOf('Dubois').map(spanOf);
  loseNextAnswer('DELETE_PEOPLE_SHIFT', 500);
  await plan.removeShift(shiftsOf('Dubois')[0]!);
  await settled();
  expect(shiftsOf('Dubois').map(spanOf)).toEqual(spansBefore.slice(1));
  expect(showSimpleToast).toHaveBeenCalledTimes(1);
});

test('Deleting all shifts succeeds even if the response is lost', async () => {
  const { plan, conditions, loseNextAnswer, showSimpleToast } = await open();
  conditions.add({ address: 'DELETE_MULTIPLE_PEOPLE', status: 504, times: 1 });
  await expect(plan.removeAll()).rejects.toThrow();
  loseNextAnswer('DELETE_MULTIPLE_PEOPLE', 504);
  await plan.removeAll();
  expect(showSimpleToast).toHaveBeenCalledTimes(1);
});

test('Deleting a shift again after an unclear result reports it as deleted', async () => {
  const { plan, shiftsOf, conditions, loseNextAnswer, showSimpleToast } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  loseNextAnswer('DELETE_PEOPLE_SHIFT', 504);
  conditions.add({ address: '/time-rem', status: 500 });
  await expect(plan.removeShift(shift)).rejects.toThrow();
  conditions.clear();
  await plan.removeShift(shift);
  expect(showSimpleToast).toHaveBeenCalledTimes(1);
});

test('An empty response doesn’t count as published, and an empty employee list deletes nothing', async () => {
  const { plan, query, account } = await open();
  const call = vi.spyOn(account, 'call').mockResolvedValue(null as never);
  await expect(plan.publish()).rejects.toThrow();
  call.mockClear();
  plan.query = { ...query, employeeList: [], shownPeople: [] };
  await plan.removeAll();
  expect(call).not.toHaveBeenCalled();
});

test('Staffing needs are grouped by organization level if the service has no groups', async () => {
  const { plan, query, conditions } = await open();
  conditions.add({ withoutSandboxOnly: true });
  const [locations] = await readGroupings(plan.host.account);
  expect(locations!.Details.map(({ Name }) => Name)).toEqual(['Main Street', 'Harbor Market']);
  await plan.show({ ...query, grouping: { ...locations!, groupIds: [] } });
  expect(plan.capacity.value!.rows.map(({ Name }) => Name)).toEqual([
    'Main Street',
    'Harbor Market',
  ]);
});

/** Returns a shift in May. The times are text such as "01T06:00". */
const mayShift = (start: string, end: string, hours: number) =>
  ({
    StartDateTime: `2026-05-${start}:00`,
    EndDateTime: `2026-05-${end}:00`,
    ShiftSeconds: hours * 3600,
  }) as ScheduleShift;
const eightHoursADay = { IsAllowMaxSchMinsInDay: true, MaxSchMinsInDayValue: 480 };
const anHourOfRest = { IsAllowSchWithInMins: true, SchWithInMinsValue: 60 };
const morning = mayShift('01T06:00', '01T10:00', 4);
const afternoon = mayShift('01T14:00', '01T18:00', 4);
const night = mayShift('01T22:00', '02T06:00', 8);

test.each<{
  what: string;
  preferences: object;
  others: readonly ScheduleShift[];
  start: string;
  end: string;
  warning: object | undefined;
}>([
  {
    what: 'an hour more than the longest day',
    preferences: eightHoursADay,
    others: [morning, afternoon],
    start: '01T11:00',
    end: '01T12:00',
    warning: { maxDuration: 480 },
  },
  {
    what: 'exactly the longest day',
    preferences: eightHoursADay,
    others: [morning, afternoon],
    start: '01T11:00',
    end: '01T11:00',
    warning: undefined,
  },
  {
    what: 'another day does not count',
    preferences: eightHoursADay,
    others: [morning, afternoon],
    start: '02T06:00',
    end: '02T14:00',
    warning: undefined,
  },
  {
    what: 'no limit',
    preferences: { ...eightHoursADay, MaxSchMinsInDayValue: 0 },
    others: [morning, afternoon],
    start: '01T11:00',
    end: '01T12:00',
    warning: undefined,
  },
  {
    what: 'too short a rest before the next shift',
    preferences: anHourOfRest,
    others: [morning, afternoon],
    start: '01T11:00',
    end: '01T13:30',
    warning: { proximityDuration: 60 },
  },
  {
    what: 'just enough rest before and after',
    preferences: anHourOfRest,
    others: [morning, afternoon],
    start: '01T11:00',
    end: '01T13:00',
    warning: undefined,
  },
  {
    what: 'an overlap, which is a conflict instead',
    preferences: anHourOfRest,
    others: [morning],
    start: '01T09:00',
    end: '01T12:00',
    warning: undefined,
  },
  {
    what: 'after a night shift',
    preferences: anHourOfRest,
    others: [night],
    start: '02T06:30',
    end: '02T08:00',
    warning: { proximityDuration: 60 },
  },
  {
    what: 'both limits',
    preferences: { ...eightHoursADay, ...anHourOfRest },
    others: [morning, afternoon],
    start: '01T10:30',
    end: '01T12:00',
    warning: { maxDuration: 480, proximityDuration: 60 },
  },
])(
  'Checks a shift against the limits for working hours and rest: $what',
  ({ preferences, others, start, end, warning }) => {
    const shift = { start: `2026-05-${start}:00`, end: `2026-05-${end}:00` };
    expect(checkScheduleWarnings(preferences, others, shift)).toEqual(warning);
  },
);

test('The schedule marks employees whose shifts overlap or break a limit on the days shown', () => {
  const conflict = (
    UserID: number,
    start: string,
    details: Pick<PeopleShiftConflict, 'ConflictingSchedules' | 'ExceedsMaxSchMinsInDay'>,
  ) =>
    ({ UserID, ScheduleStartDateTime: `2026-05-${start}:00`, ...details }) as PeopleShiftConflict;
  const overlapWith = (start: string, end: string) => ({
    ConflictingSchedules: [mayShift(start, end, 0)],
    ExceedsMaxSchMinsInDay: false,
  });
  const tooLong = { ConflictingSchedules: [], ExceedsMaxSchMinsInDay: true };
  const conflicts = [
    conflict(1, '04T20:00', overlapWith('04T22:00', '05T01:00')),
    conflict(2, '04T20:00', overlapWith('04T16:00', '05T00:00')),
    conflict(3, '05T00:00', tooLong),
    conflict(4, '06T00:00', tooLong),
  ];
  const day = '2026-05-05';
  expect([...getConflictUserIds(conflicts, 'DAY', day)]).toEqual([1]);
  expect([...getWarningUserIds(conflicts, 'DAY', day)]).toEqual([3]);
  expect([...getConflictUserIds(conflicts, 'WEEK', day)]).toEqual([1, 2]);
  expect([...getWarningUserIds(conflicts, 'WEEK', day)]).toEqual([3, 4]);
});

test('An employee’s wages for a day are divided among the groups in which they work', () => {
  const row = (ID: number, start: string, end: string, TotalCapacity: number) =>
    ({
      ID,
      CapacityShifts: [
        {
          StartDateTime: `2026-05-${start}:00`,
          EndDateTime: `2026-05-${end}:00`,
          TotalCapacity,
          AssignedUserIDs: [7],
        },
      ],
    }) as CapacityRow;
  const rows = [
    row(1, '05T06:00', '05T12:00', 2),
    row(2, '05T12:00', '05T14:00', 1),
    row(3, '06T00:00', '06T01:00', 1),
  ];
  const day = { from: '2026-05-05', to: '2026-05-05' };
  const totals = totalsOf(rows, day, [{ UserID: 7, Day: '2026-05-05', Amount: 160 }]);
  const hours = 3600;
  expect([...totals.values()]).toEqual([
    { wantedSeconds: 12 * hours, plannedSeconds: 6 * hours, wages: 120 },
    { wantedSeconds: 2 * hours, plannedSeconds: 2 * hours, wages: 40 },
    { wantedSeconds: 0, plannedSeconds: 0, wages: 0 },
  ]);
});

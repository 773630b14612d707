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
import { usualPlace } from '@vandrel/time/segments';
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
  const isAgreed = vi.fn(async () => true);
  const showSimpleToast = vi.fn(async () => () => undefined);
  provide(ToastFactory, { showSimpleToast });
  const plan = new Plan({ account, preference, access, weekStartDay: 0 }, isAgreed);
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
    isAgreed,
    showSimpleToast,
    idOf,
    shiftsOf,
    on,
    settled,
  };
}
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
  [
    ', also where the service does not say by which ids it is known then',
    { withoutSandboxOnly: true },
  ],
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
    const meals = (of: ScheduleShift) =>
      rowsWithTimes(of.WorkerScheduleDetailList).map(({ StartDateTime }) =>
        timeOfDay(StartDateTime),
      );
    expect(meals(shift)).toEqual(['08:00']);
    expect(meals(moved[0]!)).toEqual(['09:00']);
    // The classic schedule still shows the old shift, because the new one is a draft.
    const asked = { ...rangeParamsOf(week), EmployeeUserIDList: [idOf('Dubois')] };
    const { WorkerScheduleList } = await account.call(
      'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE',
      asked,
    );
    expect(rowsWithTimes(WorkerScheduleList).map(spanOf)).toContainEqual(spanOf(shift));
  },
);

test('Moving a shift keeps the changes that a colleague has made to it', async () => {
  const { plan, idOf, shiftsOf, on, account, settled } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  const { meals, ...entry } = entryOf(shift);
  const later = meals.map((meal) => ({ ...meal, start: '09:00', end: '09:45' }));
  const changed = { ...entry, meals: later, end: '12:00', note: 'Bring the keys.' };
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
  ['a change', (shift: ScheduleShift) => shift],
  ['a new shift', () => undefined],
])(
  'Saving %s that a colleague publishes meanwhile succeeds, without a warning about the shift itself',
  async (_, of) => {
    const { plan, idOf, shiftsOf, on, isAgreed, account } = await open();
    const sundays = () =>
      shiftsOf('Dubois').filter(({ StartDateTime }) => StartDateTime.startsWith(week.from));
    const [shift] = shiftsOf('Dubois');
    const entry = entryOf(shift!);
    const meals = entry.meals.map((meal) => ({ ...meal, stored: undefined }));
    await plan.saveShift(
      { ...entry, meals, startDay: week.from, endDay: week.from },
      of(shift!),
      new IdempotentShiftSave(),
    );
    await plan.reload();
    const [draft] = sundays();
    const asked = { ...rangeParamsOf(week), EmployeeUserIDList: [idOf('Dubois')] };
    await account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES', asked);
    await plan.reload();

    await plan.confirmScheduleWarnings(idOf('Dubois'), on(week.from, '05:00'), draft);
    expect(isAgreed).not.toHaveBeenCalled();
    await plan.saveShift({ ...entryOf(draft!), start: '05:00' }, draft, new IdempotentShiftSave());
    await plan.reload();
    expect(sundays().map(spanOf)).toEqual([on(week.from, '05:00')]);
    expect(rowsWithTimes(sundays()[0]!.WorkerScheduleDetailList)).toHaveLength(1);
  },
);

test('The second of two quick moves to the same day shows a warning while the first is being saved', async () => {
  const { plan, idOf, shiftsOf, on, isAgreed, settled } = await open();
  isAgreed.mockResolvedValue(false);
  const early = shiftsOf('Alvarez')[0]!;
  const late = shiftsOf('Haas')[0]!;
  const first = plan.moveShift(early, on('2026-03-16'), idOf('Dubois'));
  const second = plan.moveShift(late, on('2026-03-16', '13:00', '17:00'), idOf('Dubois'));
  await expect(second).rejects.toThrow();
  await first;
  expect(isAgreed.mock.calls).toEqual([[{ maxDuration: 600, proximityDuration: 600 }]]);
  await settled();
  expect(shiftsOf('Dubois').map(spanOf)).toContainEqual(on('2026-03-16'));
  expect(shiftsOf('Haas').map(spanOf)).toContainEqual(spanOf(late));
});

test('Editing starts with the shift as last saved, and a deleted shift causes no more warnings', async () => {
  const { plan, idOf, shiftsOf, on, isAgreed } = await open();
  const [, first, second] = shiftsOf('Dubois') as [ScheduleShift, ScheduleShift, ScheduleShift];
  await plan.saveShift({ ...entryOf(first), end: '13:00' }, first, new IdempotentShiftSave());
  expect(spanOf(await plan.stored(first))).toEqual(on('2026-03-17', '04:00', '13:00'));
  await plan.removeShift(first);
  await plan.moveShift(second, on('2026-03-17'), idOf('Dubois'));
  expect(isAgreed).not.toHaveBeenCalled();
});

test('A shift on the evening before the week counts for the warning about rest between shifts', async () => {
  const { plan, idOf, on, isAgreed } = await open();
  // Until 7:30 PM on Saturday.
  expect(await plan.confirmScheduleWarnings(idOf('Ishii'), on('2026-03-15'))).toBe(true);
  expect(isAgreed).toHaveBeenCalledExactlyOnceWith({ proximityDuration: 600 });
});

test('A user who can’t see pay gets the shifts without wages', async () => {
  const { plan, shiftsOf } = await open('supervisor');
  expect(shiftsOf('Dubois').length).toBeGreaterThan(0);
  expect(plan.wages.state).toBe('loaded');
  expect(plan.estimates).toBeUndefined();
});

test('A shift returns to its place if the service refuses the move', async () => {
  const { plan, idOf, shiftsOf, on, conditions, settled } = await open();
  const before = shiftsOf('Dubois').map(spanOf);
  conditions.add({ address: 'EDIT_SCHEDULE_SHIFT', refusal: 'The period is closed.' });
  await expect(
    plan.moveShift(shiftsOf('Dubois')[0]!, on('2026-03-16'), idOf('Dubois')),
  ).rejects.toThrow();
  await settled();
  expect(shiftsOf('Dubois').map(spanOf)).toEqual(before);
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
  'what a colleague has planned since is shown before it is %s',
  async (_what, act, operation) => {
    const { plan, idOf, shiftsOf, on, settled, account, query, conditions } = await open();
    const colleague = new Plan(plan.host, async () => true);
    await colleague.show(query);
    const span = on('2026-03-15', '13:00', '21:30');
    await colleague.moveShift(
      colleague.shifts.find(({ UserID }) => UserID === idOf('Dubois'))!,
      span,
      idOf('Dubois'),
    );
    const calls = vi.spyOn(account, 'call');
    await expect(plan[act]()).rejects.toThrow();
    await settled();
    expect(shiftsOf('Dubois').map(spanOf)).toContainEqual(span);
    // The current plan can't be loaded for comparison, so nothing is published or deleted.
    conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', status: 500, times: 1 });
    await expect(plan[act]()).rejects.toThrow();
    expect(calls).not.toHaveBeenCalledWith(operation, expect.anything());
    await settled();
    await plan[act]();
  },
);

test('Adding a note to a shift that a colleague has reassigned fails and doesn’t take it back', async () => {
  const { plan, idOf, shiftsOf, account, bodiesSentTo } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  await plan.moveShift(shift, spanOf(shift), idOf('Alvarez'));
  const { length } = bodiesSentTo('EDIT_SCHEDULE_SHIFT');
  const saving = new IdempotentShiftSave().save(
    account,
    { ...entryOf(shift), note: 'Bring the keys.' },
    shift,
    { isDraft: true },
  );
  await expect(saving).rejects.toThrow();
  expect(bodiesSentTo('EDIT_SCHEDULE_SHIFT')).toHaveLength(length);
});

test('Changing a new shift after a lost response doesn’t create a second one', async () => {
  const { plan, idOf, shiftsOf, conditions, loseNextAnswer, settled } = await open();
  const sunday = { startDay: '2026-03-15', endDay: '2026-03-15', start: '13:00' };
  const entry = {
    ...sunday,
    end: '14:00',
    userId: idOf('Dubois'),
    meals: [],
    transfers: [],
    details: usualPlace,
    note: '',
  };
  const once = new IdempotentShiftSave();
  loseNextAnswer('ADD_SCHEDULE_SHIFT', 504);
  conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
  await expect(plan.saveShift(entry, undefined, once)).rejects.toThrow();
  await plan.saveShift({ ...entry, end: '15:00' }, undefined, once);
  await settled();
  const added = shiftsOf('Dubois').filter(({ StartDateTime }) =>
    StartDateTime.startsWith('2026-03-15'),
  );
  expect(added.map(({ EndDateTime }) => timeOfDay(EndDateTime))).toEqual(['15:00']);
});

test('A new shift with a lost response stays the only one even if its next change is refused', async () => {
  const { plan, idOf, shiftsOf, conditions, loseNextAnswer, settled } = await open();
  const sunday = { startDay: '2026-03-15', endDay: '2026-03-15', start: '13:00' };
  const entry = {
    ...sunday,
    end: '14:00',
    userId: idOf('Dubois'),
    meals: [],
    transfers: [],
    details: usualPlace,
    note: '',
  };
  const once = new IdempotentShiftSave();
  loseNextAnswer('ADD_SCHEDULE_SHIFT', 504);
  conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
  await expect(plan.saveShift(entry, undefined, once)).rejects.toThrow();
  conditions.add({ address: 'EDIT_SCHEDULE_SHIFT', refusal: 'Not now.', times: 1 });
  await expect(plan.saveShift({ ...entry, end: '15:00' }, undefined, once)).rejects.toThrow();
  await plan.saveShift({ ...entry, end: '16:00' }, undefined, once);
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
  const once = new IdempotentShiftSave();
  const call = account.call.bind(account);
  const lost = vi.spyOn(account, 'call').mockImplementation(async (name, ...asked) => {
    const answer = await call(name, ...asked);
    if (name !== 'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT') return answer;
    conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
    throw new TypeError('Failed to fetch');
  });
  await expect(plan.saveShift(entry, shift, once)).rejects.toThrow('Failed to fetch');
  lost.mockRestore();
  const stored = async () => {
    await settled();
    const { EndDateTime, Note, WorkerScheduleDetailList } = shiftsOf('Dubois')[0]!;
    return [timeOfDay(EndDateTime), Note, rowsWithTimes(WorkerScheduleDetailList).length];
  };
  const colleague = async (change: Partial<ShiftEntry>) => {
    await settled();
    const [now] = shiftsOf('Dubois');
    await new IdempotentShiftSave().save(account, { ...entryOf(now!), ...change }, now, {
      isDraft: true,
    });
  };
  await colleague({ end: '12:00' });
  await plan.saveShift({ ...entry, note: 'Bring both keys.' }, shift, once);
  expect(await stored()).toEqual(['12:00', 'Bring both keys.', 1]);

  const [seen] = shiftsOf('Dubois');
  await colleague({ note: 'The keys are here.', end: '12:15' });
  const later = new IdempotentShiftSave();
  const save = () => plan.saveShift({ ...entryOf(seen!), note: 'No keys.' }, seen, later);
  await expect(save()).rejects.toThrow('Something else has to be entered.');
  await save();
  expect(await stored()).toEqual(['12:15', 'No keys.', 1]);
});

test('A break that was added with a lost response isn’t added again by the next save', async () => {
  const { plan, shiftsOf, conditions, loseNextAnswer, settled } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  const entry = entryOf(shift);
  const added = { id: 9, isBreak: true, start: '10:00', end: '10:15', day: 0, details: usualPlace };
  const once = new IdempotentShiftSave();
  const save = (note: string) =>
    plan.saveShift({ ...entry, meals: [...entry.meals, added], note }, shift, once);
  loseNextAnswer('EDIT_SCHEDULE_SHIFT', 504);
  conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
  await expect(save('')).rejects.toThrow();
  await save('Bring the keys.');
  await settled();
  const { Note, WorkerScheduleDetailList } = shiftsOf('Dubois')[0]!;
  expect([
    Note,
    ...rowsWithTimes(WorkerScheduleDetailList).map(({ StartDateTime }) => timeOfDay(StartDateTime)),
  ]).toEqual(['Bring the keys.', '08:00', '10:00']);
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
  const added = plan.newNeedSave(bakery());
  const save = (TotalCapacity: number) =>
    plan.saveNeed(bakery(), { ...blank, ...times, TotalCapacity }, added);
  conditions.add({
    address: 'UPSERT_CAPACITY_SHIFT',
    status: 504,
    isDone: true,
    times: 1,
    delay: 100,
  });
  const lost = save(2);
  await expect.poll(() => bodiesSentTo('UPSERT_CAPACITY_SHIFT')).toHaveLength(1);
  conditions.add({ address: 'GET_CAPACITY_SCHEDULE', status: 504, times: 1 });
  await expect(lost).rejects.toThrow();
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
  await colleague.saveNeed(row!, { ...need, ...times }, colleague.newNeedSave(row!));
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
  await plan.saveNeed(row, { ...need!, TotalCapacity: 9 }, plan.newNeedSave(row));
  await expect(plan.removeNeed(row, need!)).rejects.toThrow();
  await plan.removeNeed(row, await plan.readCurrentNeed(row, need!));
  expect(await plan.readCurrentNeed(row, need!)).toBe(need);
});

test('Copying a shift to another day after a lost response reports that the first copy was saved', async () => {
  const { plan, idOf, shiftsOf, conditions, bodiesSentTo, settled } = await open();
  const shift = shiftsOf('Dubois')[0]!;
  const once = new IdempotentCopy();
  const copy = (day: string) => plan.copyShift(shift, day, [idOf('Dubois')], once);
  const onMonday = () =>
    shiftsOf('Dubois').filter(({ StartDateTime }) => StartDateTime.startsWith('2026-03-16')).length;
  conditions.add({ address: 'COPY_PEOPLE_SHIFT', status: 504, isDone: true, times: 1, delay: 100 });
  const lost = copy('2026-03-15');
  await expect.poll(() => bodiesSentTo('COPY_PEOPLE_SHIFT')).toHaveLength(1);
  // The service can read the value as a point in time, so it has to be on the same day in both time
  // zones.
  const { CopyStartDate } = bodiesSentTo('COPY_PEOPLE_SHIFT')[0]!;
  expect(['UTC', 'America/New_York'].map((zone) => dayOf(CopyStartDate, zone))).toEqual([
    '2026-03-15',
    '2026-03-15',
  ]);
  conditions.add({ address: 'GET_WORKER_SCHEDULE_WITH_DRAFTS', refusal: 'Not now.', times: 1 });
  await expect(lost).rejects.toThrow();
  await expect(copy('2026-03-16')).rejects.toMatchObject({
    messageGroup: { messages: [{ status: 'ERROR' }] },
  });
  await settled();
  expect(onMonday()).toBe(0);
  await copy('2026-03-16');
  await settled();
  expect(onMonday()).toBe(1);
});

test('A failed copy of a staffing need isn’t reported as done if a similar one exists', async () => {
  const { plan, bakery, conditions } = await openNeeds();
  const row = bakery();
  conditions.add({ address: 'COPY_SINGLE_CAPACITY_SCHEDULE', status: 500 });
  await expect(
    plan.copyNeed(row, row.CapacityShifts[0]!, '2026-03-18', true, new IdempotentCopy()),
  ).rejects.toThrow();
});

test('The schedule shows the result of a deletion even if the response is lost', async () => {
  const { plan, shiftsOf, conditions, settled, showSimpleToast } = await open();
  const before = shiftsOf('Dubois').map(spanOf);
  conditions.add({ address: 'DELETE_PEOPLE_SHIFT', status: 500, isDone: true });
  await plan.removeShift(shiftsOf('Dubois')[0]!);
  await settled();
  expect(shiftsOf('Dubois').map(spanOf)).toEqual(before.slice(1));
  expect(showSimpleToast).toHaveBeenCalledTimes(1);
});

test('Deleting all shifts succeeds even if the response is lost', async () => {
  const { plan, conditions, showSimpleToast } = await open();
  conditions.add({ address: 'DELETE_MULTIPLE_PEOPLE', status: 504, times: 1 });
  await expect(plan.removeAll()).rejects.toThrow();
  conditions.add({ address: 'DELETE_MULTIPLE_PEOPLE', status: 504, isDone: true });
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

const planned = (start: string, end: string, hours: number) =>
  ({
    StartDateTime: `2026-05-${start}:00`,
    EndDateTime: `2026-05-${end}:00`,
    ShiftSeconds: hours * 3600,
  }) as ScheduleShift;
const longest = { IsAllowMaxSchMinsInDay: true, MaxSchMinsInDayValue: 480 };
const shortest = { IsAllowSchWithInMins: true, SchWithInMinsValue: 60 };
const halves = [planned('01T06:00', '01T10:00', 4), planned('01T14:00', '01T18:00', 4)];

test.each<
  [
    what: string,
    preferences: object,
    others: readonly ScheduleShift[],
    start: string,
    end: string,
    warning?: object,
  ]
>([
  [
    'an hour more than the longest day',
    longest,
    halves,
    '01T11:00',
    '01T12:00',
    { maxDuration: 480 },
  ],
  ['exactly the longest day', longest, halves, '01T11:00', '01T11:00'],
  ['another day does not count', longest, halves, '02T06:00', '02T14:00'],
  ['no limit', { ...longest, MaxSchMinsInDayValue: 0 }, halves, '01T11:00', '01T12:00'],
  [
    'too short a rest before the next shift',
    shortest,
    halves,
    '01T11:00',
    '01T13:30',
    { proximityDuration: 60 },
  ],
  ['just enough of it on both sides', shortest, halves, '01T11:00', '01T13:00'],
  ['over another one: that is a conflict', shortest, halves.slice(0, 1), '01T09:00', '01T12:00'],
  [
    'after a night',
    shortest,
    [planned('01T22:00', '02T06:00', 8)],
    '02T06:30',
    '02T08:00',
    { proximityDuration: 60 },
  ],
  [
    'both',
    { ...longest, ...shortest },
    halves,
    '01T10:30',
    '01T12:00',
    { maxDuration: 480, proximityDuration: 60 },
  ],
])(
  'Checks a shift against the limits for working hours and rest: %s',
  (_what, preferences, others, start, end, warning) => {
    expect(
      checkScheduleWarnings(preferences, others, {
        start: `2026-05-${start}:00`,
        end: `2026-05-${end}:00`,
      }),
    ).toEqual(warning);
  },
);

const conflict = (
  UserID: number,
  start: string,
  others: readonly [string, string][] = [],
  ExceedsMaxSchMinsInDay = false,
) =>
  ({
    UserID,
    ScheduleStartDateTime: `2026-05-${start}:00`,
    ConflictingSchedules: others.map(([from, to]) => ({
      StartDateTime: `2026-05-${from}:00`,
      EndDateTime: `2026-05-${to}:00`,
    })),
    ExceedsMaxSchMinsInDay,
  }) as PeopleShiftConflict;

test('The schedule marks employees whose shifts overlap or break a limit on the days shown', () => {
  const found = [
    conflict(1, '04T20:00', [['04T22:00', '05T01:00']]),
    conflict(2, '04T20:00', [['04T16:00', '05T00:00']]),
    conflict(3, '05T00:00', [], true),
    conflict(4, '06T00:00', [], true),
  ];
  const marked = (duration: 'DAY' | 'WEEK') => [
    [...getConflictUserIds(found, duration, '2026-05-05')],
    [...getWarningUserIds(found, duration, '2026-05-05')],
  ];
  expect(marked('DAY')).toEqual([[1], [3]]);
  expect(marked('WEEK')).toEqual([
    [1, 2],
    [3, 4],
  ]);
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
    { wanted: 12 * hours, planned: 6 * hours, wages: 120 },
    { wanted: 2 * hours, planned: 2 * hours, wages: 40 },
    { wanted: 0, planned: 0, wages: 0 },
  ]);
});

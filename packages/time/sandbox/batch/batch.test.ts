import { addDays } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import type { WorkPunchChange } from '../../src/admin-time-card/admin-time-card';
import { type PunchType, payTypes, punchTypes, serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { BatchAnswer, ManyPeopleOperations } from '../../src/many-people/records';
import { userIdOf } from '../schedules/usual';
import { dayIn } from '../wall-clock';

const { CLOCK_IN, CLOCK_OUT } = punchTypes;
const hour = 3600;
const home = { LaborLevelDetailID: 0, JobCostingDetailID: 0, LaborDistributionDetailID: 0 };

/** Opens a building company with forty employees, on a Thursday. */
function open(username = 'group', caid = 'A10140') {
  const { world, company } = signIn(username, caid);
  world.setClock('2026-03-12T12:00:00-04:00');
  const account = timeAccount(company);
  const people = world.company(caid)!.people;
  const idAt = (index: number) => userIdOf(people[index]!);
  /** Returns everything that an action could change for an employee. */
  const recordsOf = async (UserID: number) => {
    const range = { FromDate: '2026-02-10T00:00:00', ToDate: '2026-04-10T00:00:00' };
    const { TimeCard } = await account.call('ADMIN.TIMECARD.GET_TIMECARD', { UserID, ...range });
    const points = await account.call('ADMIN.TIMECARD.GET_POINTS', { UserID, ...range });
    const adjustments = await account.call('GETPAYADJUSTMENTSBYUSER', {
      EmployeeID: UserID,
      ...range,
      SortAscending: true,
      SortedColumn: 'date',
    });
    const ledger = await account.call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA',
      { TLRUserID: UserID, PayTypeID: payTypes.VACATION, TimeOffAccrualTypes: [] },
    );
    return JSON.stringify([TimeCard, points, adjustments, ledger]);
  };
  const vacationBalancesOf = async (UserIDs: number[]) => {
    const { TimeOffBalances } = await account.call('GETTIMEOFFBALANCESFORMULTIPLEEMPLOYEES', {
      UserIDs,
      PayTypeID: payTypes.VACATION,
    });
    return TimeOffBalances!;
  };
  return { account, idAt, recordsOf, vacationBalancesOf };
}
/** The indexes of some employees of the building company. */
const usualEmployee = 0;
const employeeClosedEarly = 18;
const employeeInCalculation = 21;

const punch = (TransactionLocalDateTime: string, TransactionType: PunchType): WorkPunchChange => ({
  ...home,
  TimeSlicePreId: 0,
  TransactionLocalDateTime,
  TransactionType,
  MgrNote: '',
  PunchSource: 0,
  LocationCoordinates: '',
  SupervisorApprovedIn: true,
  EmployeeApprovedIn: false,
});
const dayOff = (day: string) => ({
  ...home,
  PayTypeId: payTypes.VACATION,
  Note: 'The shop was closed.',
  SupervisorApprovedIn: true as const,
  ActualDateTimeIn: `${day}T09:00:00`,
  ActualDateTimeOut: `${day}T17:00:00`,
});

test('Adding a day off for many employees skips only those whose time cards can’t be changed', async () => {
  const { account, idAt } = open();
  const { EmployeeList: people } = await account.call('GETEMPLOYEES', {
    ShowOnlyEmployeesAssignedToForecastPolicy: false,
  });
  const closedThru = people!.find(({ UserID }) => UserID === idAt(usualEmployee))!
    .TimeCardClosedThru!;
  const day = addDays(closedThru.slice(0, 10), 1);
  const closedIds = people!
    .filter(({ TimeCardClosedThru = '' }) => `${day}T09:00:00` < TimeCardClosedThru)
    .map(({ UserID }) => UserID);
  expect(people!).toHaveLength(40);
  expect(closedIds.sort()).toEqual([employeeClosedEarly, 28, 31].map(idAt));

  const UserIDs = people!.map(({ UserID }) => UserID);
  const { Results = [] } = await account.call('ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT', {
    RequestID: '1',
    UserIDs,
    Entry: dayOff(day),
  });
  const refusedResults = Results.filter(({ Success }) => !Success);
  expect(refusedResults.map(({ UserID }) => UserID).sort()).toEqual(
    [employeeClosedEarly, employeeInCalculation, 28, 31].map(idAt),
  );
  expect(new Set(refusedResults.map(({ Message }) => Message))).toEqual(
    new Set([
      'This day is closed and can’t be changed.',
      'Their pay is being calculated right now. Try again later.',
    ]),
  );
});

type BatchOperation = Exclude<
  Extract<keyof ManyPeopleOperations, `ADMIN.BATCHACTION.${string}`>,
  `${string}.GET_${string}`
>;
const range = { StartDate: '2026-03-09', EndDate: '2026-03-11' };
const vacation = { PayTypeID: payTypes.VACATION };
const bonus = {
  PayAdjustmentID: 5,
  PayAdjustmentDate: '2026-03-10T00:00:00',
  Unit: 50,
  LLDetailIDs: [],
  LLDetailIDJC: 0,
  LLDetailIDLD: 0,
  Note: '',
};
const modifiers = {
  LaborLevelIds: [],
  LLDetailIDJC: '0',
  LLDetailIDLD: '0',
  OverridenPayRate: '31.50',
  UseHomeLaborLevels: false,
};
const nightRate = {
  ModifierID: 6,
  ModifierParam1: 1,
  ModifierDateTime1: '2026-03-12T21:30',
  ModifierDateTime2: '2026-03-12T06:00',
};
/**
 * Each action with the rest of its request. If it isn't possible for the usual employee, it also has
 * the index of another one.
 */
const actions: readonly (readonly [BatchOperation, params: object, employee?: number])[] = [
  ['ADMIN.BATCHACTION.ADD_PUNCH', { Punch: punch('2026-03-08T09:00:00', CLOCK_IN) }],
  ['ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT', { Entry: dayOff('2026-03-09') }],
  [
    'ADMIN.BATCHACTION.ADD_WORK_SHIFT',
    { Punches: [punch('2026-03-08T09:00:00', CLOCK_IN), punch('2026-03-08T11:00:00', CLOCK_OUT)] },
  ],
  [
    'ADMIN.BATCHACTION.MANAGE_MODIFIERS',
    {
      ...modifiers,
      ...range,
      ActionType: 'APPLY_MODIFIERS',
      ModifiersDetailsList: [{ ModifierID: 1 }],
    },
  ],
  [
    'ADMIN.BATCHACTION.MANAGE_MODIFIERS',
    {
      ...modifiers,
      ...range,
      ActionType: 'APPLY_MODIFIERS',
      ModifiersDetailsList: [{ ModifierID: 4, ModifierParam1: 1, ModifierParam3: 2 }],
    },
  ],
  [
    'ADMIN.BATCHACTION.MANAGE_MODIFIERS',
    {
      ...modifiers,
      ...range,
      ActionType: 'APPLY_MODIFIERS',
      ModifiersDetailsList: [nightRate],
    },
  ],
  ['ADMIN.BATCHACTION.ADD_PAYADJUSTMENT', { ...bonus, CheckExactCopy: true }],
  [
    'ADMIN.BATCHACTION.DELETE_PAYADJUSTMENT',
    { StartDate: '2026-03-01', EndDate: '2026-03-11', PayAdjustmentID: 0, Note: '' },
    1,
  ],
  ['ADMIN.BATCHACTION.DELETE_TIME_CARDS', { ...range, Note: '' }],
  [
    'ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS',
    { ActionType: 'CLOSE', EffectiveDate: '2026-03-11' },
    1,
  ],
  [
    'ADMIN.BATCHACTION.OPEN_TIMECARDS',
    { EffectiveDate: '2026-02-16', LockThisTimeCardAfterOpening: false },
  ],
  [
    'ADMIN.BATCHACTION.REASSIGN_LABOR_LEVELS',
    { ...range, ...home, JobCostingDetailID: -1, LaborLevelDetailID: -1 },
  ],
  ['ADMIN.BATCHACTION.FORECAST_TIMECARDS', { StartDate: '2026-03-13', EndDate: '2026-03-20' }, 14],
  [
    'ADMIN.BATCHACTION.ADJUST_BALANCES',
    { ...vacation, Date: '', Hours: -2.5, IsAnchorPoint: false, Note: 'By hand.' },
  ],
  [
    'ADMIN.BATCHACTION.SCHEDULE_TIMEOFF',
    {
      ...vacation,
      MgrNotes: '',
      UseDefaultStartTime: true,
      AddTimeOffRequestsItem: [
        { TimeOffRequestedDate: '2026-03-27T00:00:00Z', HoursPerDay: 8, ExceptUserIDs: [] },
      ],
    },
  ],
  [
    'ADMIN.BATCHACTION.PAUSE_ACCRUALS',
    { ...vacation, FromDate: '2026-03-16', ToDate: '2026-03-22' },
  ],
];

const cases = actions.map(([operation, params, employee = usualEmployee]) => ({
  operation,
  params,
  employee,
}));
test.each(cases)(
  '$operation changes whom it can, says why it leaves somebody out, and changes nobody twice',
  async ({ operation, params, employee }) => {
    const { account, idAt, recordsOf } = open();
    const changeable = idAt(employee);
    const busy = idAt(employeeInCalculation);
    const userIdsField = operation === 'ADMIN.BATCHACTION.MANAGE_MODIFIERS' ? 'UserIds' : 'UserIDs';
    const send = () =>
      account.call(operation, {
        ...params,
        [userIdsField]: [changeable, busy],
        RequestID: 'sent',
      } as never) as Promise<BatchAnswer>;
    const changeableBefore = await recordsOf(changeable);
    const busyBefore = await recordsOf(busy);
    const answer = await send();
    expect(answer.Results).toMatchObject([
      { UserID: changeable, Success: true },
      { UserID: busy, Success: false, Message: expect.stringContaining('Try again later.') },
    ]);
    const changedRecords = await recordsOf(changeable);
    expect(changedRecords === changeableBefore).toBe(false);
    expect((await recordsOf(busy)) === busyBefore).toBe(true);

    expect(await send()).toEqual({ ...answer, IsRepeated: true });
    expect((await recordsOf(changeable)) === changedRecords).toBe(true);
    const outcomeOf = async (RequestID: string) => {
      const { Outcome } = await account.call('ADMIN.BATCHACTION.GET_OUTCOME', { RequestID });
      return Outcome;
    };
    const outcome = await outcomeOf('sent');
    expect(outcome?.Results).toEqual(answer.Results);
    expect(await outcomeOf('never sent')).toBeUndefined();
  },
);

test('An employee gets an identical pay adjustment twice only if duplicates are allowed', async () => {
  const { account, idAt } = open();
  const addBonus = async (params: {
    RequestID: string;
    CheckExactCopy: boolean;
    UserIDs: number[];
  }) => {
    const answer = await account.call('ADMIN.BATCHACTION.ADD_PAYADJUSTMENT', {
      ...bonus,
      ...params,
    });
    return answer.Results;
  };
  const firstId = idAt(usualEmployee);
  const secondId = idAt(7);
  await addBonus({ RequestID: '1', CheckExactCopy: true, UserIDs: [firstId] });
  expect(
    await addBonus({ RequestID: '2', CheckExactCopy: true, UserIDs: [firstId, secondId] }),
  ).toMatchObject([
    { Success: false, Message: 'They already have the same pay adjustment that day.' },
    { Success: true },
  ]);
  expect(
    await addBonus({ RequestID: '3', CheckExactCopy: false, UserIDs: [firstId] }),
  ).toMatchObject([{ Success: true }]);
});

test('Batch actions don’t change a closed time card until it is reopened', async () => {
  const { account, idAt, recordsOf } = open();
  const userId = idAt(employeeClosedEarly);
  const UserIDs = [userId];
  const { EmployeeList } = await account.call('GETEMPLOYEES', {
    ShowOnlyEmployeesAssignedToForecastPolicy: false,
  });
  const employee = EmployeeList!.find(({ UserID }) => UserID === userId)!;
  const lastClosedDay = dayIn(employee.TimeCardClosedThru!);
  const days = { StartDate: addDays(lastClosedDay, -4), EndDate: lastClosedDay };
  const recordsBefore = await recordsOf(userId);
  const deleteTimeCards = (RequestID: string) =>
    account.call('ADMIN.BATCHACTION.DELETE_TIME_CARDS', { RequestID, UserIDs, ...days, Note: '' });
  expect(await deleteTimeCards('1')).toMatchObject({
    Success: false,
    Results: [{ Success: false }],
  });
  const modified = await account.call('ADMIN.BATCHACTION.MANAGE_MODIFIERS', {
    ...modifiers,
    ...days,
    ActionType: 'APPLY_MODIFIERS',
    ModifiersDetailsList: [nightRate],
    RequestID: '2',
    UserIds: UserIDs,
  });
  expect(modified.Success).toBe(false);
  expect((await recordsOf(userId)) === recordsBefore).toBe(true);

  const reprocessed = await account.call('ADMIN.BATCHACTION.REPROCESS_TIMECARDS', {
    RequestID: '5',
    UserIDs,
    ...days,
  });
  expect(reprocessed).toMatchObject({
    Success: false,
    Results: [{ Message: 'This day is closed and can’t be changed.' }],
  });

  await account.call('ADMIN.BATCHACTION.OPEN_TIMECARDS', {
    RequestID: '3',
    UserIDs,
    EffectiveDate: days.StartDate,
    LockThisTimeCardAfterOpening: true,
  });
  expect(await deleteTimeCards('4')).toMatchObject({ Success: true });
});

/** What a request repeats if it is for a single employee. */
interface SingleEmployee {
  Hours?: number;
  UserIDs?: number[];
}

test('Imported time-off hours go to the right employees, and one invalid value stops the whole import', async () => {
  const { account, idAt, vacationBalancesOf } = open();
  const userIds = [idAt(3), idAt(usualEmployee), idAt(7)];
  /** Adds the hours to the balances of the first employees, one value for each. */
  const importHours = (hours: readonly unknown[], { Hours, UserIDs = [] }: SingleEmployee = {}) =>
    account.call('SUBMITIMPORTACCRUALDATAREQUESTS', {
      BatchActionType: 'IMPORT_ACCRUAL_DATA',
      UserIDs,
      FormData: {
        ...vacation,
        FromDate: '2026-03-10T00:00:00.000Z',
        Note: '',
        ImportAccrualData: hours.map((AccrualHours, index) => ({
          UserID: userIds[index]!,
          AccrualHours: AccrualHours as number,
        })),
        ...(Hours && { Hours }),
      },
    });
  const balancesBefore = await vacationBalancesOf(userIds);
  for (const invalid of [[2, 0], [2, '3'], [2, null], [2, 1000], []])
    await expect(importHours(invalid)).rejects.toMatchObject({
      statusCode: serviceStatusCodes.INVALID_REQUEST,
    });
  // For a single employee, the request has to repeat the data in `Hours` and `UserIDs`.
  await expect(importHours([2])).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_REQUEST,
  });
  expect(await vacationBalancesOf(userIds)).toEqual(balancesBefore);

  await importHours([1.5, 2, 0.25]);
  await importHours([4], { Hours: 4, UserIDs: [userIds[0]!] });
  const balancesAfter = await vacationBalancesOf(userIds);
  const addedHours = userIds.map((id) => (balancesAfter[id]! - balancesBefore[id]!) / hour);
  expect(addedHours).toEqual([1.5 + 4, 2, 0.25]);
});

test('Supervisors can change only their own employees and can’t close time cards', async () => {
  const { account, idAt } = open('supervisor', 'A10071');
  const ownEmployee = idAt(0);
  const otherEmployee = idAt(13);
  const { EmployeeList } = await account.call('GETEMPLOYEELIST', {
    SelectedDate: '2026-03-13',
    PayTypeID: payTypes.VACATION,
    AnchorPointValidation: false,
    ReturnHomeOrgs: false,
  });
  const visibleIds = EmployeeList!.map(({ UserID }) => UserID);
  expect(visibleIds).toContain(ownEmployee);
  expect(visibleIds).not.toContain(otherEmployee);
  const { Results } = await account.call('ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT', {
    RequestID: '1',
    UserIDs: [otherEmployee],
    Entry: dayOff('2026-03-09'),
  });
  expect(Results).toMatchObject([
    { Success: false, StatusCode: serviceStatusCodes.USER_NOT_FOUND },
  ]);
  await expect(
    account.call('ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS', {
      RequestID: '2',
      UserIDs: null,
      ActionType: 'LOCK',
      EffectiveDate: '2026-03-11',
    }),
  ).rejects.toMatchObject({
    statusCode: serviceStatusCodes.ACCESS_DENIED,
  });
});

import { addDays } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import type { WorkPunchChange } from '../../src/admin-time-card/admin-time-card';
import { type PunchType, payTypes, punchTypes, statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { BatchAnswer, ManyPeopleOperations } from '../../src/many-people/records';

const { CLOCK_IN, CLOCK_OUT } = punchTypes;
const hour = 3600;
const home = { LaborLevelDetailID: 0, JobCostingDetailID: 0, LaborDistributionDetailID: 0 };

/** Opens a building company with forty employees, on a Thursday. */
function open(username = 'group', caid = 'A10140') {
  const { world, company } = signIn(username, caid);
  world.setClock('2026-03-12T12:00:00-04:00');
  const account = timeAccount(company);
  const first = world.company(caid)!.people.length === 40 ? 151_000 : 1000;
  const idAt = (place: number) => first + place;
  /** Returns everything that an action could change for an employee. */
  const standing = async (UserID: number) => {
    const FromDate = '2026-02-10T00:00:00';
    const ToDate = '2026-04-10T00:00:00';
    const { TimeCard } = await account.call('ADMIN.TIMECARD.GET_TIMECARD', {
      UserID,
      FromDate,
      ToDate,
    });
    const points = await account.call('ADMIN.TIMECARD.GET_POINTS', { UserID, FromDate, ToDate });
    const range = {
      EmployeeID: UserID,
      FromDate,
      ToDate,
      SortAscending: true,
      SortedColumn: 'date',
    } as const;
    const adjustments = await account.call('GETPAYADJUSTMENTSBYUSER', range);
    const asked = { TLRUserID: UserID, PayTypeID: payTypes.VACATION, TimeOffAccrualTypes: [] };
    const ledger = await account.call(
      'ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA',
      asked,
    );
    return JSON.stringify([TimeCard, points, adjustments, ledger]);
  };
  const balancesOf = async (...UserIDs: number[]) =>
    (
      await account.call('GETTIMEOFFBALANCESFORMULTIPLEEMPLOYEES', {
        UserIDs,
        PayTypeID: payTypes.VACATION,
      })
    ).TimeOffBalances;
  return { world, account, idAt, standing, balancesOf };
}
const usual = 0;
const closedEarly = 18;
const busy = 21;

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
  const closedThru = people!.find(({ UserID }) => UserID === idAt(usual))!.TimeCardClosedThru!;
  const day = addDays(closedThru.slice(0, 10), 1);
  const shut = people!
    .filter(({ TimeCardClosedThru = '' }) => `${day}T09:00:00` < TimeCardClosedThru)
    .map(({ UserID }) => UserID);
  expect(people!).toHaveLength(40);
  expect(shut.sort()).toEqual([18, 28, 31].map(idAt));

  const UserIDs = people!.map(({ UserID }) => UserID);
  const { Results = [] } = await account.call('ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT', {
    RequestID: '1',
    UserIDs,
    Entry: dayOff(day),
  });
  const refused = Results.filter(({ Success }) => !Success);
  expect([...refused.map(({ UserID }) => UserID)].sort()).toEqual([18, busy, 28, 31].map(idAt));
  expect(new Set(refused.map(({ Message }) => Message))).toEqual(
    new Set([
      'This day is closed and can’t be changed.',
      'Their pay is being calculated right now. Try again later.',
    ]),
  );
});

type Submit = Exclude<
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
const night = {
  ModifierParam1: 1,
  ModifierDateTime1: '2026-03-12T21:30',
  ModifierDateTime2: '2026-03-12T06:00',
};
/**
 * Each action with the rest of its request. Some also have the index of an employee for whom the
 * action is possible.
 */
const submits: readonly (readonly [Submit, object, place?: number])[] = [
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
      ModifiersDetailsList: [{ ModifierID: 6, ...night }],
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

const rows = submits.map(([submit, params, place = usual]) => ({ submit, params, place }));
test.each(rows)(
  '$submit changes whom it can, says why it leaves somebody out, and changes nobody twice',
  async ({ submit, params, place }) => {
    const { account, idAt, standing } = open();
    const one = idAt(place);
    const other = idAt(busy);
    const people =
      submit === 'ADMIN.BATCHACTION.MANAGE_MODIFIERS'
        ? { UserIds: [one, other] }
        : { UserIDs: [one, other] };
    const send = () =>
      account.call(submit, {
        ...params,
        ...people,
        RequestID: 'once',
      } as never) as Promise<BatchAnswer>;
    const before = [await standing(one), await standing(other)];
    const answer = await send();
    expect(answer.Results).toMatchObject([
      { UserID: one, Success: true },
      { UserID: other, Success: false, Message: expect.stringContaining('Try again later.') },
    ]);
    const after = [await standing(one), await standing(other)];
    expect(after[0] === before[0]).toBe(false);
    expect(after[1] === before[1]).toBe(true);

    expect(await send()).toEqual({ ...answer, IsRepeated: true });
    expect(await standing(one)).toBe(after[0]);
    const outcome = async (RequestID: string) =>
      (await account.call('ADMIN.BATCHACTION.GET_OUTCOME', { RequestID })).Outcome;
    expect((await outcome('once'))?.Results).toEqual(answer.Results);
    expect(await outcome('lost')).toBeUndefined();
  },
);

test('An employee gets an identical pay adjustment twice only if duplicates are allowed', async () => {
  const { account, idAt } = open();
  const add = (RequestID: string, CheckExactCopy: boolean, ...places: number[]) =>
    account.call('ADMIN.BATCHACTION.ADD_PAYADJUSTMENT', {
      ...bonus,
      RequestID,
      CheckExactCopy,
      UserIDs: places.map(idAt),
    });
  await add('1', true, usual);
  expect((await add('2', true, usual, 7)).Results).toMatchObject([
    { Success: false, Message: 'They already have the same pay adjustment that day.' },
    { Success: true },
  ]);
  expect((await add('3', false, usual)).Results).toMatchObject([{ Success: true }]);
});

test('Batch actions don’t change a closed time card until it is reopened', async () => {
  const { account, idAt, standing } = open();
  const UserIDs = [idAt(closedEarly)];
  const { EmployeeList } = await account.call('GETEMPLOYEES', {
    ShowOnlyEmployeesAssignedToForecastPolicy: false,
  });
  const day = EmployeeList!
    .find(({ UserID }) => UserID === UserIDs[0])!
    .TimeCardClosedThru!.slice(0, 10);
  const days = { StartDate: addDays(day, -4), EndDate: day };
  const before = await standing(UserIDs[0]!);
  const remove = (RequestID: string) =>
    account.call('ADMIN.BATCHACTION.DELETE_TIME_CARDS', { RequestID, UserIDs, ...days, Note: '' });
  expect(await remove('1')).toMatchObject({ Success: false, Results: [{ Success: false }] });
  const rate = {
    ...modifiers,
    ...days,
    ActionType: 'APPLY_MODIFIERS',
    ModifiersDetailsList: [{ ModifierID: 6, ...night }],
  } as const;
  const modified = await account.call('ADMIN.BATCHACTION.MANAGE_MODIFIERS', {
    ...rate,
    RequestID: '2',
    UserIds: UserIDs,
  });
  expect(modified.Success).toBe(false);
  expect((await standing(UserIDs[0]!)) === before).toBe(true);

  const anew = await account.call('ADMIN.BATCHACTION.REPROCESS_TIMECARDS', {
    RequestID: '5',
    UserIDs,
    ...days,
  });
  expect(anew).toMatchObject({
    Success: false,
    Results: [{ Message: 'This day is closed and can’t be changed.' }],
  });

  const opened = {
    RequestID: '3',
    UserIDs,
    EffectiveDate: days.StartDate,
    LockThisTimeCardAfterOpening: true,
  };
  await account.call('ADMIN.BATCHACTION.OPEN_TIMECARDS', opened);
  expect(await remove('4')).toMatchObject({ Success: true });
});

test('Imported time-off hours go to the right employees, and one invalid value stops the whole import', async () => {
  const { account, idAt, balancesOf } = open();
  const ids = [idAt(3), idAt(usual), idAt(7)] as const;
  const submit = (hours: readonly unknown[], single = {}, UserIDs: number[] = []) =>
    account.call('SUBMITIMPORTACCRUALDATAREQUESTS', {
      BatchActionType: 'IMPORT_ACCRUAL_DATA',
      UserIDs,
      FormData: {
        ...vacation,
        FromDate: '2026-03-10T00:00:00.000Z',
        Note: '',
        ImportAccrualData: hours.map((AccrualHours, index) => ({
          UserID: ids[index]!,
          AccrualHours: AccrualHours as number,
        })),
        ...single,
      },
    });
  const before = await balancesOf(...ids);
  for (const wrong of [[2, 0], [2, '3'], [2, null], [2, 1000], []])
    await expect(submit(wrong)).rejects.toMatchObject({ statusCode: statusCodes.INVALID_REQUEST });
  // For a single employee, the request has to repeat the data in `Hours` and `UserIDs`.
  await expect(submit([2])).rejects.toMatchObject({ statusCode: statusCodes.INVALID_REQUEST });
  expect(await balancesOf(...ids)).toEqual(before);

  await submit([1.5, 2, 0.25]);
  await submit([4], { Hours: 4 }, [ids[0]]);
  const gained = Object.entries((await balancesOf(...ids))!).map(([id, seconds]) => [
    Number(id),
    (seconds - before![Number(id)]!) / hour,
  ]);
  expect(new Map(gained as [number, number][])).toEqual(
    new Map([
      [ids[0], 5.5],
      [ids[1], 2],
      [ids[2], 0.25],
    ]),
  );
});

test('Supervisors can change only their own employees and can’t close time cards', async () => {
  const { account, idAt } = open('supervisor', 'A10071');
  const asked = {
    SelectedDate: '2026-03-13',
    PayTypeID: payTypes.VACATION,
    AnchorPointValidation: false,
    ReturnHomeOrgs: false,
  };
  const { EmployeeList: mine } = await account.call('GETEMPLOYEELIST', asked);
  expect([0, 13].map((place) => mine!.some(({ UserID }) => UserID === idAt(place)))).toEqual([
    true,
    false,
  ]);
  const { Results } = await account.call('ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT', {
    RequestID: '1',
    UserIDs: [idAt(13)],
    Entry: dayOff('2026-03-09'),
  });
  expect(Results).toMatchObject([{ Success: false, StatusCode: statusCodes.USER_NOT_FOUND }]);
  const closing = {
    RequestID: '2',
    UserIDs: null,
    ActionType: 'LOCK',
    EffectiveDate: '2026-03-11',
  } as const;
  await expect(
    account.call('ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS', closing),
  ).rejects.toMatchObject({
    statusCode: statusCodes.ACCESS_DENIED,
  });
});

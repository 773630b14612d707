import { BigDecimal } from '@vandrel/framework/big-decimal';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { bookingOf, nothingChosen } from '../../src/labor-levels/labor-levels';
import type {
  NewPersonAdjustment,
  PersonAdjustment,
} from '../../src/pay-adjustments/person-adjustments';
import { userIdOf } from '../schedules/usual';
import { dayIn, midnight } from '../wall-clock';
import { adjustmentsOf } from './own';

const mileage = 1;
const allowance = 2;
const onCall = 3;
const deduction = 4;
const paidOut = 6;

function open(username: string) {
  const page = signIn(username);
  page.world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(page.company);
  const book = page.world.book('time', page.company.caid);
  const EmployeeID = userIdOf(book.person('Dubois'));
  const list = (FromDate = '2026-03-01', ToDate = '2026-03-14') =>
    account.call('GETPAYADJUSTMENTSBYUSER', {
      EmployeeID,
      FromDate: midnight(FromDate),
      ToDate: midnight(ToDate),
      SortAscending: true,
      SortedColumn: 'date',
    });
  const add = (
    PayAdjustmentID: number,
    Unit: number,
    day: string,
    more: Partial<NewPersonAdjustment> = {},
  ) =>
    account.call('ADDPAYADJUSTMENTDATA', {
      EmployeeID,
      PayAdjustmentID,
      Unit,
      PayAdjustmentDate: midnight(day),
      Note: '',
      LLDetailIDs: [],
      LLDetailIDJC: 0,
      LLDetailIDLD: 0,
      CopyDates: [],
      CheckExactCopy: true,
      ...more,
    });
  const change = (row: PersonAdjustment, Unit: number, PayAdjustmentID = row.PayAdjustmentID) => {
    const organization = Object.fromEntries(
      Array.from({ length: 11 }, (_, index) => [`LLDetailID${index + 1}`, 0]),
    );
    return account.call('UPDATEPAYADJUSTMENTDATAV2', {
      UserId: EmployeeID,
      PayAdjustmentDataID: row.PayAdjustmentDataID,
      MgrApproved: false,
      Note: '',
      CheckExactCopy: true,
      UseExtendedCheck: true,
      UseEnhancedValidation: true,
      CopyDates: [],
      PayAdjustmentDataModel: {
        ...(organization as any),
        PayAdjustmentID,
        PayAdjustmentDate: row.PayAdjustmentDate,
        Unit,
        JCDetailID: 0,
        LDDetailID: 0,
      },
    });
  };
  return { ...page, account, book, EmployeeID, list, add, change };
}

test('A pay adjustment is copied to all open days, and an identical one needs confirmation', async () => {
  const { add, list } = open('admin');
  const CopyDates = ['2026-03-10', '2026-02-01', '2026-03-11', '2026-03-09'];
  const { CopyResult } = await add(mileage, 41.5, '2026-03-09', { CopyDates });
  expect(CopyResult!.map(({ Date: day, Success }) => [dayIn(day), Success])).toEqual([
    ['2026-02-01', false],
    ['2026-03-10', true],
    ['2026-03-11', true],
  ]);
  const { PayAdjustments, OverviewTotals } = await list();
  expect(PayAdjustments!.map(({ Total }) => Total)).toEqual([30.09, 30.09, 30.09]);
  expect(OverviewTotals).toEqual([
    { PayAdjustmentID: 1, PayAdjustmentType: 'Mileage', Total: 90.27 },
  ]);

  const again = { CopyDates: ['2026-03-11'] };
  await expect(add(mileage, 41.5, '2026-03-12', again)).rejects.toMatchObject({
    statusCode: statusCodes.PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND,
  });
  expect((await list()).PayAdjustments!.length).toBe(3);
  await add(mileage, 41.5, '2026-03-12', { ...again, CheckExactCopy: false });
  expect((await list()).PayAdjustments!.length).toBe(5);
});

test.each<
  [what: string, type: number | undefined, units: number, day: string, total: number | undefined]
>([
  ['an amount, halves up', allowance, 10.005, '2026-03-09', 10.01],
  ['what is taken off', deduction, 12.5, '2026-03-09', -12.5],
  ['hours up to the limit of a day', onCall, 8, '2026-03-09', 182],
  ['more of them', onCall, 8.5, '2026-03-09', undefined],
  ['nothing', allowance, 0, '2026-03-09', undefined],
  ['a type that is not there yet', 5, 100, '2026-02-27', undefined],
  ['a closed day', allowance, 10, '2026-02-10', undefined],
])('Adds or refuses a pay adjustment: %s', async (_, type, units, day, total) => {
  const { add, list } = open('admin');
  const added = add(type!, units, day);
  if (total === undefined)
    await expect(added).rejects.toMatchObject({
      messageGroup: { messages: [{ messageText: expect.any(String) }] },
    });
  else await added;
  expect((await list()).PayAdjustments!.map(({ Total }) => Total)).toEqual(
    total === undefined ? [] : [total],
  );
});

test('The daily limit of a pay adjustment applies to employees’ entries and to corrections', async () => {
  const { account, EmployeeID: userId, add, list } = open('admin');
  await add(onCall, 6, '2026-03-09');
  const { PayAdjustmentDataID: payAdjustmentDataID, HashCode } = (await list()).PayAdjustments![0]!;
  const correct = (Unit: number) =>
    account.call('ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA', {
      userId,
      payAdjustmentDataID,
      HashCode,
      Unit,
    });
  await expect(correct(8.5)).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: 'That’s over the limit for one day.' }] },
  });
  await correct(8);

  const own = open('employee').account;
  const enter = (Unit: number) =>
    own.value('EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA', {
      ...{
        PayAdjustmentID: onCall,
        PayAdjustmentDate: midnight('2026-03-09'),
        Unit: new BigDecimal(Unit),
        Notes: '',
      },
      ...bookingOf(nothingChosen, undefined),
    });
  await enter(6);
  await expect(enter(3)).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: 'That’s over the limit for one day.' }] },
  });
});

test('A mileage adjustment includes its route, which matches the paid distance', async () => {
  const { account, book } = open('admin');
  const { PayAdjustments: rows } = await account.call('GETPAYADJUSTMENTSBYUSER', {
    EmployeeID: userIdOf(book.people.find(({ job }) => job === 'Driver')!),
    FromDate: midnight('2026-03-09'),
    ToDate: midnight('2026-03-09'),
    SortAscending: true,
    SortedColumn: 'date',
  });
  const [{ LocationDetail, Unit, Rate, Total }] = rows as [PersonAdjustment];
  expect(LocationDetail!.Route!.reduce((sum, { Distance }) => sum + Distance, 0)).toEqual(Unit);
  expect(Total).toEqual(Unit! * Rate!);
});

test('Acknowledging adjustments skips one that has changed since and accepts the others', async () => {
  const { account, EmployeeID, add, list, change } = open('admin');
  await add(mileage, 10, '2026-03-09', { CopyDates: ['2026-03-10'] });
  const seen = (await list()).PayAdjustments!;
  await change(seen[0]!, 12);
  const { PayAdjustments: results } = await account.call('ACKNOWLEDGEPAYADJUSTMENTS', {
    EmployeeID,
    PayAdjustments: seen,
  });
  expect(results!.map(({ StatusCode }) => StatusCode)).toEqual([
    statusCodes.FAILED_HASH_CHECK,
    statusCodes.SUCCESS,
  ]);
  expect((await list()).PayAdjustments!.map(({ IsAcknowledged }) => IsAcknowledged)).toEqual([
    false,
    true,
  ]);

  const { PayAdjustmentHistory: history } = await account.call(
    'ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY',
    {
      UserID: EmployeeID,
      PayAdjustmentDataID: seen[0]!.PayAdjustmentDataID,
    },
  );
  const amounts = history!.map(({ AuditData }) => [
    AuditData!.DataBeforeAction!.Amount,
    AuditData!.DataAfterAction!.Amount,
  ]);
  expect(amounts).toEqual([
    [7.25, 8.7],
    [undefined, 7.25],
  ]);
});

test('A user who may not see pay gets no rates or amounts, and doesn’t overwrite them', async () => {
  const { account, EmployeeID, add, list, change } = open('advisor');
  await add(mileage, 10, '2026-03-09');
  await add(allowance, 25, '2026-03-10');
  const rows = (await list()).PayAdjustments!;
  expect(rows.map(({ Unit, Rate, Total }) => [Unit, Rate, Total])).toEqual([
    [10, undefined, undefined],
    [undefined, undefined, undefined],
  ]);
  const { PayAdjustmentHistory } = await account.call('ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY', {
    UserID: EmployeeID,
    PayAdjustmentDataID: rows[1]!.PayAdjustmentDataID,
  });
  const { Unit, PayPerUnit, Amount } = PayAdjustmentHistory![0]!.AuditData!.DataAfterAction!;
  expect(Unit).toBe(undefined);
  expect(PayPerUnit).toBe(undefined);
  expect(Amount).toBe(undefined);
  await expect(change(rows[1]!, 1)).rejects.toMatchObject({
    statusCode: statusCodes.ACCESS_DENIED,
  });
});

test('Paid-out time off is deducted from the balance, and returned when the payout is deleted', async () => {
  const { account, EmployeeID, add, list } = open('admin');
  const balance = async () => {
    const { PayAdjustments } = await account.call('GETUSERPAYADJUSTMENTTYPESBYDATE', {
      EmployeeID,
      Date: midnight('2026-03-12'),
    });
    return PayAdjustments!.find(({ IsBuyout }) => IsBuyout)!.BuyOutTypes![0]!;
  };
  const { PayTypeID: PayTypeId, ProjectedBalance: before } = await balance();
  await add(paidOut, 4, '2026-03-12', { PayTypeId });
  const [row] = (await list()).PayAdjustments!;
  expect(row!.IsBuyout).toBe(true);
  expect((await balance()).ProjectedBalance).toEqual(before! - 4 * 3600);
  await account.call('DELETEPAYADJUSTMENTDATA', {
    EmployeeID,
    PayAdjustmentDataID: row!.PayAdjustmentDataID,
    Note: '',
  });
  expect((await balance()).ProjectedBalance).toBe(before);
});

test('A trip submitted after its day was locked is paid in the current pay period', async () => {
  const { world } = signIn('employee');
  world.setClock('2026-03-15T16:00:00-04:00');
  const account = timeAccount();
  const at = {
    Address: '40 Main Street',
    Latitude: 39.957,
    Longitude: -82.999,
    Accuracy: 10,
    SourceType: 0,
  };
  const MileageCalculationDataID = (await account.value('EMPLOYEE.MILEAGECALCULATOR.START_TRIP', {
    ...at,
    Distance: 0,
  }))!;
  await account.value('EMPLOYEE.MILEAGECALCULATOR.END_TRIP', {
    ...at,
    Distance: 12,
    MileageCalculationDataID,
  });
  world.setClock('2026-04-01T16:00:00-04:00');
  const details = {
    PayAdjustmentID: 1,
    Notes: '',
    LaborLevelDetailID: 0,
    JobCostingDetailID: 0,
    LaborDistributionDetailID: 0,
  };
  await account.value('EMPLOYEE.MILEAGECALCULATOR.SUBMIT_TRIP', {
    MileageCalculationDataID,
    ...details,
  });
  const book = world.book('time', 'A10071');
  const paid = adjustmentsOf(book.people[0]!, book).findLast(
    ({ PayAdjustmentID }) => PayAdjustmentID === 1,
  );
  expect(paid?.PayAdjustmentDate).toBe('2026-04-01T00:00:00');
  expect(paid?.Amount).toBe(8.7);
  await account.value('EMPLOYEE.MILEAGECALCULATOR.START_TRIP', { ...at, Distance: 0 });
});

import { BigDecimal } from '@vandrel/framework/big-decimal';
import { sumBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { bookingOf, nothingChosen } from '../../src/labor-levels/labor-levels';
import type {
  NewPersonAdjustment,
  PersonAdjustment,
} from '../../src/pay-adjustments/person-adjustments';
import { userIdOf } from '../schedules/usual';
import { dayIn, midnightWallClock } from '../wall-clock';
import { adjustmentsOf } from './own';

const mileage = 1;
const allowance = 2;
const onCall = 3;
const deduction = 4;
const bonus = 5;
const timeOffPayout = 6;
const refused = { messageGroup: { messages: [{ messageText: expect.any(String) }] } };
const overDailyLimit = {
  messageGroup: { messages: [{ messageText: 'That’s over the limit for one day.' }] },
};

function open(username: string) {
  const page = signIn(username);
  page.world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(page.company);
  const book = page.world.book('time', page.company.caid);
  const EmployeeID = userIdOf(book.person('Dubois'));
  const listWithTotals = () =>
    account.call('GETPAYADJUSTMENTSBYUSER', {
      EmployeeID,
      FromDate: '2026-03-01T00:00:00',
      ToDate: '2026-03-14T00:00:00',
      SortAscending: true,
      SortedColumn: 'date',
    });
  const list = async () => {
    const { PayAdjustments } = await listWithTotals();
    return PayAdjustments!;
  };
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
      PayAdjustmentDate: midnightWallClock(day),
      Note: '',
      LLDetailIDs: [],
      LLDetailIDJC: 0,
      LLDetailIDLD: 0,
      CopyDates: [],
      CheckExactCopy: true,
      ...more,
    });
  const changeUnits = (row: PersonAdjustment, Unit: number) => {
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
        PayAdjustmentID: row.PayAdjustmentID,
        PayAdjustmentDate: row.PayAdjustmentDate,
        Unit,
        JCDetailID: 0,
        LDDetailID: 0,
      },
    });
  };
  return { account, book, EmployeeID, list, listWithTotals, add, changeUnits };
}

test('A pay adjustment is copied to all open days, and an identical one needs confirmation', async () => {
  const { add, list, listWithTotals } = open('admin');
  const CopyDates = ['2026-03-10', '2026-02-01', '2026-03-11', '2026-03-09'];
  const { CopyResult } = await add(mileage, 41.5, '2026-03-09', { CopyDates });
  expect(CopyResult!.map(({ Date: day, Success }) => [dayIn(day), Success])).toEqual([
    ['2026-02-01', false],
    ['2026-03-10', true],
    ['2026-03-11', true],
  ]);
  const { PayAdjustments, OverviewTotals } = await listWithTotals();
  expect(PayAdjustments!.map(({ Total }) => Total)).toEqual([30.09, 30.09, 30.09]);
  expect(OverviewTotals).toEqual([
    { PayAdjustmentID: 1, PayAdjustmentType: 'Mileage', Total: 90.27 },
  ]);

  const dayWithSameAdjustment = { CopyDates: ['2026-03-11'] };
  await expect(add(mileage, 41.5, '2026-03-12', dayWithSameAdjustment)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND,
  });
  expect(await list()).toHaveLength(3);
  await add(mileage, 41.5, '2026-03-12', { ...dayWithSameAdjustment, CheckExactCopy: false });
  expect(await list()).toHaveLength(5);
});

test.each([
  { what: 'An amount is rounded half up', type: allowance, units: 10.005, total: 10.01 },
  { what: 'A deduction has a negative total', type: deduction, units: 12.5, total: -12.5 },
  { what: 'Hours can reach their daily limit', type: onCall, units: 8, total: 182 },
])('$what', async ({ type, units, total }) => {
  const { add, list } = open('admin');
  await add(type, units, '2026-03-09');
  const adjustments = await list();
  expect(adjustments.map(({ Total }) => Total)).toEqual([total]);
});

test.each([
  { what: 'over its daily limit', type: onCall, units: 8.5, day: '2026-03-09' },
  { what: 'of zero', type: allowance, units: 0, day: '2026-03-09' },
  { what: 'whose type doesn’t exist yet', type: bonus, units: 100, day: '2026-02-27' },
  { what: 'on a closed day', type: allowance, units: 10, day: '2026-02-10' },
])('Refuses a pay adjustment $what', async ({ type, units, day }) => {
  const { add, list } = open('admin');
  await expect(add(type, units, day)).rejects.toMatchObject(refused);
  expect(await list()).toEqual([]);
});

test('The daily limit of a pay adjustment applies to employees’ entries and to corrections', async () => {
  const { account, EmployeeID: userId, add, list } = open('admin');
  await add(onCall, 6, '2026-03-09');
  const [adjustment] = await list();
  const correct = (Unit: number) =>
    account.call('ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA', {
      userId,
      payAdjustmentDataID: adjustment!.PayAdjustmentDataID,
      HashCode: adjustment!.HashCode,
      Unit,
    });
  await expect(correct(8.5)).rejects.toMatchObject(overDailyLimit);
  await correct(8);

  const { account: employeeAccount } = open('employee');
  const enterAsEmployee = (Unit: number) =>
    employeeAccount.value('EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA', {
      PayAdjustmentID: onCall,
      PayAdjustmentDate: midnightWallClock('2026-03-09'),
      Unit: new BigDecimal(Unit),
      Notes: '',
      ...bookingOf(nothingChosen, undefined),
    });
  await enterAsEmployee(6);
  await expect(enterAsEmployee(3)).rejects.toMatchObject(overDailyLimit);
});

test('A mileage adjustment includes its route, which matches the paid distance', async () => {
  const { account, book } = open('admin');
  const driver = book.people.find(({ job }) => job === 'Driver')!;
  const { PayAdjustments } = await account.call('GETPAYADJUSTMENTSBYUSER', {
    EmployeeID: userIdOf(driver),
    FromDate: midnightWallClock('2026-03-09'),
    ToDate: midnightWallClock('2026-03-09'),
    SortAscending: true,
    SortedColumn: 'date',
  });
  const { LocationDetail, Unit, Rate, Total } = PayAdjustments![0]!;
  expect(sumBy(LocationDetail!.Route!, ({ Distance }) => Distance)).toEqual(Unit);
  expect(Total).toEqual(Unit! * Rate!);
});

test('Acknowledging adjustments skips one that has changed since and accepts the others', async () => {
  const { account, EmployeeID, add, list, changeUnits } = open('admin');
  await add(mileage, 10, '2026-03-09', { CopyDates: ['2026-03-10'] });
  const loadedAdjustments = await list();
  await changeUnits(loadedAdjustments[0]!, 12);
  const { PayAdjustments: results } = await account.call('ACKNOWLEDGEPAYADJUSTMENTS', {
    EmployeeID,
    PayAdjustments: loadedAdjustments,
  });
  expect(results!.map(({ StatusCode }) => StatusCode)).toEqual([
    serviceStatusCodes.FAILED_HASH_CHECK,
    serviceStatusCodes.SUCCESS,
  ]);
  const adjustments = await list();
  expect(adjustments.map(({ IsAcknowledged }) => IsAcknowledged)).toEqual([false, true]);

  const { PayAdjustmentHistory: history } = await account.call(
    'ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY',
    {
      UserID: EmployeeID,
      PayAdjustmentDataID: loadedAdjustments[0]!.PayAdjustmentDataID,
    },
  );
  const amountsBeforeAndAfter = history!.map(({ AuditData }) => [
    AuditData!.DataBeforeAction!.Amount,
    AuditData!.DataAfterAction!.Amount,
  ]);
  expect(amountsBeforeAndAfter).toEqual([
    [7.25, 8.7],
    [undefined, 7.25],
  ]);
});

test('A user who may not see pay gets no rates or amounts, and doesn’t overwrite them', async () => {
  const { account, EmployeeID, add, list, changeUnits } = open('advisor');
  await add(mileage, 10, '2026-03-09');
  await add(allowance, 25, '2026-03-10');
  const [mileageRow, allowanceRow] = await list();
  expect(mileageRow!.Unit).toBe(10);
  expect(mileageRow!.Rate).toBeUndefined();
  expect(mileageRow!.Total).toBeUndefined();
  // The units of an allowance are its amount.
  expect(allowanceRow!.Unit).toBeUndefined();
  expect(allowanceRow!.Rate).toBeUndefined();
  expect(allowanceRow!.Total).toBeUndefined();
  const { PayAdjustmentHistory } = await account.call('ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY', {
    UserID: EmployeeID,
    PayAdjustmentDataID: allowanceRow!.PayAdjustmentDataID,
  });
  const { Unit, PayPerUnit, Amount } = PayAdjustmentHistory![0]!.AuditData!.DataAfterAction!;
  expect(Unit).toBe(undefined);
  expect(PayPerUnit).toBe(undefined);
  expect(Amount).toBe(undefined);
  await expect(changeUnits(allowanceRow!, 1)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.ACCESS_DENIED,
  });
});

test('Paid-out time off is deducted from the balance, and returned when the payout is deleted', async () => {
  const { account, EmployeeID, add, list } = open('admin');
  const vacationBalance = async () => {
    const { PayAdjustments } = await account.call('GETUSERPAYADJUSTMENTTYPESBYDATE', {
      EmployeeID,
      Date: midnightWallClock('2026-03-12'),
    });
    const payout = PayAdjustments!.find(({ IsBuyout }) => IsBuyout);
    return payout!.BuyOutTypes![0]!;
  };
  const balanceBefore = await vacationBalance();
  await add(timeOffPayout, 4, '2026-03-12', { PayTypeId: balanceBefore.PayTypeID });
  const [payout] = await list();
  expect(payout!.IsBuyout).toBe(true);
  const afterPayout = await vacationBalance();
  expect(afterPayout.ProjectedBalance).toEqual(balanceBefore.ProjectedBalance! - 4 * 3600);
  await account.call('DELETEPAYADJUSTMENTDATA', {
    EmployeeID,
    PayAdjustmentDataID: payout!.PayAdjustmentDataID,
    Note: '',
  });
  expect(await vacationBalance()).toEqual(balanceBefore);
});

test('A trip submitted after its day was locked is paid in the current pay period', async () => {
  const { world } = signIn('employee');
  world.setClock('2026-03-15T16:00:00-04:00');
  const account = timeAccount();
  const location = {
    Address: '40 Main Street',
    Latitude: 39.957,
    Longitude: -82.999,
    Accuracy: 10,
    SourceType: 0,
  };
  const startTrip = () =>
    account.value('EMPLOYEE.MILEAGECALCULATOR.START_TRIP', { ...location, Distance: 0 });
  const tripId = await startTrip();
  await account.value('EMPLOYEE.MILEAGECALCULATOR.END_TRIP', {
    ...location,
    Distance: 12,
    MileageCalculationDataID: tripId!,
  });
  world.setClock('2026-04-01T16:00:00-04:00');
  await account.value('EMPLOYEE.MILEAGECALCULATOR.SUBMIT_TRIP', {
    MileageCalculationDataID: tripId!,
    PayAdjustmentID: mileage,
    Notes: '',
    LaborLevelDetailID: 0,
    JobCostingDetailID: 0,
    LaborDistributionDetailID: 0,
  });
  const book = world.book('time', 'A10071');
  const paidTrip = adjustmentsOf(book.people[0]!, book).findLast(
    ({ PayAdjustmentID }) => PayAdjustmentID === mileage,
  );
  expect(paidTrip?.PayAdjustmentDate).toBe('2026-04-01T00:00:00');
  expect(paidTrip?.Amount).toBe(8.7);
  // The submitted trip doesn't prevent a new one.
  await startTrip();
});

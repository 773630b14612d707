import { sum, sumBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { compTimeStatuses, punchTypes, unassigned } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { timeCardRangeOf } from '../../src/time-cards/time-cards';
import { addCompTimeToBalance, compTimeRequests, type StoredCompTime } from '../time-off/comp-time';
import { timeOffTypes } from '../time-off/ledger';
import { bookedPunchOf, timeCardShiftsBetween, workedDaysBetween } from './worked-stretches';

const range = {
  StartDate: '2026-03-11T00:00:00',
  EndDate: '2026-03-11T00:00:00',
  DateNavigation: 0 as const,
  DefaultPeriodType: 1 as const,
};
const rules = {
  PayrollPolicyID: 1,
  PayPeriodType: 2,
  WorkWeekStartDay: 0,
  PayrollPolicyStartDate: '',
  PayrollPolicyEndDate: '',
};

test('An added missing punch counts on the time card, and one at an impossible time is refused', async () => {
  const { world, company } = signIn('employee');
  world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(company);
  const loadDays = async () => {
    const card = await account.call('EMPLOYEE.TIMECARD.GET_TIMECARDS', { ...rules, ...range });
    return timeCardRangeOf(card).days;
  };
  const daysBefore = await loadDays();
  const { day, shifts, total } = daysBefore.find(({ state }) => state === 'error')!;
  const addPunch = (time: string) => {
    const punch = {
      TransactionLocalDateTime: `${day}T${time}:00`,
      TransactionType: '3',
      EmployeeNote: '',
    };
    return account.call('EMPLOYEE.PUNCH.ADD_MISSING_PUNCH', { MissingPunches: [punch] });
  };
  // This is before her last punch of the day, so it can't be the missing one.
  await expect(addPunch('05:00')).rejects.toThrow();
  await addPunch('13:00');
  const daysAfter = await loadDays();
  const completeDay = daysAfter.find((one) => one.day === day)!;
  const lastShiftStart = Date.parse(`${shifts.at(-1)!.ActualDateTimeIn}Z`);
  const lastShiftEnd = Date.parse(`${day}T13:00:00Z`);
  expect(completeDay.total - total).toBe((lastShiftEnd - lastShiftStart) / 1000);
  const shiftTotals = await account.rows('EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS', {
    StartDateTime: `${day}T00:00:00Z`,
    EndDateTime: `${day}T00:00:00Z`,
  });
  expect(sum(shiftTotals)).toBe(completeDay.total);
});

test('An employee can correct a transfer to the wrong department by entering the same minute again', async () => {
  const { world, company } = signIn('employee');
  world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(company);
  const transfer = (LaborLevelDetailID: number) =>
    account.call('EMPLOYEE.PUNCH.ADD_PUNCH', {
      TransactionType: punchTypes.TRANSFER,
      EmployeeNote: '',
      LaborLevelDetailID,
      JobCostingDetailID: unassigned,
      LaborDistributionDetailID: unassigned,
      IsMobileDevice: false,
      LocationCoordinates: '0,0,0',
      PunchPromptAnswers: null,
      PostShiftTransactionDatetime: '2026-03-11T10:00:00.000Z',
    });
  const shop = 113;
  const office = 114;
  await transfer(shop);
  await transfer(office);
  const book = world.book('time', company.caid);
  const person = book.person('Alvarez');
  const [day] = workedDaysBetween(person, book, '2026-03-11', '2026-03-11');
  const { LaborLevelDetailID: home } = book.laborLevels.defaultPlaceOf(person);
  const departments = day!.worked.map(({ stretch }) => bookedPunchOf(stretch).LaborLevelDetailID);
  expect(departments).toEqual([home, office, office]);
});

test('Overtime converted to time off isn’t offered again, and is lost if a manager deletes the overtime', async () => {
  const { world, company } = signIn('employee');
  world.setClock('2026-03-12T15:00:00-04:00');
  const book = world.book('time', company.caid);
  const person = book.person('Alvarez');
  const from = '2026-02-16';
  const to = '2026-03-01';
  const overtime = async () => {
    const card = await timeAccount(company).call('EMPLOYEE.TIMECARD.GET_TIMECARDS', {
      ...range,
      StartDate: from,
      EndDate: to,
    });
    return timeCardRangeOf(card).totals.ot;
  };
  const vacationBalance = () => book.timeOff.balance(person, timeOffTypes[0]!, book.today);
  const overtimeBefore = await overtime();
  const balanceBefore = vacationBalance();
  expect(overtimeBefore).toBeGreaterThan(0);
  const request = {
    weid: person.weid,
    from,
    to,
    StatusType: compTimeStatuses.APPROVED,
    SecsToConvert: overtimeBefore,
  } as StoredCompTime;
  compTimeRequests(book).push(request);
  addCompTimeToBalance(person, request, book);
  expect(await overtime()).toBe(0);
  expect(vacationBalance()).toEqual(balanceBefore + overtimeBefore);
  for (const { day } of workedDaysBetween(person, book, from, to))
    book.replaceShifts(person, day, []);
  expect(await overtime()).toBe(0);
  expect(vacationBalance()).toEqual(balanceBefore);
});

test('In the night when the clocks go forward, the hours worked are one less than the clock shows', () => {
  const { world, company } = signIn('admin');
  world.setClock('2026-03-10T12:00:00-04:00');
  const book = world.book('time', company.caid);
  const nightWorker = book.person('Tetteh');
  const shifts = timeCardShiftsBetween(nightWorker, book, '2026-03-07', '2026-03-07');
  const secondsOnClock = sumBy(
    shifts,
    ({ ActualDateTimeIn, ActualDateTimeOut }) =>
      (Date.parse(`${ActualDateTimeOut}Z`) - Date.parse(`${ActualDateTimeIn}Z`)) / 1000,
  );
  const secondsWorked = sumBy(shifts, ({ TimeDurationSeconds }) => TimeDurationSeconds);
  expect(secondsOnClock - secondsWorked).toBe(3600);
});

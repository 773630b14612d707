import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { Person } from '@vandrel/sandbox/world';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { approvalRoles, compTimeStatuses, employeeFilterTypes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { adjustmentsOf, payOut } from '../pay-adjustments/own';
import { userIdOf } from '../schedules/usual';
import {
  compTimeRequests,
  type KeptCompTime,
  overtimeOf,
  waitingCompTime,
} from '../time-off/comp-time';
import { apply } from './modifiers';
import { idOfStretch, workedDaysOf } from './worked-stretches';

async function approveAll(
  account: ReturnType<typeof timeAccount>,
  { startDate, endDate }: { startDate: CalendarDate; endDate: CalendarDate },
) {
  const { Employees: cards = [] } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
    FromDate: `${startDate.day}T00:00:00`,
    ToDate: `${endDate.day}T23:59:59`,
    UserSearchString: '',
    CustomLayoutID: -1,
    EmployeeFilterTypes: [employeeFilterTypes.UNSPECIFIED],
    EmployeeCustomFilterId: 0,
    SelectedOrgFilterIds: [],
    SelectedEmployeeStatusFilterIds: [],
    IncludedEmployeesUserIds: [],
    ItemsPerPage: 100,
    PageNumber: 1,
    SortAscending: true,
  });
  await account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', {
    managerApprovalRole: approvalRoles.ADMIN,
    approveActions: ['APPROVE_TIMECARD', 'APPROVE_PAY_ADJUSTMENT'],
    empIdAndHashDict: Object.fromEntries(cards.map(({ UserID, HashCode }) => [UserID, HashCode])),
    fromDateNoTZ: `${startDate.day}T00:00:00.000Z`,
    toDateNoTZ: `${endDate.day}T00:00:00.000Z`,
  });
  return cards;
}

test('Payroll pays the hours and adjustments of approved time cards, but none with a missing punch', async () => {
  const { world, company, fetch } = signIn('admin');
  // At this time, nobody is working.
  world.setClock('2026-03-15T23:30:00-04:00');
  const account = timeAccount(company);
  const bakery = world.company('A10071')!;
  const payroll = world.book('payroll', bakery);
  const payPeriod = payroll.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const { startDate, endDate, primaryId } = payPeriod;
  const cards = await approveAll(account, payPeriod);

  const address = `/payroll-rem/quickpayroll/autopay/${primaryId.entityKey}?cltacctnbrs=ca:0071 4482`;
  await fetch(address, { method: 'POST', body: '{}' });
  const byHour = bakery.people
    .filter(({ pay }) => pay.type === 'hourly')
    .map(({ employeeNumber }) => employeeNumber);
  const paid = payroll.payeesOf(payPeriod).flatMap((payee) => {
    const { employeeNumber: number = '' } = payee.person ?? {};
    const hours = Number(payroll.totalsOf(payPeriod, [payee]).hours);
    return byHour.includes(number) && hours > 0 ? [[number, hours]] : [];
  });
  const worked = cards.flatMap(
    ({ EmpIdentifier: number, MissingPunchCount, SumShiftTotalPaidSecs: seconds = 0 }) =>
      byHour.includes(number!) && MissingPunchCount === 0 && seconds > 0
        ? [[number, expect.closeTo(seconds / 3600, 1)]]
        : [],
  );
  expect(worked.length).toBeGreaterThan(10);
  expect(paid).toEqual(worked);

  const lines = payroll
    .allChecks(payPeriod)
    .flatMap(({ payee, check }) =>
      check.payComponents.map(({ name, amount }) => [payee.person?.lastName, name, amount]),
    );
  expect(lines).toContainEqual(['Bennett', 'Tool allowance', 17.5]);
  // He was absent on March 10, without time off. So he is only paid for the hours that he has
  // worked.
  const absent = bakery.people.find(({ lastName }) => lastName === 'Dubois')!;
  const punched = world.book('time', bakery).paidOn(absent, startDate.day, endDate.day) / 3600;
  expect(paid).toContainEqual([absent.employeeNumber, expect.closeTo(punched, 1)]);
  // This driver is a contractor, so he has no time card.
  const driver = bakery.people.find(({ lastName }) => lastName === 'Farouk')!;
  expect(
    world.book('time', bakery).approvedPay(driver, '2026-03-12', '2026-03-12'),
  ).toBeUndefined();

  // Overtime that is turned into time off isn't paid.
  const book = world.book('time', bakery);
  const [{ weid, CompTimeRequestID: compTimeRequestId }] = waitingCompTime(book) as [KeptCompTime];
  const person = bakery.people.find((one) => one.weid === weid)!;
  const overtime = () => book.approvedPay(person, startDate.day, endDate.day)!.hours!.overtime;
  const before = overtime();
  const decision = {
    compTimeRequestId,
    userId: userIdOf(person),
    isApprove: true,
    mgrNote: '',
    assumedId: '',
  };
  await account.call('ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL', decision);
  expect(overtime()).toBeLessThan(before);

  // Hours with a different rate are paid with that rate.
  const payee = payroll.payeesOf(payPeriod).find((one) => one.person === person)!;
  const gross = () => Number(payroll.payStandard(payPeriod, payee).grossAmount);
  const usual = gross();
  const { stretch, seconds } = workedDaysOf(person, book, startDate.day, endDate.day).flatMap(
    ({ worked }) => worked,
  )[0]!;
  const isChanged = () =>
    payroll.timeCards.isChanged(payPeriod, payee, payroll.checksOf(payPeriod, payee));
  const isAtFirst = isChanged();
  apply(book, idOfStretch(stretch), [
    { ModifierID: 1, OverridenPayRate: `${Number(person.pay.rate) + 10}` },
  ]);
  const unapproved = isChanged();
  await approveAll(account, payPeriod);
  // The payroll keeps the previous hours until a user accepts the new ones.
  expect(isAtFirst).toBe(false);
  expect(unapproved).toBe(false);
  expect(isChanged()).toBe(true);
  expect(gross() - usual).toBeCloseTo((10 * seconds) / 3600, 1);
  expect(isChanged()).toBe(false);
});

test('Paid-out time off from a time card approved too late is paid once, with the next payroll', async () => {
  const { world, company } = signIn('admin');
  world.setClock('2026-03-15T23:30:00-04:00');
  const bakery = world.company('A10071')!;
  const book = world.book('time', bakery);
  const payroll = world.book('payroll', bakery);
  const [payPeriod, next] = payroll.payPeriods.filter(
    (one) => one.payPeriodStatusType.id === 'INITIAL' && one.frequencyType,
  );
  const [late, inTime] = ['Moreno', 'Dubois'].map(
    (name) => payroll.payeesOf(payPeriod!).find(({ person }) => person?.lastName === name)!,
  );
  for (const { person } of [late!, inTime!]) {
    const type = book.timeOff
      .typesOf(person!, book.today)
      .find(({ canBePaidOut }) => canBePaidOut)!;
    const days = [{ day: payPeriod!.endDate.day, start: '00:00', seconds: 4 * 3600 }] as const;
    payOut(
      person!,
      book.timeOff.ask(person!, { type, isBuyout: true, note: '', days }, 'Approved'),
      { book, language: 'en' },
    );
  }
  const paidOut = (one = payPeriod!, payee = late!) =>
    payroll
      .payStandard(one, payee)
      .payComponents.flatMap(({ name, amount }) =>
        name === 'Time off paid out' ? [Number(amount)] : [],
      );
  const amounts = [late!, inTime!].map(({ person }) => 4 * Number(person!.pay.rate));
  expect(paidOut()).toEqual([]);
  await approveAll(timeAccount(company), payPeriod!);
  expect(paidOut(payPeriod, inTime)).toEqual([amounts[1]]);

  payPeriod!.payPeriodStatusType.id = 'SUBMITTED';
  world.setClock('2026-03-29T23:30:00-04:00');
  await approveAll(timeAccount(company), next!);
  expect(paidOut(next)).toEqual([amounts[0]]);
  expect(paidOut(next)).toEqual([amounts[0]]);
  expect(paidOut(next, inTime)).toEqual([]);
});

test.each([
  ['Tool allowance', 2],
  ['Uniform', 4],
])(
  '%s that is taken off a time card after payroll has taken it over is not paid, or taken, without a word',
  async (name, PayAdjustmentID) => {
    const { world, company } = signIn('admin');
    world.setClock('2026-03-15T23:30:00-04:00');
    const bakery = world.company('A10071')!;
    const payroll = world.book('payroll', bakery);
    const payPeriod = payroll.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
    const payee = payroll.payeesOf(payPeriod).find(({ person }) => person?.lastName === 'Bennett')!;
    const adjustments = adjustmentsOf(payee.person!, world.book('time', bakery));
    for (const one of adjustments) Object.assign(one, { PayAdjustmentID });
    await approveAll(timeAccount(company), payPeriod);
    const isPaid = () =>
      payroll.payStandard(payPeriod, payee).payComponents.some((one) => one.name === name);
    const isChanged = () =>
      payroll.timeCards.isChanged(payPeriod, payee, payroll.checksOf(payPeriod, payee));
    expect(isPaid()).toBe(true);
    expect(isChanged()).toBe(false);
    adjustments.splice(0);
    expect(isChanged()).toBe(true);
    expect(isPaid()).toBe(false);
    expect(isChanged()).toBe(false);
  },
);

test('A pay adjustment is paid only once, even if the employee gets several checks', async () => {
  const { world, company } = signIn('admin');
  world.setClock('2026-03-15T23:30:00-04:00');
  const payroll = world.book('payroll', 'A10071');
  const payPeriod = payroll.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const payee = payroll.payeesOf(payPeriod).find(({ person }) => person?.lastName === 'Bennett')!;
  await approveAll(timeAccount(company), payPeriod);
  for (const id of ['first', 'further', 'first', 'further'])
    payroll.payStandard(payPeriod, payee, true, id);
  const checks = payroll.checksOf(payPeriod, payee);
  const paid = checks.map(({ payComponents }) =>
    payComponents.filter(({ name }) => name === 'Tool allowance').map(({ amount }) => amount),
  );
  expect(paid).toEqual([[17.5], []]);
  expect(payroll.timeCards.isChanged(payPeriod, payee, checks)).toBe(false);
});

test('An employee who left during the last payroll without being paid is listed for the next one', async () => {
  const { world } = signIn('admin');
  const bakery = world.company('A10071')!;
  const payroll = world.book('payroll', bakery);
  const [payPeriod, next] = payroll.payPeriods.filter(
    (one) => one.payPeriodStatusType.id === 'INITIAL' && one.frequencyType,
  );
  const [paid, unpaid] = payroll.payeesOf(payPeriod!).filter(({ person }) => person);
  payroll.payStandard(payPeriod!, paid!);
  payPeriod!.payPeriodStatusType.id = 'SUBMITTED';
  // Former employees aren't in any later payroll.
  const left = [paid!.person!, unpaid!.person!];
  for (const person of left) {
    person.status = 'left';
    world.book('people', bakery).factsOf(person).lastDay = payPeriod!.endDate.day;
  }
  bakery.people = bakery.people.filter((person) => !left.includes(person));
  bakery.inactivePeople = [...bakery.inactivePeople, ...left];
  const gone = payroll
    .payeesWithoutCheck(next!)
    .filter(({ person }) => person && left.includes(person));
  expect(gone).toEqual([expect.objectContaining({ pk: unpaid!.pk })]);
});

test('An hourly employee paid only an adjustment is missing wages, but their time card hasn’t changed', async () => {
  const { world, company } = signIn('admin');
  world.setClock('2026-03-15T23:30:00-04:00');
  const payroll = world.book('payroll', 'A10071');
  const payPeriod = payroll.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  await approveAll(timeAccount(company), payPeriod);
  const isMeant = (payee: (typeof payees)[number]) =>
    payroll.timeCards.approvedPay(payPeriod, payee)?.adjustments.length;
  const payees = payroll
    .payeesOf(payPeriod)
    .filter(({ workerPayType }) => workerPayType === 'HOURLY');
  const payee = payees.find(isMeant)!;
  payee.person!.pay.rate = '';
  const checks = [payroll.payStandard(payPeriod, payee, false)];
  expect(payroll.hasOnlyExtraPay(payPeriod, payee)).toBe(true);
  expect(payroll.timeCards.isChanged(payPeriod, payee, checks)).toBe(false);
});

test('Overtime that has already been paid can’t be converted to time off', async () => {
  const { world, company } = signIn('admin');
  world.setClock('2026-03-15T23:30:00-04:00');
  const bakery = world.company('A10071')!;
  const book = world.book('time', bakery);
  const payroll = world.book('payroll', bakery);
  const payPeriod = payroll.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const [{ weid, CompTimeRequestID: compTimeRequestId }] = waitingCompTime(book) as [KeptCompTime];
  const payee = payroll.payeesOf(payPeriod).find(({ person }) => person?.weid === weid)!;
  const account = timeAccount(company);
  await approveAll(account, payPeriod);
  payroll.payStandard(payPeriod, payee);
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  const decide = (isApprove: boolean) => {
    const decision = {
      compTimeRequestId,
      userId: userIdOf(payee.person!),
      isApprove,
      mgrNote: '',
      assumedId: '',
    };
    return account.call('ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL', decision);
  };
  const isWaiting = () =>
    waitingCompTime(book).some((one) => one.CompTimeRequestID === compTimeRequestId);
  await expect(decide(true)).rejects.toThrow();
  expect(isWaiting()).toBe(true);
  await decide(false);
  expect(isWaiting()).toBe(false);
});

test('Hours on another job are charged to that job and paid only once', async () => {
  const { world, company } = signIn('group', 'A10140');
  world.setClock('2026-03-15T23:30:00-04:00');
  const builders = world.company('A10140')!;
  const book = world.book('time', builders);
  const payroll = world.book('payroll', builders);
  const payPeriod = payroll.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const { startDate, endDate } = payPeriod;
  const workedBy = (person: Person) =>
    workedDaysOf(person, book, startDate.day, endDate.day).flatMap(({ worked }) => worked);
  const isWhole = (one: Person) =>
    workedBy(one).length > 4 && workedBy(one).every(({ stretch: { start, end } }) => start && end);
  const person = builders.people.find((one) => one.pay.type === 'hourly' && isWhole(one))!;
  const { stretch, seconds } = workedBy(person)[1]!;
  for (const punch of [stretch.start!, stretch.end!]) punch.JobCostingDetailID = 14_000_003;
  await approveAll(timeAccount(company), payPeriod);
  const payee = payroll.payeesOf(payPeriod).find((one) => one.person === person)!;
  const { payComponents } = payroll.payStandard(payPeriod, payee);
  const lines = payComponents
    .filter(({ name }) => name === 'Regular')
    .map(({ job, hours }) => [job?.id, Number(hours)]);
  expect(lines).toEqual([
    [payee.worker!.homeJob?.id, expect.anything()],
    ['J3', expect.closeTo(seconds / 3600, 1)],
  ]);
  const all = workedBy(person).reduce((sum, one) => sum + one.seconds, 0);
  expect(Number(payroll.totalsOf(payPeriod, [payee]).hours)).toBeCloseTo(all / 3600, 1);
});

test('Hours split over many jobs add up to the hours of the time card', async () => {
  const { world, company } = signIn('group', 'A10140');
  world.setClock('2026-03-15T23:30:00-04:00');
  const builders = world.company('A10140')!;
  const book = world.book('time', builders);
  const payroll = world.book('payroll', builders);
  const payPeriod = payroll.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const from = payPeriod.startDate.day;
  const to = payPeriod.endDate.day;
  const hourly = builders.people.filter((one) => one.pay.type === 'hourly');
  for (const person of hourly)
    for (const [at, { stretch }] of workedDaysOf(person, book, from, to)
      .flatMap(({ worked }) => worked)
      .entries())
      for (const punch of [stretch.start, stretch.end])
        if (punch) punch.JobCostingDetailID = 14_000_100 + at;
  await approveAll(timeAccount(company), payPeriod);
  const approved = hourly.flatMap((person) => book.approvedPay(person, from, to)?.hours ?? []);
  expect(approved.length).toBeGreaterThan(5);
  for (const { regular, elsewhere } of approved)
    expect(elsewhere.reduce((sum, one) => sum + one.regular, 0)).toBeCloseTo(regular, 5);
});

test('Overtime on another job isn’t paid once it is converted to time off', async () => {
  const { world, company } = signIn('group', 'A10140');
  world.setClock('2026-03-15T23:30:00-04:00');
  const builders = world.company('A10140')!;
  const book = world.book('time', builders);
  const payPeriod = world
    .book('payroll', builders)
    .payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const from = payPeriod.startDate.day;
  const to = payPeriod.endDate.day;
  const workedBy = (person: Person) =>
    workedDaysOf(person, book, from, to).flatMap(({ worked }) => worked);
  const person = builders.people.find((one) => workedBy(one).some(({ overtime }) => overtime > 0))!;
  const { stretch } = workedBy(person).find((one) => one.overtime > 0)!;
  for (const punch of [stretch.start!, stretch.end!]) punch.JobCostingDetailID = 14_000_003;
  await approveAll(timeAccount(company), payPeriod);
  const overtimeThere = () =>
    book.approvedPay(person, from, to)!.hours!.elsewhere.map((one) => one.overtime);
  expect(overtimeThere()).toEqual([expect.closeTo(0.1)]);
  const request = {
    weid: person.weid,
    from,
    to,
    StatusType: compTimeStatuses.APPROVED,
    SecsToConvert: overtimeOf(person, book, from, to),
  };
  compTimeRequests(book).push(request as KeptCompTime);
  expect(overtimeThere()).toEqual([0]);
});

test('Hours approved after their payroll was submitted are paid once, with the next payroll', async () => {
  const { world, company, fetch } = signIn('admin');
  const account = timeAccount(company);
  const bakery = world.company('A10071')!;
  const payroll = world.book('payroll', bakery);
  const [first, next] = payroll.payPeriods.filter(
    (one) => one.frequencyType && one.payPeriodStatusType.id === 'INITIAL',
  );
  const time = world.book('time', bakery);
  const workedIn = (one: typeof first, person: Person) => {
    const { regular, overtime, timeOff } = time.approvedPay(
      person,
      one!.startDate.day,
      one!.endDate.day,
    )!.hours!;
    return regular + overtime + timeOff;
  };
  const paid = (one: typeof first, pk: string) =>
    Number(payroll.totalsOf(one!, [payroll.payees.get(pk)!]).hours);
  const send = (path: string, one: typeof first, body = {}) =>
    fetch(`/payroll-rem/${path}/${one!.primaryId.entityKey}?cltacctnbrs=ca:0071 4482`, {
      method: 'POST',
      body: JSON.stringify(body),
    });

  // No time card is approved. One employee is paid standard hours, the other one nothing.
  const [standard, unpaid] = payroll
    .payeesOf(first!)
    .filter(({ person }) => ['Chowdhury', 'Dubois'].includes(person?.lastName ?? ''));
  payroll.payStandard(first!, standard!);
  await send('payrollsubmissions', first, { submissionId: 'first' });

  world.setClock(`${next!.endDate.day}T23:30:00-05:00`);
  await approveAll(account, first!);
  await approveAll(account, next!);
  await send('quickpayroll/autopay', next);
  const all = [standard!, unpaid!];
  const due = all.map(({ person }) => workedIn(first, person!) + workedIn(next, person!));
  expect(all.map(({ pk }) => paid(first, pk) + paid(next, pk))).toEqual(
    due.map((hours) => expect.closeTo(hours, 1)),
  );

  await send('payrollsubmissions', next, { submissionId: 'next' });
  expect(all.map((payee) => payroll.timeCards.isOwed(payee))).toEqual([false, false]);
});

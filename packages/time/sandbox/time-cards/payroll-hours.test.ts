import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { Person } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { approvalRoles, compTimeStatuses, employeeFilterTypes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { adjustmentsOf, payOut } from '../pay-adjustments/own';
import {
  compTimeRequests,
  overtimeBetween,
  type StoredCompTime,
  waitingCompTime,
} from '../time-off/comp-time';
import { applyModifiers } from './modifiers';
import { idOfStretch, workedDaysBetween } from './worked-stretches';

interface Period {
  startDate: CalendarDate;
  endDate: CalendarDate;
}

/** Opens a company on the last evening of its pay period, when nobody is working. */
function openPayroll(username = 'admin', caid = 'A10071') {
  const { world, company, fetch } = signIn(username, caid);
  world.setClock('2026-03-15T23:30:00-04:00');
  const account = timeAccount(company);
  const client = world.company(caid)!;
  const book = world.book('time', client);
  const payroll = world.book('payroll', client);
  const [payPeriod, nextPeriod] = payroll.payPeriods.filter(
    (one) => one.payPeriodStatusType.id === 'INITIAL' && one.frequencyType,
  );

  const approveTimeCards = async ({ startDate, endDate }: Period = payPeriod!) => {
    const { Employees: cards = [] } = await account.call(
      'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA',
      {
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
      },
    );
    const hashes = cards.map(({ UserID, HashCode }) => [UserID, HashCode]);
    await account.call('ADMIN.TIMETRACK.TIMECARD.APPROVE', {
      managerApprovalRole: approvalRoles.ADMIN,
      approveActions: ['APPROVE_TIMECARD', 'APPROVE_PAY_ADJUSTMENT'],
      empIdAndHashDict: Object.fromEntries(hashes),
      fromDateNoTZ: `${startDate.day}T00:00:00.000Z`,
      toDateNoTZ: `${endDate.day}T00:00:00.000Z`,
    });
    return cards;
  };
  const decideCompTime = (request: StoredCompTime, isApprove: boolean) =>
    account.call('ADMIN.TIMETRACK.COMPTIMEREQUEST.PROCESS_COMP_TIME_APPROVAL', {
      compTimeRequestId: request.CompTimeRequestID,
      userId: Number(request.weid.slice(1)),
      isApprove,
      mgrNote: '',
      assumedId: '',
    });
  const payeeNamed = (lastName: string) =>
    payroll.payeesOf(payPeriod!).find(({ person }) => person?.lastName === lastName)!;
  const workIn = ({ startDate, endDate }: Period, person: Person) => {
    const days = workedDaysBetween(person, book, startDate.day, endDate.day);
    return days.flatMap(({ worked }) => worked);
  };
  return {
    world,
    fetch,
    client,
    book,
    payroll,
    payPeriod: payPeriod!,
    nextPeriod: nextPeriod!,
    approveTimeCards,
    decideCompTime,
    payeeNamed,
    workIn,
  };
}
const accountNumber = 'cltacctnbrs=ca:0071 4482';

test('Payroll pays the hours and adjustments of approved time cards, but none with a missing punch', async () => {
  const { fetch, client, book, payroll, payPeriod, approveTimeCards } = openPayroll();
  const cards = await approveTimeCards();
  const { startDate, endDate, primaryId } = payPeriod;
  const address = `/payroll-rem/quickpayroll/autopay/${primaryId.entityKey}?${accountNumber}`;
  await fetch(address, { method: 'POST', body: '{}' });

  const hourly = client.people.filter(({ pay }) => pay.type === 'hourly');
  const hourlyNumbers = hourly.map(({ employeeNumber }) => employeeNumber);
  const paidHours = payroll.payeesOf(payPeriod).flatMap((payee) => {
    const { employeeNumber: number = '' } = payee.person ?? {};
    const hours = Number(payroll.totalsOf(payPeriod, [payee]).hours);
    return hourlyNumbers.includes(number) && hours > 0 ? [[number, hours]] : [];
  });
  const completeCards = cards.filter(
    ({ EmpIdentifier, MissingPunchCount, SumShiftTotalPaidSecs = 0 }) =>
      hourlyNumbers.includes(EmpIdentifier!) &&
      MissingPunchCount === 0 &&
      SumShiftTotalPaidSecs > 0,
  );
  expect(completeCards.length).toBeGreaterThan(10);
  expect(paidHours).toEqual(
    completeCards.map(({ EmpIdentifier, SumShiftTotalPaidSecs }) => [
      EmpIdentifier,
      expect.closeTo(SumShiftTotalPaidSecs! / 3600, 1),
    ]),
  );

  const lines = payroll
    .allChecks(payPeriod)
    .flatMap(({ payee, check }) =>
      check.payComponents.map(({ name, amount }) => [payee.person?.lastName, name, amount]),
    );
  expect(lines).toContainEqual(['Bennett', 'Tool allowance', 17.5]);
  // He was absent on March 10, without time off. So he is only paid for the hours that he has
  // worked.
  const absentPerson = book.person('Dubois');
  const punchedHours = book.paidSecondsBetween(absentPerson, startDate.day, endDate.day) / 3600;
  expect(paidHours).toContainEqual([absentPerson.employeeNumber, expect.closeTo(punchedHours, 1)]);
  // This driver is a contractor, so he has no time card.
  const driver = client.people.find(({ lastName }) => lastName === 'Farouk')!;
  expect(book.approvedPay(driver, '2026-03-12', '2026-03-12')).toBeUndefined();
});

test('Overtime that is turned into time off isn’t paid', async () => {
  const { book, payPeriod, approveTimeCards, decideCompTime } = openPayroll();
  await approveTimeCards();
  const request = waitingCompTime(book)[0]!;
  const person = book.people.find(({ weid }) => weid === request.weid)!;
  const { startDate, endDate } = payPeriod;
  const paidOvertime = () => book.approvedPay(person, startDate.day, endDate.day)!.hours!.overtime;
  const overtimeBefore = paidOvertime();
  await decideCompTime(request, true);
  expect(paidOvertime()).toBeLessThan(overtimeBefore);
});

test('Hours with a different rate are paid with that rate, once the time card is approved again', async () => {
  const { book, payroll, payPeriod, approveTimeCards, payeeNamed, workIn } = openPayroll();
  await approveTimeCards();
  const payee = payeeNamed('Chowdhury');
  const person = payee.person!;
  const pay = () => Number(payroll.payStandard(payPeriod, payee).grossAmount);
  const isChanged = () =>
    payroll.timeCards.isChanged(payPeriod, payee, payroll.checksOf(payPeriod, payee));
  const usualPay = pay();
  expect(isChanged()).toBe(false);

  const { stretch, seconds } = workIn(payPeriod, person)[0]!;
  const higherRate = { ModifierID: 1, OverridenPayRate: `${Number(person.pay.rate) + 10}` };
  applyModifiers(book, idOfStretch(stretch), [higherRate]);
  expect(isChanged()).toBe(false);

  await approveTimeCards();
  // The payroll keeps the previous hours until a user accepts the new ones.
  expect(isChanged()).toBe(true);
  expect(pay() - usualPay).toBeCloseTo((10 * seconds) / 3600, 1);
  expect(isChanged()).toBe(false);
});

test('Paid-out time off from a time card approved too late is paid once, with the next payroll', async () => {
  const { world, book, payroll, payPeriod, nextPeriod, approveTimeCards, payeeNamed } =
    openPayroll();
  const latePayee = payeeNamed('Moreno');
  const punctualPayee = payeeNamed('Dubois');
  for (const { person } of [latePayee, punctualPayee]) {
    const type = book.timeOff
      .typesOf(person!, book.today)
      .find(({ canBePaidOut }) => canBePaidOut)!;
    const days = [{ day: payPeriod.endDate.day, start: '00:00', seconds: 4 * 3600 }];
    const payout = { type, isBuyout: true, note: '', days };
    const request = book.timeOff.addRequest(person!, payout, 'Approved');
    payOut(person!, request, { book, language: 'en' });
  }
  const payoutsOf = (payee: typeof latePayee, period: typeof payPeriod) => {
    const { payComponents } = payroll.payStandard(period, payee);
    const payouts = payComponents.filter(({ name }) => name === 'Time off paid out');
    return payouts.map(({ amount }) => Number(amount));
  };
  const fourHoursOf = ({ person }: typeof latePayee) => 4 * Number(person!.pay.rate);
  expect(payoutsOf(latePayee, payPeriod)).toEqual([]);
  await approveTimeCards(payPeriod);
  expect(payoutsOf(punctualPayee, payPeriod)).toEqual([fourHoursOf(punctualPayee)]);

  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  world.setClock('2026-03-29T23:30:00-04:00');
  await approveTimeCards(nextPeriod);
  expect(payoutsOf(latePayee, nextPeriod)).toEqual([fourHoursOf(latePayee)]);
  expect(payoutsOf(latePayee, nextPeriod)).toEqual([fourHoursOf(latePayee)]);
  expect(payoutsOf(punctualPayee, nextPeriod)).toEqual([]);
});

test.each([
  ['Tool allowance', 2],
  ['Uniform', 4],
])(
  '%s that is removed from a time card stays in the payroll until a user accepts the change',
  async (name, PayAdjustmentID) => {
    const { book, payroll, payPeriod, approveTimeCards, payeeNamed } = openPayroll();
    const payee = payeeNamed('Bennett');
    const adjustments = adjustmentsOf(payee.person!, book);
    for (const one of adjustments) Object.assign(one, { PayAdjustmentID });
    await approveTimeCards();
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
  const { payroll, payPeriod, approveTimeCards, payeeNamed } = openPayroll();
  const payee = payeeNamed('Bennett');
  await approveTimeCards();
  for (const checkId of ['first', 'further', 'first', 'further'])
    payroll.payStandard(payPeriod, payee, { checkId });
  const checks = payroll.checksOf(payPeriod, payee);
  const allowances = checks.map(({ payComponents }) =>
    payComponents.filter(({ name }) => name === 'Tool allowance').map(({ amount }) => amount),
  );
  expect(allowances).toEqual([[17.5], []]);
  expect(payroll.timeCards.isChanged(payPeriod, payee, checks)).toBe(false);
});

test('An employee who left during the last payroll without being paid is listed for the next one', () => {
  const { world, client, payroll, payPeriod, nextPeriod } = openPayroll();
  const [paidPayee, unpaidPayee] = payroll.payeesOf(payPeriod).filter(({ person }) => person);
  payroll.payStandard(payPeriod, paidPayee!);
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  // Former employees aren't in any later payroll.
  const formerEmployees = [paidPayee!.person!, unpaidPayee!.person!];
  for (const person of formerEmployees) {
    person.status = 'left';
    world.book('people', client).factsOf(person).lastDay = payPeriod.endDate.day;
  }
  client.people = client.people.filter((person) => !formerEmployees.includes(person));
  client.inactivePeople = [...client.inactivePeople, ...formerEmployees];
  const listedPayees = payroll
    .payeesWithoutCheck(nextPeriod)
    .filter(({ person }) => person && formerEmployees.includes(person));
  expect(listedPayees).toEqual([expect.objectContaining({ pk: unpaidPayee!.pk })]);
});

test('An hourly employee paid only an adjustment is missing wages, but their time card hasn’t changed', async () => {
  const { payroll, payPeriod, approveTimeCards } = openPayroll();
  await approveTimeCards();
  const payee = payroll
    .payeesOf(payPeriod)
    .filter(({ workerPayType }) => workerPayType === 'HOURLY')
    .find((one) => payroll.timeCards.approvedPay(payPeriod, one)?.adjustments.length)!;
  payee.person!.pay.rate = '';
  const checks = [payroll.payStandard(payPeriod, payee, { hasWages: false })];
  expect(payroll.hasOnlyExtraPay(payPeriod, payee)).toBe(true);
  expect(payroll.timeCards.isChanged(payPeriod, payee, checks)).toBe(false);
});

test('Overtime that has already been paid can’t be converted to time off', async () => {
  const { book, payroll, payPeriod, approveTimeCards, decideCompTime } = openPayroll();
  const request = waitingCompTime(book)[0]!;
  const payee = payroll.payeesOf(payPeriod).find(({ person }) => person?.weid === request.weid)!;
  await approveTimeCards();
  payroll.payStandard(payPeriod, payee);
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  await expect(decideCompTime(request, true)).rejects.toThrow();
  expect(waitingCompTime(book)).toContain(request);
  await decideCompTime(request, false);
  expect(waitingCompTime(book)).not.toContain(request);
});

test('Hours on another job are charged to that job and paid only once', async () => {
  const { client, payroll, payPeriod, approveTimeCards, workIn } = openPayroll('group', 'A10140');
  const hasCompleteCard = (person: Person) => {
    const work = workIn(payPeriod, person);
    return work.length > 4 && work.every(({ stretch: { start, end } }) => start && end);
  };
  const person = client.people.find((one) => one.pay.type === 'hourly' && hasCompleteCard(one))!;
  const { stretch, seconds } = workIn(payPeriod, person)[1]!;
  for (const punch of [stretch.start!, stretch.end!]) punch.JobCostingDetailID = 14_000_003;
  await approveTimeCards();
  const payee = payroll.payeesOf(payPeriod).find((one) => one.person === person)!;
  const { payComponents } = payroll.payStandard(payPeriod, payee);
  const lines = payComponents
    .filter(({ name }) => name === 'Regular')
    .map(({ job, hours }) => [job?.id, Number(hours)]);
  expect(lines).toEqual([
    [payee.worker!.homeJob?.id, expect.anything()],
    ['J3', expect.closeTo(seconds / 3600, 1)],
  ]);
  const workedHours = sumBy(workIn(payPeriod, person), (one) => one.seconds) / 3600;
  const { hours } = payroll.totalsOf(payPeriod, [payee]);
  expect(Number(hours)).toBeCloseTo(workedHours, 1);
});

test('Hours split over many jobs add up to the hours of the time card', async () => {
  const { client, book, payPeriod, approveTimeCards, workIn } = openPayroll('group', 'A10140');
  const hourly = client.people.filter((one) => one.pay.type === 'hourly');
  for (const person of hourly)
    for (const [index, { stretch }] of workIn(payPeriod, person).entries())
      for (const punch of [stretch.start, stretch.end])
        if (punch) punch.JobCostingDetailID = 14_000_100 + index;
  await approveTimeCards();
  const { startDate, endDate } = payPeriod;
  const approvedHours = hourly.flatMap(
    (person) => book.approvedPay(person, startDate.day, endDate.day)?.hours ?? [],
  );
  expect(approvedHours.length).toBeGreaterThan(5);
  for (const { regular, elsewhere } of approvedHours)
    expect(sumBy(elsewhere, (one) => one.regular)).toBeCloseTo(regular, 5);
});

test('Overtime on another job isn’t paid once it is converted to time off', async () => {
  const { client, book, payPeriod, approveTimeCards, workIn } = openPayroll('group', 'A10140');
  const from = payPeriod.startDate.day;
  const to = payPeriod.endDate.day;
  const overtimeEntryOf = (person: Person) =>
    workIn(payPeriod, person).find(({ overtime }) => overtime > 0);
  const person = client.people.find(overtimeEntryOf)!;
  const { stretch } = overtimeEntryOf(person)!;
  for (const punch of [stretch.start!, stretch.end!]) punch.JobCostingDetailID = 14_000_003;
  await approveTimeCards();
  const overtimeThere = () =>
    book.approvedPay(person, from, to)!.hours!.elsewhere.map((one) => one.overtime);
  expect(overtimeThere()).toEqual([expect.closeTo(0.1)]);
  const request = {
    weid: person.weid,
    from,
    to,
    StatusType: compTimeStatuses.APPROVED,
    SecsToConvert: overtimeBetween(person, book, from, to),
  };
  compTimeRequests(book).push(request as StoredCompTime);
  expect(overtimeThere()).toEqual([0]);
});

test('Hours approved after their payroll was submitted are paid once, with the next payroll', async () => {
  const { world, fetch, book, payroll, payPeriod, nextPeriod, approveTimeCards, payeeNamed } =
    openPayroll();
  type Payee = ReturnType<typeof payeeNamed>;
  const workedHoursOf = ({ person }: Payee, { startDate, endDate }: Period) => {
    const { hours } = book.approvedPay(person!, startDate.day, endDate.day)!;
    return hours!.regular + hours!.overtime + hours!.timeOff;
  };
  const paidHoursOf = ({ pk }: Payee, period: typeof payPeriod) =>
    Number(payroll.totalsOf(period, [payroll.payees.get(pk)!]).hours);
  const post = (path: string, { primaryId }: typeof payPeriod, body = {}) =>
    fetch(`/payroll-rem/${path}/${primaryId.entityKey}?${accountNumber}`, {
      method: 'POST',
      body: JSON.stringify(body),
    });

  // No time card is approved. One employee is paid standard hours, the other one nothing.
  const paidPayee = payeeNamed('Chowdhury');
  const unpaidPayee = payeeNamed('Dubois');
  payroll.payStandard(payPeriod, paidPayee);
  await post('payrollsubmissions', payPeriod, { submissionId: 'first' });

  world.setClock(`${nextPeriod.endDate.day}T23:30:00-05:00`);
  await approveTimeCards(payPeriod);
  await approveTimeCards(nextPeriod);
  await post('quickpayroll/autopay', nextPeriod);
  for (const payee of [paidPayee, unpaidPayee]) {
    const workedHours = workedHoursOf(payee, payPeriod) + workedHoursOf(payee, nextPeriod);
    const paidHours = paidHoursOf(payee, payPeriod) + paidHoursOf(payee, nextPeriod);
    expect(paidHours).toBeCloseTo(workedHours, 1);
  }

  await post('payrollsubmissions', nextPeriod, { submissionId: 'next' });
  expect(payroll.timeCards.isOwed(paidPayee)).toBe(false);
  expect(payroll.timeCards.isOwed(unpaidPayee)).toBe(false);
});

import { addDays, type Day, daysBetween } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { isWeekend, parseISO } from 'date-fns';
import { beforeEach, expect, test } from 'vitest';
import type { PayFrequency, PaySchedule } from '../src/pay-schedule/pay-schedule';
import type { KeptPayPeriod } from './pay-periods';

const sandbox = sandboxPerTest('owner');
beforeEach(() => {
  sandbox.world.setClock('2026-12-23T17:00:00Z');
});

const caid = 'A10170';
async function ask(
  address: string,
  sent?: object,
): Promise<{ status: number; content: any; messages: any[] }> {
  const answer = await sandbox.ask(
    'owner',
    address.replace(' ', ` /payroll-rem/payroll/${caid}/`),
    sent,
  );
  const { content, messages = [] } = await answer.json().catch(() => ({}));
  return { status: answer.status, content, messages };
}
const schedule = (
  frequency: PayFrequency,
  ...cycles: [start: Day, payday: Day][]
): PaySchedule => ({
  frequency,
  checkDateAdjustment: 'BEFORE',
  scheduleDetails: cycles.map(([initialStartDate, initialCalculatedCheckDate], index) => ({
    cycleNumber: index === 0 ? 1 : 2,
    initialStartDate,
    initialCalculatedCheckDate,
  })),
});
const company = () => sandbox.world.company(caid)!;
const payrollBook = () => sandbox.world.book('payroll', company());
/** The first, the last and the check date of each payroll. */
const payPeriodDates = () =>
  payrollBook().payPeriods.map(({ startDate, endDate, checkDate }) => [
    startDate.day,
    endDate.day,
    checkDate.day,
  ]);

async function save(sent: PaySchedule) {
  await ask(`POST payfrequencies?frequency=${sent.frequency}`);
  const schedules = await ask('GET payschedules');
  const [existing] = schedules.content;
  const saved = await ask(
    existing ? `PATCH payschedules/${existing.scheduleId}` : 'POST payschedules',
    sent,
  );
  await ask('POST appointmentrules', { payScheduleId: saved.content.scheduleId });
}

const fortnights = schedule('BI_WEEKLY', ['2026-12-21', '2027-01-08']);
const months = schedule('MONTHLY', ['2027-01-01', '2027-01-31']);

test('Pay periods follow the complete schedule and its changes, but stay the same once the first has begun', async () => {
  expect(await ask('POST payschedules', fortnights)).toMatchObject({ status: 409 });
  await ask('POST payfrequencies?frequency=BI_WEEKLY');
  const { content } = await ask('POST payschedules', fortnights);
  expect(payPeriodDates()).toEqual([]);
  expect((await ask('GET appointmentrules')).content).toEqual([]);
  await ask('POST appointmentrules', { payScheduleId: content.scheduleId });
  expect(payPeriodDates()).toEqual([
    ['2026-12-21', '2027-01-03', '2027-01-08'],
    ['2027-01-04', '2027-01-17', '2027-01-22'],
    ['2027-01-18', '2027-01-31', '2027-02-05'],
  ]);

  expect(await ask(`PATCH payschedules/${content.scheduleId}`, months)).toMatchObject({ content });
  expect((await ask('GET payschedules')).content).toEqual([{ ...content, ...months }]);
  // The first payday is in the past. Opening the schedule again must not report that as an error.
  const now = sandbox.world.now();
  sandbox.world.setClock('2027-02-10T17:00:00Z');
  expect(await ask('POST payschedules/preview', months)).toMatchObject({ status: 200 });
  sandbox.world.setClock(now);
  // January 31 is a Sunday.
  expect(payPeriodDates()[0]).toEqual(['2027-01-01', '2027-01-31', '2027-01-29']);

  const [first] = payrollBook().payPeriods;
  const [payee] = payrollBook().payeesOf(first!);
  payrollBook().payStandard(first!, payee!);
  await ask(`PATCH payschedules/${content.scheduleId}`, fortnights);
  expect(payPeriodDates()[0]![0]).toBe('2027-01-01');
});

test.each<[PaySchedule, count: number]>([
  // The period runs from Saturday to Friday, and is paid one week later.
  [schedule('WEEKLY', ['2026-12-26', '2027-01-08']), 52],
  [schedule('SEMI_MONTHLY', ['2027-01-01', '2027-01-15'], ['2027-01-16', '2027-02-06']), 24],
  [schedule('QUARTERLY', ['2027-01-01', '2027-04-04']), 4],
])(
  'The schedule preview shows one year with paydays on banking days: $frequency',
  async (sent, count) => {
    const { content } = await ask('POST payschedules/preview', sent);
    expect(content).toHaveLength(count);
    let expectedStart = content[0].startDate;
    for (const { startDate, endDate, actualCheckDate, actualReportingDate } of content) {
      expect(startDate).toBe(expectedStart);
      expect(startDate <= endDate).toBe(true);
      expect(actualReportingDate < actualCheckDate).toBe(true);
      expect(isWeekend(parseISO(actualCheckDate))).toBe(false);
      expectedStart = addDays(endDate, 1);
    }
    const saved = await ask('GET payschedules');
    expect(saved.content).toEqual([]);
  },
);

test.each<{ title: string; sent: PaySchedule; entityKey: string; text: string }>([
  {
    title: 'a payday in the past',
    sent: schedule('WEEKLY', ['2026-12-14', '2026-12-23']),
    entityKey: 'scheduleDetails.0.initialCalculatedCheckDate',
    text: 'December 24',
  },
  {
    title: 'one long after the period',
    sent: schedule('WEEKLY', ['2026-12-21', '2027-01-20']),
    entityKey: 'scheduleDetails.0.initialCalculatedCheckDate',
    text: 'January 10,',
  },
  {
    title: 'a day that isn’t there',
    sent: schedule('MONTHLY', ['2027-02-30', '2027-03-05']),
    entityKey: 'scheduleDetails.0.initialStartDate',
    text: 'pay period 1',
  },
  {
    title: 'a second period after the month',
    sent: schedule('SEMI_MONTHLY', ['2027-01-01', '2027-01-15'], ['2027-02-03', '2027-02-15']),
    entityKey: 'scheduleDetails.1.initialStartDate',
    text: 'February 3',
  },
])(
  'An invalid schedule is refused with an error on the field concerned: $title',
  async ({ sent, entityKey, text }) => {
    const { status, messages } = await ask('POST payschedules/preview', sent);
    expect(status).toBe(422);
    expect(messages[0].entityIdList).toEqual([{ entityKey }]);
    expect(messages[0].messageText).toContain(text);
  },
);

test('An annual salary is the same under every pay schedule, and is taxed by that schedule', async () => {
  // Nothing is deducted from her pay.
  const salaried = company().people[1]!;
  salaried.pay = { type: 'salary', rate: '2400.00' };
  const payUnder = async (sent: PaySchedule) => {
    await save(sent);
    const [first] = payrollBook().payPeriods;
    const payee = payrollBook().payees.get(salaried.workerId)!;
    const check = structuredClone(payrollBook().payStandard(first!, payee));
    payrollBook().removeCheck(first!, payee, check.id.entityKey!);
    first!.payPeriodStatusType.id = 'INITIAL';
    const [tax] = check.checkWithholdings!.federalWithholdings;
    return {
      gross: Number(check.grossAmount),
      tax: Number(tax!.taxAmount),
      hourlyRate: Number(payee.worker!.allPayRates!.HOUR),
    };
  };
  const biweekly = await payUnder(fortnights);
  const monthly = await payUnder(months);
  expect(biweekly.gross).toBe(2400);
  expect(monthly.gross).toBe(5200);
  expect(biweekly.hourlyRate).toBe(30);
  expect(monthly.hourlyRate).toBe(30);
  expect(monthly.tax * 12).toBeCloseTo(biweekly.tax * 26, 0);
});

test('Only staff who set up a new client can open its pay schedules, and existing clients keep theirs', async () => {
  const schedulesOf = (clientCaid: string) => `GET /payroll-rem/payroll/${clientCaid}/payschedules`;
  expect(await sandbox.statusOf('staff', schedulesOf(caid))).toBe(200);
  expect(await sandbox.statusOf('admin', schedulesOf(caid))).toBe(403);
  expect(await sandbox.statusOf('admin', schedulesOf('A10071'))).toBe(403);
  const payPeriodsOfBakery = sandbox.world
    .book('payroll', 'A10071')
    .payPeriods.filter(({ frequencyType }) => frequencyType);
  const daysToEnd = payPeriodsOfBakery.map(({ startDate, endDate }) =>
    daysBetween(startDate.day, endDate.day),
  );
  expect(daysToEnd).toEqual([13, 13, 13, 13]);
});

test('A new hire is in the current payroll at once, and check numbers start at the client’s next one', async () => {
  const account = {
    routingNumber: '011000015',
    bankAccountNumber: '123456789',
    nextCheckNumber: '100',
  };
  sandbox.world.book('company', company()).profile.addBankAccount(account);
  await save(fortnights);
  const [first, second] = payrollBook().payPeriods as [KeptPayPeriod, KeptPayPeriod];
  const owner = company().people[0]!;
  for (const firstDay of [first.endDate.day, second.startDate.day])
    company().add({ ...owner, firstDay });
  const currentPeople = company().people.length;
  expect(payrollBook().payeesOf(first)).toHaveLength(currentPeople + 1);
  expect(payrollBook().payeesOf(second)).toHaveLength(currentPeople + 2);

  for (const payPeriod of [first, second]) {
    const [payee, otherPayee] = payrollBook().payeesOf(payPeriod);
    payrollBook().payStandard(payPeriod, payee!);
    payrollBook().payStandard(payPeriod, otherPayee!);
    payPeriod.payPeriodStatusType.id = 'RELEASED';
  }
  const checkNumbersIn = (payPeriod: KeptPayPeriod) =>
    payrollBook()
      .allChecks(payPeriod)
      .map(({ check }) => check.checkNumber);
  expect(checkNumbersIn(second)).toEqual(['102', '103']);
  expect(checkNumbersIn(first)).toEqual(['100', '101']);
});

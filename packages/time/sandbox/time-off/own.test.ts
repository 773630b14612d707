import type { Day } from '@vandrel/core/day';
import { expect, test, vi } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { payTypes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';

const { VACATION, SICK } = payTypes;
const hour = 3600;

/**
 * Opens the time off of the bakery's baker, on a Monday in January. She works from Tuesday to
 * Saturday.
 */
function open() {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { world, company } = signIn('employee');
  world.setClock('2027-01-04T10:00:00-05:00');
  const account = timeAccount(company);
  const request = (PayTypeID: number, days: readonly Day[], HoursPerDay = 8) => {
    const AddTimeOffRequestItems = days.map((day) => ({
      RequestedDate: `${day}T04:00:00.000Z`,
      HoursPerDay,
      PayTypeID,
    }));
    return account.call('EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST', {
      AddTimeOffRequest: { TimeOffRequestID: 0, EmpNotes: '', AddTimeOffRequestItems },
    });
  };
  const balanceToday = async (type: number) => {
    const { TimeOffPolicyDetails } = await account.call('EMPLOYEE.PTO.GET_TIME_OFF_POLICY', {});
    const details = TimeOffPolicyDetails!.find(({ PayTypeID }) => PayTypeID === type);
    return details!.TimeOffBalance!.AvailableSecs! / hour;
  };
  const balanceOn = async (PayTypeID: number, AsOfDate: Day) => {
    const seconds = await account.value('EMPLOYEE.PTO.GET_PROJECTED_TIME_OFF_BALANCE', {
      PayTypeID,
      AsOfDate,
    });
    return seconds! / hour;
  };
  const listRequests = () => account.rows('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {});
  return { world, account, request, balanceToday, balanceOn, listRequests };
}
const refused = (text: RegExp) => ({
  messageGroup: { messages: [{ messageText: expect.stringMatching(text) }] },
});

test('Requested time off lowers the balance from its first day on, until it is canceled', async () => {
  const { account, request, balanceToday, balanceOn, listRequests } = open();
  const balanceNow = await balanceToday(VACATION);
  const balanceBefore = await balanceOn(VACATION, '2027-03-01');
  const balanceAfter = await balanceOn(VACATION, '2027-03-05');
  // Hours are added at the end of the pay period.
  const afterPayPeriod = await balanceOn(VACATION, '2027-01-18');
  expect(afterPayPeriod - balanceNow).toBeCloseTo(3.08);
  await request(VACATION, ['2027-03-02', '2027-03-03'], 7.5);
  expect(await balanceToday(VACATION)).toEqual(balanceNow);
  expect(await balanceOn(VACATION, '2027-03-01')).toEqual(balanceBefore);
  expect(await balanceOn(VACATION, '2027-03-05')).toEqual(balanceAfter - 15);

  const requests = await listRequests();
  const pending = requests.find(({ StatusType }) => StatusType === 'Requested')!;
  expect(pending).toMatchObject({
    PayTypeName: 'Vacation',
    DurationPerDaySecs: 7.5 * hour,
    StartDateTime: '2027-03-02T04:00:00',
  });
  const cancel = () =>
    account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', {
      TimeOffRequestID: pending.TimeOffRequestID,
    });
  await cancel();
  expect(await balanceOn(VACATION, '2027-03-05')).toBe(balanceAfter);
  await expect(cancel()).rejects.toMatchObject(refused(/canceled anymore/));
});

test('Hours requested for a later day can’t be used for an earlier one, and renew each year', async () => {
  const { request, balanceOn } = open();
  await request(SICK, ['2027-02-09', '2027-02-10', '2027-02-11']);
  expect(await balanceOn(SICK, '2027-01-12')).toBe(24);
  expect(await balanceOn(SICK, '2027-02-11')).toBe(0);
  await expect(request(SICK, ['2027-01-12'])).rejects.toMatchObject(
    refused(/You’d be 8 hours short on Feb 11/),
  );
  await request(SICK, ['2028-01-11']);
});

test.each<{ what: string; type: number; days: Day[]; hours: number; refusal: RegExp }>([
  {
    what: 'made too late',
    type: VACATION,
    days: ['2027-01-12'],
    hours: 8,
    refusal: /too late to request Jan 12/,
  },
  {
    what: 'that includes a day when all are needed',
    type: VACATION,
    days: ['2027-02-12', '2027-02-13'],
    hours: 8,
    refusal: /No time off is allowed on Feb 13/,
  },
  { what: 'for no hours', type: SICK, days: ['2027-01-12'], hours: 0, refusal: /at least one day/ },
  {
    what: 'for more than 24 hours a day',
    type: SICK,
    days: ['2027-01-12'],
    hours: 25,
    refusal: /24 hours/,
  },
  {
    what: 'for a locked day',
    type: SICK,
    days: ['2026-11-10'],
    hours: 8,
    refusal: /Nov 10 is locked/,
  },
])('Refuses a time-off request $what', async ({ type, days, hours, refusal }) => {
  const { request } = open();
  await expect(request(type, days, hours)).rejects.toMatchObject(refused(refusal));
});

test('Requesting an approved day again withdraws its cancellation, and the day stays approved', async () => {
  const { world, account, request, listRequests } = open();
  await request(SICK, ['2027-01-12']);
  const { timeOff, people } = world.book('time', 'A10071');
  const { id, days } = timeOff.requestsOf(people[0]!).at(-1)!;
  days[0]!.status = 'Approved';
  await account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', { TimeOffRequestID: id });
  const requestsBefore = await listRequests();
  await request(SICK, ['2027-01-12']);
  expect(days.map(({ status }) => status)).toEqual(['Approved']);
  expect(await listRequests()).toHaveLength(requestsBefore.length);
});

test('An approved time-off payout can’t be canceled', async () => {
  const { world, account } = open();
  const { timeOff, people, today } = world.book('time', 'A10071');
  const [person] = people;
  const type = timeOff.typesOf(person!, today).find(({ id }) => id === VACATION)!;
  const days = [{ day: today, start: '00:00', seconds: 2 * hour }];
  const payout = timeOff.addRequest(person!, { type, isBuyout: true, note: '', days }, 'Approved');
  await expect(
    account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', { TimeOffRequestID: payout.id }),
  ).rejects.toThrow();
  expect(payout.days).toMatchObject([{ status: 'Approved' }]);
});

test('A time-off request appears among the administrators’ tasks', async () => {
  const { world, request } = open();
  await request(SICK, ['2027-01-12']);
  const book = world.book('time', 'A10071');
  expect(book.timeOff.pendingRequests().map(({ weid }) => weid)).toContain('W1000');
  expect(book.timeOff.daysOffBetween(book.people[0]!, '2027-01-11', '2027-01-13')).toMatchObject([
    {
      name: { en: 'Sick time' },
      start: '2027-01-12T04:00:00',
      end: '2027-01-12T12:00:00',
      status: 'requested',
    },
  ]);
});

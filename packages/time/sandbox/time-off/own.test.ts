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
function atDesk() {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { world, company } = signIn('employee');
  world.setClock('2027-01-04T10:00:00-05:00');
  const account = timeAccount(company);
  const ask = (PayTypeID: number, days: readonly Day[], HoursPerDay = 8) => {
    const AddTimeOffRequestItems = days.map((day) => ({
      RequestedDate: `${day}T04:00:00.000Z`,
      HoursPerDay,
      PayTypeID,
    }));
    return account.call('EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST', {
      AddTimeOffRequest: { TimeOffRequestID: 0, EmpNotes: '', AddTimeOffRequestItems },
    });
  };
  const now = async (type: number) => {
    const { TimeOffPolicyDetails } = await account.call('EMPLOYEE.PTO.GET_TIME_OFF_POLICY', {});
    return (
      TimeOffPolicyDetails!.find(({ PayTypeID }) => PayTypeID === type)!.TimeOffBalance!
        .AvailableSecs! / hour
    );
  };
  const on = async (type: number, AsOfDate: Day) =>
    (await account.value('EMPLOYEE.PTO.GET_PROJECTED_TIME_OFF_BALANCE', {
      PayTypeID: type,
      AsOfDate,
    }))! / hour;
  const requests = () => account.rows('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {});
  return { world, account, ask, now, on, requests };
}
const refused = (text: RegExp) => ({
  messageGroup: { messages: [{ messageText: expect.stringMatching(text) }] },
});

test('Requested time off lowers the balance from its first day on, until it is canceled', async () => {
  const { account, ask, now, on, requests } = atDesk();
  const today = await now(VACATION);
  const before = await on(VACATION, '2027-03-01');
  const then = await on(VACATION, '2027-03-05');
  // Hours are added at the end of the pay period.
  expect((await on(VACATION, '2027-01-18')) - today).toBeCloseTo(3.08);
  await ask(VACATION, ['2027-03-02', '2027-03-03'], 7.5);
  expect(await now(VACATION)).toEqual(today);
  expect(await on(VACATION, '2027-03-01')).toEqual(before);
  expect(await on(VACATION, '2027-03-05')).toEqual(then - 15);

  const [asked] = (await requests()).filter(({ StatusType }) => StatusType === 'Requested');
  expect(asked).toMatchObject({
    PayTypeName: 'Vacation',
    DurationPerDaySecs: 7.5 * hour,
    StartDateTime: '2027-03-02T04:00:00',
  });
  await account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', {
    TimeOffRequestID: asked!.TimeOffRequestID,
  });
  expect(await on(VACATION, '2027-03-05')).toBe(then);
  const again = account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', {
    TimeOffRequestID: asked!.TimeOffRequestID,
  });
  await expect(again).rejects.toMatchObject(refused(/canceled anymore/));
});

test('Hours requested for a later day can’t be used for an earlier one, and renew each year', async () => {
  const { ask, on } = atDesk();
  await ask(SICK, ['2027-02-09', '2027-02-10', '2027-02-11']);
  expect(await on(SICK, '2027-01-12')).toBe(24);
  expect(await on(SICK, '2027-02-11')).toBe(0);
  await expect(ask(SICK, ['2027-01-12'])).rejects.toMatchObject(
    refused(/You’d be 8 hours short on Feb 11/),
  );
  await ask(SICK, ['2028-01-11']);
});

test.each<[what: string, type: number, days: Day[], hours: number, refusal: RegExp]>([
  ['too late', VACATION, ['2027-01-12'], 8, /too late to request Jan 12/],
  [
    'everybody is needed',
    VACATION,
    ['2027-02-12', '2027-02-13'],
    8,
    /No time off is allowed on Feb 13/,
  ],
  ['nothing asked for', SICK, ['2027-01-12'], 0, /at least one day/],
  ['more than a day has', SICK, ['2027-01-12'], 25, /24 hours/],
  ['paid already', SICK, ['2026-11-10'], 8, /Nov 10 is locked/],
])('Refuses a time-off request: %s', async (_what, type, days, hours, refusal) => {
  await expect(atDesk().ask(type, days, hours)).rejects.toMatchObject(refused(refusal));
});

test('Requesting an approved day again withdraws its cancellation, and the day stays approved', async () => {
  const { world, account, ask, requests } = atDesk();
  await ask(SICK, ['2027-01-12']);
  const { timeOff, people } = world.book('time', 'A10071');
  const { id, days } = timeOff.requestsOf(people[0]!).at(-1)!;
  days[0]!.status = 'Approved';
  await account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', { TimeOffRequestID: id });
  const before = (await requests()).length;
  await ask(SICK, ['2027-01-12']);
  expect(days.map(({ status }) => status)).toEqual(['Approved']);
  expect(await requests()).toHaveLength(before);
});

test('An approved time-off payout can’t be canceled', async () => {
  const { world, account } = atDesk();
  const { timeOff, people, today } = world.book('time', 'A10071');
  const [person] = people;
  const type = timeOff.typesOf(person!, today).find(({ id }) => id === VACATION)!;
  const days = [{ day: today, start: '00:00', seconds: 2 * hour }];
  const { id, days: kept } = timeOff.ask(
    person!,
    { type, isBuyout: true, note: '', days },
    'Approved',
  );
  await expect(
    account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', { TimeOffRequestID: id }),
  ).rejects.toThrow();
  expect(kept).toMatchObject([{ status: 'Approved' }]);
});

test('A time-off request appears among the administrators’ tasks', async () => {
  const { world, ask } = atDesk();
  await ask(SICK, ['2027-01-12']);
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

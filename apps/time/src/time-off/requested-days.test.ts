import { addDays } from '@vandrel/core/day';
import { timeAccount } from '@vandrel/time/account';
import { payTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { type TimeOffPolicyDetail, unlimitedBalance } from '@vandrel/time/time-off';
import { expect, test, vi } from 'vitest';
import { IdempotentTimeOffRequest } from './idempotent-time-off-request';
import { loadOlderTimeOffBalances, visibleBalancesOf } from './older-balances';
import { OwnTimeOff } from './own-time-off';
import { balanceAfter, loadDays, type Objection, objectionsTo, secondsOf } from './requested-days';

const hour = 3600;

/** Returns the time off of the bakery's baker. She works from Tuesday to Saturday. */
function ownTimeOff() {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { world, company } = signIn('employee');
  world.setClock('2026-03-05T10:00:00-05:00');
  return new OwnTimeOff(timeAccount(company));
}
/** Returns the hours for each day, or why it has none. */
async function daysOf(
  from: string,
  to: string,
  { preference = {}, hasShifts = true, timeOff = ownTimeOff() } = {},
) {
  await timeOff.load.clearAndLoad();
  const timeOffData = timeOff.load.value!;
  if (!hasShifts) vi.spyOn(timeOff.account, 'rows').mockResolvedValue([]);
  const days = await loadDays(
    timeOff.account,
    { ...timeOffData, preference: { ...timeOffData.preference, ...preference } },
    from,
    to,
  );
  return days.map(({ usualSeconds, noHoursReason }) => noHoursReason ?? usualSeconds / hour);
}

test('Time off is requested only for working days that aren’t off yet', async () => {
  // Memorial Day is a Monday.
  expect(await daysOf('2026-05-22', '2026-05-26')).toEqual([8, 8, 'free', 'holiday', 8]);
  expect(await daysOf('2027-02-12', '2027-02-14')).toEqual([8, 'blackout', 'blackout']);
  // These two days are already approved.
  expect(await daysOf('2026-03-24', '2026-03-26')).toEqual(['asked', 'asked', 8]);
  const mondayToFriday = [8, 'free', 'free', 'holiday', 8];
  const preference = { ScheduleEnabled: false };
  expect(await daysOf('2026-05-22', '2026-05-26', { preference })).toEqual(mondayToFriday);
  expect(await daysOf('2026-05-22', '2026-05-26', { hasShifts: false })).toEqual(mondayToFriday);
});

test.each([true, false])(
  'A shift on the last Sunday of a company’s week doesn’t affect the next week, with a known week start: %s',
  async (isWeekStartKnown) => {
    const timeOff = ownTimeOff();
    if (!isWeekStartKnown)
      vi.spyOn(timeOff.account, 'policy').mockRejectedValue(new Error('Not available'));
    const shift = {
      ScheduleID: 1,
      PayTypeID: 0,
      StartDateTime: '2026-04-12T04:00:00',
      EndDateTime: '2026-04-12T12:00:00',
    };
    await timeOff.load.clearAndLoad();
    vi.spyOn(timeOff.account, 'rows').mockResolvedValue([shift]);
    const days = await loadDays(timeOff.account, timeOff.load.value!, '2026-04-11', '2026-04-14');
    expect(
      days.map(({ usualSeconds, noHoursReason }) => noHoursReason ?? usualSeconds / hour),
    ).toEqual(['free', 8, 8, 8]);
  },
);

test('The other half of a day can be requested if the employee is already off for half of it', async () => {
  const timeOff = ownTimeOff();
  const days = { '2026-04-07': 8, '2026-04-08': 8, '2026-04-09': 4 };
  const items = Object.entries(days).map(([day, HoursPerDay]) => ({
    RequestedDate: `${day}T04:00:00.000Z`,
    HoursPerDay,
    PayTypeID: payTypes.VACATION,
  }));
  await new IdempotentTimeOffRequest(timeOff, 'daysOff').send('', items);
  expect(await daysOf('2026-04-07', '2026-04-09', { timeOff })).toEqual(['asked', 'asked', 4]);
});

test.each([
  [undefined, 8],
  ['', 0],
  ['7.5', 7.5],
  ['7:30', 7.5],
])('Entering %j counts as %s hours', (entered, hours) => {
  expect(
    secondsOf({ day: '2026-05-22', start: '04:00', usualSeconds: 8 * hour }, entered) / hour,
  ).toBe(hours);
});

const rules = {
  MinRequiredDaysBeforeTOR: 0,
  DoNotAllowTORBelowMaxNegative: true,
  MaxNegativeSecs: 0,
  HideBalanceOnEmpTOR: false,
};
interface Case {
  what: string;
  type?: Partial<TimeOffPolicyDetail>;
  /** The requested hours of each day. */
  hours: number[];
  /** In hours. */
  balance?: number;
  objection?: Objection;
}
test.each<Case>([
  { what: 'within the balance', hours: [8, 0, 4], balance: 12 },
  {
    what: 'two hours above the balance',
    hours: [8, 4],
    balance: 10,
    objection: { kind: 'negative', seconds: 2 * hour },
  },
  {
    what: 'two hours above the balance, which is allowed',
    type: { MaxNegativeSecs: 2 * hour },
    hours: [8, 4],
    balance: 10,
  },
  {
    what: 'above a balance without a limit',
    type: { DoNotAllowTORBelowMaxNegative: false },
    hours: [8, 4],
    balance: 10,
  },
  { what: 'with an unknown balance', hours: [8, 4] },
  { what: 'without any hours', hours: [0, 0], balance: 10, objection: { kind: 'nothing' } },
  {
    what: 'sent too late',
    type: { MinRequiredDaysBeforeTOR: 14, RestrictTORByMinDays: true },
    hours: [8],
    balance: 10,
    objection: { kind: 'late', day: '2026-03-19' },
  },
  {
    what: 'sent later than recommended',
    type: { MinRequiredDaysBeforeTOR: 14 },
    hours: [8],
    balance: 10,
    objection: { kind: 'lateWarning', day: '2026-03-19' },
  },
])('Checks a time off request $what', ({ type, hours, balance, objection }) => {
  const request = {
    days: hours.map((count, index) => ({ day: `2026-03-1${index}`, seconds: count * hour })),
    balance: balance === undefined ? undefined : balance * hour,
    today: '2026-03-05',
  };
  const objections = objectionsTo(request, { ...rules, ...type } as TimeOffPolicyDetail);
  expect(objections).toEqual(objection ? [objection] : []);
});

test.each([
  {
    what: '24 hours of each year are enough',
    hours: [8, 8, 8, 8, 8, 8],
    objections: [{ kind: 'newYear' }],
  },
  {
    what: 'the new year has too few',
    hours: [8, 8, 8, 8, 8, 12],
    objections: [{ kind: 'negative', seconds: 4 * hour }],
  },
])(
  'Time off across New Year is checked against the balance of each year: $what',
  ({ hours, objections }) => {
    const days = hours.map((count, index) => ({
      day: addDays('2026-12-29', index),
      seconds: count * hour,
    }));
    expect(
      objectionsTo({ days, balance: 24 * hour, today: '2026-12-28' }, rules as TimeOffPolicyDetail),
    ).toEqual(objections);
  },
);

test('An unlimited balance is never used up', () => {
  expect(balanceAfter(unlimitedBalance, [{ day: '2026-03-10', seconds: 8 * hour }])).toBe(
    unlimitedBalance,
  );
});

test('Balances from the older service are loaded again after a minute', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { requestsTo, company, conditions } = signIn('employee');
  conditions.add({ address: '/Timeoff', body: { accounts: [] } });
  for (const wait of [0, 30_000, 30_000]) {
    vi.setSystemTime(Date.now() + wait);
    await loadOlderTimeOffBalances(timeAccount(company));
  }
  expect(requestsTo('/Timeoff')).toHaveLength(2);
});

test('Balances from the older service are shown even if some of their data is missing', () => {
  const balance = { amount: 8, unit: 'hours' as const };
  const brokenBalance = { ...balance, amount: '8' as unknown as number };
  const accounts = [
    { displayName: 'Sick', balance, policies: { isVisible: true, displayRank: 2 } },
    { displayName: 'Other', balance, policies: { isVisible: true } },
    { displayName: 'Vacation', balance, policies: { isVisible: true, displayRank: 1 } },
    { displayName: 'Secret', balance, policies: { isVisible: false, displayRank: 0 } },
    {
      displayName: 'Broken',
      balance: brokenBalance,
      policies: { isVisible: true, displayRank: 0 },
    },
    {},
  ];
  expect(visibleBalancesOf(accounts).map(({ displayName }) => displayName)).toEqual([
    'Vacation',
    'Sick',
    'Other',
  ]);
});

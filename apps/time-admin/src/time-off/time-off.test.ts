import { Tracker } from '@vandrel/framework/tracking';
import { durationTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import {
  type BuyoutPayType,
  dayOffDurationIn,
  type ScheduledTimeOff,
} from '@vandrel/time/time-off';
import { requestStatusIds } from '@vandrel/time/time-off-status';
import { expect, test, vi } from 'vitest';
import { calendarAnalytics } from './calendar-analytics';
import { timeOffRights } from './environment';
import { countsOf, monthDaysIn, statusOfGroup } from './month-days';
import { assignAnalytics, pauseAnalytics } from './person/drawer-analytics';
import { loadTimeOffPerson, throwIfRefused } from './person/person';
import { tabsFor } from './person/person-tabs';
import { hoursFault, itemsOf, limitOf, scheduledDaysOf, worthOf } from './person/scheduled-hours';
import { requestFilterOf } from './time-off-filters';

type Status = ScheduledTimeOff['StatusType'];

test('An employee’s time off page uses the new date after midnight', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-03T23:50') });
  const person = await loadTimeOffPerson({ tlrUserId: 1 }, signIn('admin').company);
  expect(person.today).toBe('2027-01-03');
  vi.setSystemTime(new Date('2027-01-04T00:10'));
  expect(person.today).toBe('2027-01-04');
});

test.each<[string, ...Status[]]>([
  ['Pending', 'CancellationRequested', 'NonWork'],
  ['Approved', 'CancellationDenied'],
  ['PendingAndApproved', 'Approved', 'Requested'],
  ['NonWork', 'NonWork'],
  ['PendingAndApproved', ...([requestStatusIds.Requested, requestStatusIds.Approved] as never[])],
])('The calendar shows %s for a day with the statuses %s %s', (status, ...all) => {
  expect(statusOfGroup(all.map((StatusType) => ({ StatusType })))).toBe(status);
});

test('The calendar leaves out denied and canceled days, and tolerates incomplete data', () => {
  const request = (TimeOffRequestID: number, StatusType: string) =>
    ({ TimeOffRequestID, StatusType, PayTypeName: 'Vacation' }) as ScheduledTimeOff;
  const group = (day: string, ...Requests: ScheduledTimeOff[]) => ({
    PayTypeGroupKey: `${day}T00:00:00Z`,
    Requests,
  });
  const month = monthDaysIn({
    Success: true,
    StatusCode: 200,
    TimeOffRequests: [
      {},
      {
        PayTypeRequests: [
          {},
          group('2026-03-05', request(1, 'Cancellation Requested'), request(2, 'Denied')),
        ],
      },
      { PayTypeRequests: [group('2026-03-06', request(3, 'Cancellation Approved'))] },
    ],
    BlackOutDates: [{ Date: '2026-03-06T00:00:00', PayTypeNames: ['Vacation'] }],
  });
  expect(Object.keys(month.groups)).toEqual(['2026-03-05']);
  const counts = countsOf(month, { from: '2026-03-01', to: '2026-03-31' });
  expect(counts).toEqual({
    approved: 0,
    approvedDays: 0,
    pending: 1,
    pendingDays: 1,
    blackouts: 1,
    holidays: 0,
  });
});

const vacation = {
  CurrentAvailableSecs: 40 * 3600,
  BuyOutType: 'Percentage',
  MaxPercentageBuyout: 25,
  MaxHoursBuyout: 80,
} as BuyoutPayType;
test.each<[limit: number, Partial<BuyoutPayType>]>([
  [10, {}],
  [10, { BuyOutType: 'BUYOUT_PERCENTAGE', MaxHoursBuyout: 0 }],
  [40, { BuyOutType: 'Hours' }],
  [0, { CurrentAvailableSecs: 0 }],
  [0, { CurrentAvailableSecs: -3600, BuyOutType: 'Hours' }],
  [29, { CurrentAvailableSecs: 100 * 3600, MaxPercentageBuyout: 29 }],
  [2.3, { MaxHoursBuyout: 2.3, BuyOutType: 'Hours' }],
])('An employee can be paid out %s hours of the balance %o', (limit, change) =>
  expect(limitOf({ ...vacation, ...change }) / 3600).toBe(limit),
);

test.each([
  ['a text', 'That day is a holiday.', 'That day is a holiday.'],
  ['a message record', { messageText: 'That day is a holiday.' }, 'That day is a holiday.'],
  ['an empty record', {}, 'qel.core.error.refusedText'],
])('Refused time off shows a reason if the service sends %s', (_what, message, shown) => {
  signIn('admin');
  const shownMessage = expect.objectContaining({ messageText: shown });
  expect(() => throwIfRefused({ Messages: [message] })).toThrow(
    expect.objectContaining({ messageGroup: { messages: [shownMessage] } }),
  );
});

test('A payout amount with half a cent is rounded up', () =>
  expect(worthOf(12.25, 17.9).toString()).toBe('219.28'));

test.each([
  ['8', undefined],
  ['7.25', undefined],
  ['7:20', undefined],
  ['24', undefined],
  ['0', undefined],
  ['7.125', 'decimals'],
  ['24.01', 'range'],
  ['24:01', 'range'],
  ['-1', 'negative'],
  ['', 'missing'],
  ['eight', 'missing'],
])('Entering "%s" hours for a day gives the error %s', (typed, fault) =>
  expect(hoursFault(typed)).toBe(fault),
);

test('Scheduled days are sent in the company’s local time, without days of 0 hours', () => {
  const days = { from: '2026-03-06', to: '2026-03-09' };
  const items = itemsOf(
    scheduledDaysOf({
      ...days,
      hours: { '2026-03-09': '3:30' },
      starts: { '2026-03-09': '13:00' },
      usualStart: '06:00',
    }),
  );
  expect(items).toEqual([
    { TimeOffRequestedDate: '2026-03-06T06:00:00.000Z', HoursPerDay: 8 },
    { TimeOffRequestedDate: '2026-03-09T13:00:00.000Z', HoursPerDay: 3.5 },
  ]);
});

test('Time off covers the Saturdays that an employee is scheduled to work, and skips their free Mondays', () => {
  const shift = (day: string) => ({
    StartDateTime: `${day}T04:00:00`,
    EndDateTime: `${day}T12:30:00`,
    UnpaidSeconds: 1800,
  });
  const days = { from: '2026-03-06', to: '2026-03-16' };
  const hoursBy = (firstDay: number | undefined, planned: string[]) => {
    const scheduledDays = scheduledDaysOf(
      { ...days, hours: {}, starts: {}, usualStart: '04:00' },
      { shifts: planned.map(shift), firstDay },
    );
    return scheduledDays.map(({ hours }) => hours).join(' ');
  };
  // The last week isn't planned yet.
  expect(hoursBy(0, ['2026-03-07', '2026-03-10', '2026-03-14'])).toBe('0 8 0 0 8 0 0 0 8 0 8');
  // If weeks begin on Monday, or if the first day isn't known, the shift on Sunday belongs to the
  // week before. So the new week still counts as not planned.
  for (const firstDay of [1, undefined])
    expect(hoursBy(firstDay, ['2026-03-07', '2026-03-08'])).toBe('0 8 8 8 8 8 8 8 0 0 8');
});

test('A holiday takes no hours from the balance unless the user enters some', () => {
  const days = { from: '2026-12-24', to: '2026-12-28' };
  const planned = { shifts: [], firstDay: 0, holidays: { '2026-12-25': 'Christmas Day' } };
  const hoursWith = (hours: Record<string, string>) =>
    scheduledDaysOf({ ...days, hours, starts: {}, usualStart: '04:00' }, planned).map(
      (one) => one.hours,
    );
  expect(hoursWith({})).toEqual(['8', '0', '0', '0', '8']);
  expect(hoursWith({ '2026-12-25': '8' })).toEqual(['8', '8', '0', '0', '8']);
});

test('A shift of 7 hours and 15 minutes is shown in the user’s format and can be sent that way', () => {
  const day = '2026-03-10';
  const shifts = [{ StartDateTime: `${day}T04:00:00`, EndDateTime: `${day}T11:15:00` }];
  const entered = { from: day, to: day, hours: {}, starts: {}, usualStart: '04:00' };
  for (const [TimeDurationType, shownHours] of [
    [durationTypes.DECIMAL, '7.25'],
    [durationTypes.MINUTES, '7:15'],
  ] as const) {
    const [scheduledDay] = scheduledDaysOf(entered, { shifts, firstDay: 0 }, { TimeDurationType });
    expect(scheduledDay!.hours).toEqual(shownHours);
    expect(dayOffDurationIn(shownHours, { TimeDurationType })).toEqual(7.25 * 3600);
  }
});

test('The request filter sends only the filters in use, with all organization units together', () => {
  const none = { status: [], type: [], unit: [], job: [], distribution: [], custom: [] };
  const choice = (id: string) => [{ id, name: id }];
  expect(requestFilterOf(none)).toBeUndefined();
  expect(
    requestFilterOf({ ...none, status: ['Denied'], unit: choice('20'), job: choice('31') }),
  ).toEqual({
    SelectedRequestStatusIDs: [4],
    SelectedOrganizationIDs: [20, 31],
  });
});

test('A user with view rights gets only the requests tab, and needs both rights to decide requests', () => {
  const view = { AllowView: true, AllowAdd: false, AllowEdit: false, AllowDelete: false };
  const rightsWith = (...settings: string[]) =>
    timeOffRights({
      HasFullAccess: false,
      FeatureAccessTemplateDetails: [{ SectionType: 'TIMEOFF_REQUEST', ...view }],
      FeatureAccessTemplateDetailSettings: settings.map((AdditionalSettingsType) => ({
        AdditionalSettingsType,
        IsEnabled: true,
      })),
    });
  expect(tabsFor(rightsWith())).toEqual(['REQUESTS']);
  expect(rightsWith('APPROVE_REQUESTS').canDecide).toBe(false);
  expect(rightsWith('APPROVE_REQUESTS', 'DENY_REQUESTS').canDecide).toBe(true);
  const withCombinedRight = rightsWith('TIME_OFF_REQUEST_APPROVE_DENY');
  expect(withCombinedRight.canDecide).toBe(true);
  expect(withCombinedRight.canApprove).toBe(true);
});

const counts = {
  approved: 1,
  approvedDays: 1,
  pending: 2,
  pendingDays: 2,
  blackouts: 0,
  holidays: 1,
};
test.each<[what: string, report: () => void, event: Record<string, unknown>]>([
  [
    'the requests of one day if the calendar is shown on a phone',
    () =>
      calendarAnalytics.show({ counts, month: 'Mar, 2026', isFiltered: false }, { isPhone: true }),
    {
      dimension93: '3 Time Off Requests Displayed Per Day',
      dimension122: 'Search / Filter Present: No',
      dimension154:
        '1 Approved Time Off Requests, 1 Days with Approved Time off, 2 Pending Time Off Requests,2 Days with Pending time Off, 0  Blackout Dates, 1 Holiday Dates',
    },
  ],
  [
    'how far an opened day is in the future',
    () =>
      calendarAnalytics.openDay('2026-03-14', '2026-03-13', {
        groups: 1,
        pending: 1,
        approved: 0,
        filters: ['Sick', 'Pending'],
      }),
    {
      label: 'Future Date',
      dimension68: '1 Days from Current Date',
      dimension136: 'Pending, Sick',
      dimension159: 2,
    },
  ],
  [
    'a saved policy assignment without the kind of the employee’s id',
    () =>
      assignAnalytics.saved('W1', 'Standard', {
        result: 'Success',
        days: 3,
        landing: ': Summary',
      }),
    { dimension77: undefined, dimension68: '3 Days', dimension167: 'W1' },
  ],
  [
    'the number of pauses after one was added',
    () => pauseAnalytics.added('W1', 'Vacation', 2),
    { dimension93: '2 Pauses', dimension77: 'WEID' },
  ],
])('Analytics reports %s', async (_what, report, event) => {
  const fire = vi.spyOn(Tracker.events, 'fire').mockReturnValue(undefined as never);
  report();
  await expect.poll(() => fire).toHaveBeenCalledOnce();
  const [[, sentEvent]] = fire.mock.calls as [[unknown, unknown]];
  expect(sentEvent).toMatchObject(event);
});

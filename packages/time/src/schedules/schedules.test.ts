import { expect, test } from 'vitest';
import { payTypes } from '../codes/codes';
import type { ScheduleDetail } from '../operations/operations';
import { dayEntriesOf, daysOf, shiftCalendarEntries, timeOffCalendarEntries } from './schedules';

const entry = (ScheduleID: number, start: string, end: string) =>
  ({
    ScheduleID,
    PayTypeID: payTypes.WORK,
    StartDateTime: `2026-03-05T${start}:00`,
    EndDateTime: `2026-03-05T${end}:00`,
    Notes: '',
  }) as ScheduleDetail;
const shift = [entry(7, '10:30', '14:00'), entry(7, '10:00', '10:30'), entry(7, '06:00', '10:00')];

test.each<[now: string, what: string, entries: ScheduleDetail[], upcoming: string[]]>([
  ['05:00', 'the stretches of a shift', shift, ['7: 06:00 to 14:00']],
  ['06:30', 'one that has begun', shift, []],
  [
    '06:30',
    'a second one on the day',
    [...shift, entry(8, '18:00', '22:00')],
    ['8: 18:00 to 22:00'],
  ],
])('At %s, finds the shifts that can be given away: %s', (now, _what, entries, upcoming) => {
  const { schedulesStartEndTimes } = dayEntriesOf(
    entries,
    [entry(0, '06:00', '14:00')],
    `2026-03-05T${now}:00`,
  );
  const told = schedulesStartEndTimes.map(
    (one) => `${one.ScheduleID}: ${one.StartTime.slice(11, 16)} to ${one.EndTime.slice(11, 16)}`,
  );
  expect(told).toEqual(upcoming);
});

test('Calendar entries get their type from the list they are in, not from the service’s codes', () => {
  const StartDateTime = '2026-03-05T08:00:00';
  const EndDateTime = '2026-03-05T16:00:00';
  const shift = {
    ScheduleID: 7,
    ScheduleDetailID: 7,
    PayTypeID: payTypes.WORK,
    StartDateTime,
    EndDateTime,
  };
  const approved = {
    TimeSlicePostID: 1,
    ActualDateTimeIn: StartDateTime,
    ActualDateTimeOut: EndDateTime,
    EventType: 1,
  };
  const asked = { TimeOffRequestDetailID: 2, StartDateTime, EndDateTime, EventType: 40 };
  const plans = [
    ...shiftCalendarEntries([shift]),
    ...timeOffCalendarEntries({ TimeOffApprovals: [approved], TimeOffRequests: [asked] }),
  ];
  expect(plans.map(({ kind }) => kind)).toEqual(['shift', 'timeOff', 'requested']);
});

test('An entry that ends at midnight counts for one day, and a night shift for two', () => {
  expect(daysOf({ start: '2026-03-05T00:00:00', end: '2026-03-06T00:00:00' })).toEqual([
    '2026-03-05',
  ]);
  expect(daysOf({ start: '2026-03-31T22:00:00', end: '2026-04-01T06:00:00' })).toEqual([
    '2026-03-31',
    '2026-04-01',
  ]);
});

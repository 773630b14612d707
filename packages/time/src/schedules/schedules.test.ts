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
const morningShift = [
  entry(7, '10:30', '14:00'),
  entry(7, '10:00', '10:30'),
  entry(7, '06:00', '10:00'),
];
const eveningShift = entry(8, '18:00', '22:00');

test.each<{ now: string; what: string; work: ScheduleDetail[]; upcoming: string[] }>([
  {
    now: '05:00',
    what: 'a shift with three entries',
    work: morningShift,
    upcoming: ['7: 06:00 to 14:00'],
  },
  { now: '06:30', what: 'none if it has begun', work: morningShift, upcoming: [] },
  {
    now: '06:30',
    what: 'the second one',
    work: [...morningShift, eveningShift],
    upcoming: ['8: 18:00 to 22:00'],
  },
])('At $now, the employee can offer to colleagues: $what', ({ now, work, upcoming }) => {
  const timeOff = [entry(0, '06:00', '14:00')];
  const { schedulesStartEndTimes } = dayEntriesOf(work, timeOff, `2026-03-05T${now}:00`);
  const found = schedulesStartEndTimes.map(
    (shift) =>
      `${shift.ScheduleID}: ${shift.StartTime.slice(11, 16)} to ${shift.EndTime.slice(11, 16)}`,
  );
  expect(found).toEqual(upcoming);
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
  const requested = { TimeOffRequestDetailID: 2, StartDateTime, EndDateTime, EventType: 40 };
  const timeOff = { TimeOffApprovals: [approved], TimeOffRequests: [requested] };
  const entries = [...shiftCalendarEntries([shift]), ...timeOffCalendarEntries(timeOff)];
  expect(entries.map(({ kind }) => kind)).toEqual(['shift', 'timeOff', 'requested']);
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

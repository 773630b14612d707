import { payTypes } from '@vandrel/time/codes';
import type { EmployeeCalendar, ScheduleDetail } from '@vandrel/time/operations';
import { expect, test } from 'vitest';
import { type CalendarItem, calendarContentOf } from './calendar-items';
import { hourRangeOf, piecesOf } from './week';

const nothing: EmployeeCalendar = {
  TimeOffApprovals: [],
  TimeOffRequests: [],
  BlackOutDates: [],
  Holidays: [],
};
const stretch = (StartDateTime: string, EndDateTime: string, PayTypeID: number = payTypes.WORK) =>
  ({ StartDateTime, EndDateTime, PayTypeID }) as ScheduleDetail;

test('The calendar marks a day with available shifts once, and a holiday can also be a blackout date', () => {
  const available = ['2026-03-07T08:00:00', '2026-03-07T13:00:00', '2026-03-08T06:00:00'].map(
    (StartDateTime) => ({ StartDateTime }),
  );
  const day = '2026-03-07T00:00:00';
  const calendar = {
    ...nothing,
    BlackOutDates: [day],
    Holidays: [{ Date: day, Name: 'Day of bread' }],
  };
  const content = calendarContentOf({
    calendar,
    available,
    stretches: [stretch('2026-03-07T04:00:00', '2026-03-07T12:30:00')],
  });
  expect(content.itemsOn('2026-03-07')).toMatchObject([
    { kind: 'work', end: '2026-03-07T12:30:00' },
    { kind: 'available', end: '2026-03-07T23:59:00' },
  ]);
  expect(content.factsOf('2026-03-07')).toEqual({ isBlackout: true, holiday: 'Day of bread' });
  expect(content.description).toMatch(
    /1 Blackout Dates, 1 Holiday Dates, 1 Shifts Displayed, 2 Days with Available Shifts$/,
  );
});

test('A night shift is drawn on both of its days, and overlapping items are side by side', () => {
  const night: CalendarItem = {
    kind: 'work',
    start: '2026-03-05T22:00:00',
    end: '2026-03-06T06:30:00',
  };
  const off: CalendarItem = {
    kind: 'timeOff',
    start: '2026-03-06T06:00:00',
    end: '2026-03-06T08:00:00',
  };
  const evening = piecesOf([night], '2026-03-05');
  expect(evening).toMatchObject([{ from: 22 * 60, to: 24 * 60, lane: 0, lanes: 1 }]);
  expect(hourRangeOf(evening)).toEqual({ first: 16, last: 24 });
  expect(piecesOf([off, night], '2026-03-06')).toMatchObject([
    { from: 0, to: 6.5 * 60, lane: 0, lanes: 2 },
    { from: 6 * 60, to: 8 * 60, lane: 1, lanes: 2 },
  ]);
});

import { expect, test, vi } from 'vitest';
import { noEndDay } from '../../data/review-codes';
import type { Review, ReviewSchedule, ScheduleType } from '../../data/review-records';
import {
  deadlineSummaryOf,
  dueStatusOfSchedule,
  durationTextOf,
  lastDayOfReviewYear,
  nextOccurrenceDay,
  participationOf,
  wholeRange,
} from './days';
import { dateOnlyTimeOf, dayIn, endOfDayTimeOf, startOfDayTimeOf } from './local-time';

test('Every date format of the review service is read as the same day', () => {
  const day = '2026-01-05';
  expect(startOfDayTimeOf(day)).toBe('1/5/2026, 12:00:00 AM');
  expect(dateOnlyTimeOf(day)).toBe('1/5/2026');
  expect(endOfDayTimeOf(day)).toBe('2026-01-05T23:59:59');
  expect([startOfDayTimeOf(day), dateOnlyTimeOf(day), endOfDayTimeOf(day)].map(dayIn)).toEqual([
    day,
    day,
    day,
  ]);
  const none = [undefined, null, '', 'soon', '0001-01-01T00:00:00', '1/1/0001, 12:00:00 AM'];
  expect(none.map(dayIn)).toEqual(none.map(() => undefined));
});

test('In New York, times with a time zone are read as the right day', () => {
  vi.stubEnv('TZ', 'America/New_York');
  expect(
    ['2026-01-05T05:00:00Z', '2026-01-06T04:59:59Z', '2026-01-05T00:00:00Z'].map(dayIn),
  ).toEqual(Array(3).fill('2026-01-05'));
});

const beforeHireDate = { startModifier: 14, endModifier: 21, dateOption: 'before' } as const;
const afterHireDate = { startModifier: 80, endModifier: 14 } as const;
const dates = (startDate: string, duration: string | number): ReviewSchedule => ({
  startDate,
  duration,
});

test.each<{
  title: string;
  scheduleType: ScheduleType;
  schedule: ReviewSchedule;
  startDate?: string;
  endDate?: string;
  hireDate?: string;
  /** Missing if the employee doesn't take part. */
  days?: string;
}>([
  {
    title: 'on fixed days',
    scheduleType: 'instance',
    schedule: dates('1/5/2026', '9.23:59:59'),
    days: '2026-01-05 2026-01-14',
  },
  {
    title: 'on fixed days, while the clocks go forward',
    scheduleType: 'yearly',
    schedule: dates('3/1/2026', '30.23:59:59'),
    days: '2026-03-01 2026-03-31',
  },
  {
    title: 'on fixed days, while the clocks go back',
    scheduleType: 'monthly',
    schedule: dates('10/31/2026', '1.23:59:59'),
    days: '2026-10-31 2026-11-01',
  },
  {
    title: 'the duration includes the hour of a longer day',
    scheduleType: 'instance',
    schedule: dates('10/5/2026', '31.00:59:59'),
    days: '2026-10-05 2026-11-04',
  },
  {
    title: 'the duration lacks the hour of a shorter day',
    scheduleType: 'instance',
    schedule: dates('3/1/2026', '30.22:59:59'),
    days: '2026-03-01 2026-03-31',
  },
  {
    title: 'the duration is in milliseconds',
    scheduleType: 'instance',
    schedule: dates('1/5/2026', 863_999_000),
    days: '2026-01-05 2026-01-14',
  },
  {
    title: 'the duration is in milliseconds, with the hour of a longer day',
    scheduleType: 'instance',
    schedule: dates('10/5/2026', 2_681_999_000),
    days: '2026-10-05 2026-11-04',
  },
  {
    title: 'around an anniversary',
    scheduleType: 'anniversaryYearly',
    schedule: beforeHireDate,
    startDate: '2026-01-01',
    endDate: '2026-12-31',
    hireDate: '2020-05-20',
    days: '2026-05-06 2026-05-27',
  },
  {
    title: 'around an anniversary in the next year',
    scheduleType: 'anniversaryInstance',
    schedule: beforeHireDate,
    startDate: '2026-06-01',
    hireDate: '2020-05-20',
    days: '2027-05-06 2027-05-27',
  },
  {
    title: 'the employee was hired in the review year',
    scheduleType: 'anniversaryYearly',
    schedule: beforeHireDate,
    startDate: '2026-01-01',
    hireDate: '2026-05-20',
  },
  {
    title: 'hired on 29 February, in another year',
    scheduleType: 'anniversaryYearly',
    schedule: { endModifier: 0 },
    startDate: '2027-01-01',
    hireDate: '2024-02-29',
    days: '2027-03-01 2027-03-01',
  },
  {
    title: 'hired on 29 February, in a leap year',
    scheduleType: 'anniversaryYearly',
    schedule: { endModifier: 0 },
    startDate: '2028-01-01',
    hireDate: '2024-02-29',
    days: '2028-02-29 2028-02-29',
  },
  {
    title: 'hired on 29 February, in a review year from 1 March on',
    scheduleType: 'anniversaryYearly',
    schedule: { endModifier: 0 },
    startDate: '2027-03-01',
    hireDate: '2024-02-29',
    days: '2028-02-29 2028-02-29',
  },
  {
    title: 'after the hire date',
    scheduleType: 'newHire',
    schedule: afterHireDate,
    startDate: '1/1/2026',
    endDate: noEndDay,
    hireDate: '2026-02-01',
    days: '2026-04-22 2026-05-06',
  },
  {
    title: 'hired before the review period',
    scheduleType: 'newHire',
    schedule: afterHireDate,
    startDate: '1/1/2026',
    endDate: noEndDay,
    hireDate: '2025-12-31',
  },
  {
    title: 'hired after the review period',
    scheduleType: 'newHire',
    schedule: afterHireDate,
    startDate: '1/1/2026',
    endDate: '2026-03-31',
    hireDate: '2026-04-01',
  },
])(
  'Calculates the days on which an employee takes part: $title',
  ({ scheduleType, schedule, startDate = '', endDate = '', hireDate, days }) => {
    const review = {
      reviewPeriod: { startDate, endDate },
      schedules: { scheduleType, self: schedule },
    } as Review;
    const range = participationOf(review, 'self', hireDate);
    expect(range && `${range.from} ${range.to}`).toBe(days);
  },
);

test.each([
  ['2026-03-15', '2027-03-14'],
  ['2026-01-01', '2026-12-31'],
  ['2024-02-29', '2025-02-28'],
  ['2027-03-01', '2028-02-29'],
])('A review year that starts on %s ends on %s', (first, last) =>
  expect(lastDayOfReviewYear(first)).toBe(last),
);

test('A repeating review starts on the same day of the month, or on the last day of a shorter month', () => {
  expect(nextOccurrenceDay('2025-01-31', 'monthly')).toBe('2025-02-28');
  expect(nextOccurrenceDay('2025-11-30', 'quarterly')).toBe('2026-02-28');
  expect(nextOccurrenceDay('2024-02-29', 'yearly')).toBe('2025-02-28');
  expect(durationTextOf({ from: '2026-03-01', to: '2026-03-31' })).toBe('30.23:59:59');
});

const due = (to: number) => dates('2026-10-20T00:00:00', `${to}.23:59:59`);

// Clocks go back on 1 November, so that day has 25 hours.
test.each([
  [11, 'overdue'],
  [12, 'today'],
  [13, 'tomorrow'],
  [14, 'week'],
  [19, 'week'],
  [20, undefined],
])(
  'A review that ends %i days after October 20 has the due status %s on November 1',
  (days, status) => expect(dueStatusOfSchedule(due(days), '2026-11-01')).toBe(status),
);

test('A review isn’t due before it has started or once all assessments are completed', () => {
  expect(dueStatusOfSchedule(due(1), '2026-10-19')).toBe(undefined);
  expect(dueStatusOfSchedule({ ...due(1), allAssessmentsHaveCompleted: true }, '2026-10-20')).toBe(
    undefined,
  );
});

test('The nearest deadlines determine how urgent a review is', () => {
  const period = { startDate: '2026-10-20', endDate: noEndDay, relativeStart: -14 };
  const schedules = { manager: due(13), self: due(15), peer: due(11) };
  expect(
    deadlineSummaryOf(
      { period, schedules: { scheduleType: 'instance', ...schedules } },
      '2026-11-01',
    ),
  ).toEqual({
    count: 2,
    isImminent: true,
  });
  expect(
    deadlineSummaryOf(
      { period, schedules: { scheduleType: 'newHire', ...schedules } },
      '2026-11-01',
    ).count,
  ).toBe(0);
  expect(wholeRange({ period, schedules: { scheduleType: 'monthly', ...schedules } })).toEqual({
    from: '2026-10-20',
    to: '2026-11-04',
  });
  expect(wholeRange({ period, schedules: { scheduleType: 'newHire' } })).toEqual({
    from: '2026-10-06',
    to: noEndDay,
  });
});

import { addDays, type Day } from '@vandrel/core/day';
import { range } from 'es-toolkit';
import { expect, test } from 'vitest';
import {
  areSemiMonthlyStarts,
  checkDateBounds,
  firstPeriodEnd,
  type PayFrequency,
  type PaySchedule,
  payday,
  periodAt,
} from './pay-schedule';

const schedule = (
  frequency: PayFrequency,
  ...cycles: [start: Day, payday: Day, isAtMonthsEnd?: boolean][]
): PaySchedule => ({
  frequency,
  checkDateAdjustment: 'BEFORE',
  scheduleDetails: cycles.map(
    ([initialStartDate, initialCalculatedCheckDate, forceEndOfMonthCheckDateRule], index) => ({
      cycleNumber: index === 0 ? 1 : 2,
      initialStartDate,
      initialCalculatedCheckDate,
      ...(forceEndOfMonthCheckDateRule && { forceEndOfMonthCheckDateRule }),
    }),
  ),
});

test.each<[string, PaySchedule, [number, Day, Day, Day][]]>([
  [
    'weeks',
    schedule('WEEKLY', ['2026-12-21', '2027-01-01']),
    [
      [0, '2026-12-21', '2026-12-27', '2027-01-01'],
      [9, '2027-02-22', '2027-02-28', '2027-03-05'],
    ],
  ],
  [
    'two weeks',
    schedule('BI_WEEKLY', ['2028-02-21', '2028-03-10']),
    [[0, '2028-02-21', '2028-03-05', '2028-03-10']],
  ],
  [
    'months from their last day, one of them in a leap year',
    schedule('MONTHLY', ['2027-12-31', '2028-01-31']),
    [
      [1, '2028-01-31', '2028-02-28', '2028-02-29'],
      [2, '2028-02-29', '2028-03-30', '2028-03-31'],
      [14, '2029-02-28', '2029-03-30', '2029-03-31'],
    ],
  ],
  [
    'half months, paid in the middle and on the last day',
    schedule('SEMI_MONTHLY', ['2027-01-01', '2027-01-15'], ['2027-01-16', '2027-01-30', true]),
    [
      [1, '2027-01-16', '2027-01-31', '2027-01-31'],
      [2, '2027-02-01', '2027-02-15', '2027-02-15'],
      [3, '2027-02-16', '2027-02-28', '2027-02-28'],
      [-1, '2026-12-16', '2026-12-31', '2026-12-31'],
    ],
  ],
  [
    'quarters',
    schedule('QUARTERLY', ['2026-11-30', '2027-02-28']),
    [[1, '2027-02-28', '2027-05-29', '2027-05-28']],
  ],
])('Pay periods and check dates are calculated correctly for %s', (_, dates, expected) => {
  const found = expected.map(([number]) => {
    const { startDate, endDate, calculatedCheckDate } = periodAt(dates, number);
    return [number, startDate, endDate, calculatedCheckDate];
  });
  expect(found).toEqual(expected);
});

const january = range(31).map((index) => addDays('2027-01-01', index));

test.each<PayFrequency>([
  'WEEKLY',
  'BI_WEEKLY',
  'MONTHLY',
  'QUARTERLY',
  'SEMI_ANNUALLY',
  'ANNUALLY',
])('%s pay periods never overlap or skip a day, whatever day they start on', (frequency) => {
  for (const firstDay of january) {
    const dates = schedule(frequency, [firstDay, firstDay]);
    expect(periodAt(dates, 0).endDate).toBe(firstPeriodEnd(frequency, firstDay));
    for (const number of range(30)) {
      const nextStart = periodAt(dates, number + 1).startDate;
      expect(nextStart).toBe(addDays(periodAt(dates, number).endDate, 1));
    }
  }
});

test('Semimonthly pay periods always have at least one day, whatever days they start on', () => {
  for (const first of january.slice(0, 27)) {
    for (const second of january.filter((day) => day > first)) {
      const dates = schedule('SEMI_MONTHLY', [first, first], [second, second]);
      for (const number of range(60)) {
        const { startDate, endDate } = periodAt(dates, number);
        expect(startDate <= endDate).toBe(true);
      }
    }
  }
});

test.each<{ frequency: PayFrequency; end: Day; earliest: Day; latest: Day }>([
  { frequency: 'MONTHLY', end: '2027-01-31', earliest: '2027-01-01', latest: '2027-02-28' },
  { frequency: 'MONTHLY', end: '2028-01-30', earliest: '2027-12-31', latest: '2028-02-29' },
  { frequency: 'MONTHLY', end: '2027-03-29', earliest: '2027-03-01', latest: '2027-04-28' },
  { frequency: 'SEMI_MONTHLY', end: '2027-04-15', earliest: '2027-03-16', latest: '2027-05-14' },
  { frequency: 'QUARTERLY', end: '2027-05-31', earliest: '2027-05-01', latest: '2027-06-30' },
  { frequency: 'WEEKLY', end: '2027-01-01', earliest: '2026-12-26', latest: '2027-01-15' },
  { frequency: 'BI_WEEKLY', end: '2027-01-03', earliest: '2026-12-21', latest: '2027-01-17' },
])(
  'A $frequency pay period that ends on $end can have a check date from $earliest to $latest',
  ({ frequency, end, earliest, latest }) => {
    expect(checkDateBounds(frequency, end, '2026-01-01')).toEqual({ earliest, latest });
    expect(checkDateBounds(frequency, end, latest).earliest).toBe(latest);
  },
);

test('A payday that isn’t a banking day moves to the one before or after, as chosen', () => {
  const isBankingDay = (day: Day) => !['2027-01-01', '2027-01-02', '2027-01-03'].includes(day);
  expect(payday('2027-01-01', 'BEFORE', isBankingDay)).toBe('2026-12-31');
  expect(payday('2027-01-01', 'AFTER', isBankingDay)).toBe('2027-01-04');
  expect(payday('2027-01-05', 'BEFORE', isBankingDay)).toBe('2027-01-05');
});

test.each<[Day, Day, boolean]>([
  ['2027-01-01', '2027-01-16', true],
  ['2027-01-16', '2027-02-01', true],
  ['2027-01-16', '2027-01-01', false],
  ['2027-01-01', '2027-02-01', false],
  ['2027-01-28', '2027-01-31', false],
])('%s and %s are valid start dates for two semimonthly periods: %s', (first, second, areTwo) => {
  expect(areSemiMonthlyStarts(first, second)).toBe(areTwo);
});

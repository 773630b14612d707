import { expect, test } from 'vitest';
import { moveMonth, sameDayInMonth, weeksOf } from './month';

test.each<[month: string, weekStart: number, first: string, last: string, weeks: number]>([
  ['2026-03', 0, '2026-03-01', '2026-04-04', 5],
  ['2026-03', 1, '2026-02-23', '2026-04-05', 6],
  ['2027-02', 1, '2027-02-01', '2027-02-28', 4],
  ['2026-12', 6, '2026-11-28', '2027-01-01', 5],
])(
  'The month %s, in weeks that start on weekday %i, is shown from %s to %s',
  (month, weekStart, first, last, count) => {
    const weeks = weeksOf(month, weekStart);
    expect(weeks[0]![0]).toEqual(first);
    expect(weeks.at(-1)!.at(-1)).toEqual(last);
    expect(weeks).toHaveLength(count);
  },
);

test('Changing the month moves the 31st to the last day of a shorter month', () => {
  expect(moveMonth('2026-12', 1)).toBe('2027-01');
  expect(moveMonth('2026-01', -1)).toBe('2025-12');
  expect(sameDayInMonth('2028-01-31', '2028-02')).toBe('2028-02-29');
  expect(sameDayInMonth('2026-03-15', '2026-04')).toBe('2026-04-15');
});

import { expect, test } from 'vitest';
import { moveMonth, sameDayInMonth, weeksOf } from './month';

test.each<{
  month: string;
  firstWeekday: number;
  firstDay: string;
  lastDay: string;
  weekCount: number;
}>([
  {
    month: '2026-03',
    firstWeekday: 0,
    firstDay: '2026-03-01',
    lastDay: '2026-04-04',
    weekCount: 5,
  },
  {
    month: '2026-03',
    firstWeekday: 1,
    firstDay: '2026-02-23',
    lastDay: '2026-04-05',
    weekCount: 6,
  },
  {
    month: '2027-02',
    firstWeekday: 1,
    firstDay: '2027-02-01',
    lastDay: '2027-02-28',
    weekCount: 4,
  },
  {
    month: '2026-12',
    firstWeekday: 6,
    firstDay: '2026-11-28',
    lastDay: '2027-01-01',
    weekCount: 5,
  },
])(
  'The month $month, in weeks that start on weekday $firstWeekday, is shown from $firstDay to $lastDay',
  ({ month, firstWeekday, firstDay, lastDay, weekCount }) => {
    const weeks = weeksOf(month, firstWeekday);
    expect(weeks[0]![0]).toEqual(firstDay);
    expect(weeks.at(-1)!.at(-1)).toEqual(lastDay);
    expect(weeks).toHaveLength(weekCount);
  },
);

test('Changing the month moves the 31st to the last day of a shorter month', () => {
  expect(moveMonth('2026-12', 1)).toBe('2027-01');
  expect(moveMonth('2026-01', -1)).toBe('2025-12');
  expect(sameDayInMonth('2028-01-31', '2028-02')).toBe('2028-02-29');
  expect(sameDayInMonth('2026-03-15', '2026-04')).toBe('2026-04-15');
});

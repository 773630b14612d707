import { addDays, type Day, weekStart } from '@vandrel/core/day';

/** "2026-03". */
export type Month = string;

export const monthOf = (day: Day): Month => day.slice(0, 7);
const firstOf = (month: Month): Day => `${month}-01`;

export function addMonths(month: Month, count: number): Month {
  const [year = 0, at = 1] = month.split('-').map(Number);
  return new Date(Date.UTC(year, at - 1 + count)).toISOString().slice(0, 7);
}

/** From the week that holds its first day to the one that holds its last: the days to load. 0 is Sunday. */
export function weeksOf(month: Month, first: number): Day[][] {
  const end = firstOf(addMonths(month, 1));
  const weeks: Day[][] = [];
  for (let start = weekStart(firstOf(month), first); start < end; start = addDays(start, 7))
    weeks.push([0, 1, 2, 3, 4, 5, 6].map((at) => addDays(start, at)));
  return weeks;
}

export const daysOf = (month: Month): Day[] => weeksOf(month, 0).flatMap((week) => week.filter((day) => monthOf(day) === month));

/** From January 31 one month on is the last day of February. */
export function inMonth(day: Day, month: Month): Day {
  const same = `${month}${day.slice(7)}`;
  const last = addDays(firstOf(addMonths(month, 1)), -1);
  return same < last ? same : last;
}

import { addDays, type Day, daysFrom, weekStart } from '@vandrel/core/day';
import { chunk } from 'es-toolkit';

/** A month, such as "2026-03". */
export type Month = string;

export const yearMonthOf = (day: Day): Month => day.slice(0, 7);
const firstOf = (month: Month): Day => `${month}-01`;

export function moveMonth(month: Month, count: number): Month {
  const [year = 0, at = 1] = month.split('-').map(Number);
  return new Date(Date.UTC(year, at - 1 + count)).toISOString().slice(0, 7);
}
const lastOf = (month: Month): Day => addDays(firstOf(moveMonth(month, 1)), -1);

/**
 * Returns all weeks that contain a day of the month. Load the items of all these days. `first` is
 * the first weekday; 0 is Sunday.
 */
export const weeksOf = (month: Month, first: number): Day[][] =>
  chunk(daysFrom(weekStart(firstOf(month), first), addDays(weekStart(lastOf(month), first), 6)), 7);

export const daysOf = (month: Month): Day[] => daysFrom(firstOf(month), lastOf(month));

/** Returns the same day in another month, or its last day if that month is shorter. */
export function sameDayInMonth(day: Day, month: Month): Day {
  const same = `${month}${day.slice(7)}`;
  return same < lastOf(month) ? same : lastOf(month);
}

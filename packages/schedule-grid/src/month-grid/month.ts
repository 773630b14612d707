import { addDays, type Day, daysFrom, weekStart } from '@vandrel/core/day';
import { chunk } from 'es-toolkit';

/** A month, such as "2026-03". */
export type Month = string;

export const yearMonthOf = (day: Day): Month => day.slice(0, 7);
const firstOf = (month: Month): Day => `${month}-01`;

export function moveMonth(month: Month, count: number): Month {
  const [year = 0, monthNumber = 1] = month.split('-').map(Number);
  return new Date(Date.UTC(year, monthNumber - 1 + count)).toISOString().slice(0, 7);
}
const lastOf = (month: Month): Day => addDays(firstOf(moveMonth(month, 1)), -1);

/**
 * Returns all weeks that contain a day of the month. Load the items of all these days. A
 * `firstWeekday` of 0 is Sunday.
 */
export function weeksOf(month: Month, firstWeekday: number): Day[][] {
  const firstDay = weekStart(firstOf(month), firstWeekday);
  const lastDay = addDays(weekStart(lastOf(month), firstWeekday), 6);
  return chunk(daysFrom(firstDay, lastDay), 7);
}

export const daysOf = (month: Month): Day[] => daysFrom(firstOf(month), lastOf(month));

/** Returns the same day in another month, or its last day if that month is shorter. */
export function sameDayInMonth(day: Day, month: Month): Day {
  const sameDay = `${month}${day.slice(7)}`;
  const lastDay = lastOf(month);
  return sameDay < lastDay ? sameDay : lastDay;
}

import { TZDateMini } from '@date-fns/tz';
import { lightFormat, addMonths as monthsLater } from 'date-fns';

/** A day of the calendar, "2026-03-05", without a time or a zone. Days compare and sort as the texts that they are. */
export type Day = string;

/** Both days are in it. */
export interface DayRange {
  from: Day;
  to: Day;
}

const lengthOfDay = 86_400_000;
/** Days are reckoned in UTC, where each has 24 hours. */
const startOf = (day: Day) => Date.parse(`${day}T00:00:00Z`);

/** When a day begins for whoever looks at it, so that it is the same one in a service’s own zone. East of Greenwich, in UTC. */
export const midnight = (day: Day): number => Math.max(Date.parse(`${day}T00:00`), startOf(day));

/** A moment as services tell it: in UTC. Not all write the “Z” behind it. */
export const parseServiceTime = (told: string): number => Date.parse(/\dT[\d:.]+$/.test(told) ? `${told}Z` : told);

/** Some services tell a day as its midnight in UTC: it is that one wherever somebody reads it, not the evening before. */
export const withoutMidnight = (told: string): string => told.replace(/T00:00(:00(\.0+)?)?(Z|\+00:?00)?$/, '');

/**
 * The day that it is at a moment in a zone, such as "America/Chicago"; without one, where the browser stands. None for no moment. Where a
 * service tells only the day, it is that one.
 */
export const dayOf = (instant: Date | number | string | undefined | null, zone?: string): Day => {
  const day = typeof instant === 'string' ? withoutMidnight(instant) : '';
  if (isDay(day)) return day;
  const date = new Date(typeof instant === 'string' ? parseServiceTime(instant) : (instant ?? ''));
  return Number.isNaN(date.getTime()) ? '' : lightFormat(zone ? new TZDateMini(date, zone) : date, 'yyyy-MM-dd');
};

export const today = (zone?: string): Day => dayOf(Date.now(), zone);

/** The first day that can be chosen for what is still to come: one that was `stored` may stay, though it has passed. */
export const earliestSelectableDay = (stored: Day | undefined, from = today()): Day => (stored && stored < from ? stored : from);

export const addDays = (day: Day, count: number): Day => {
  const date = new Date(startOf(day) + count * lengthOfDay);
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(0, 10);
};

/** Whoever types a day has only a part of it for a while. */
export const isDay = (text: string): boolean => /^\d{4}-\d\d-\d\d$/.test(text);

/** From the 5th to the 7th it is 2, and back -2. */
export const daysBetween = (from: Day, to: Day): number => (startOf(to) - startOf(from)) / lengthOfDay;

/** Each day from the first to the last. */
export const daysFrom = (first: Day, last: Day): Day[] =>
  Array.from({ length: Math.max(0, daysBetween(first, last) + 1) }, (_, at) => addDays(first, at));

/** From 0, Sunday, to 6. */
export const weekdayOf = (day: Day): number => new Date(startOf(day)).getUTCDay();

/** The first day of its week, which begins on Sunday or on another weekday. */
export const weekStart = (day: Day, first = 0): Day => addDays(day, -((weekdayOf(day) - first + 7) % 7));

export const yearOf = (day: Day): number => Number(day.slice(0, 4));

export const quarterOf = (day: Day) => Math.ceil(Number(day.slice(5, 7)) / 3) as 1 | 2 | 3 | 4;

/** The same day so many months later, or the last one of a shorter month. */
export const addMonths = (day: Day, count: number): Day => dayOf(monthsLater(`${day}T00:00`, count));

export const addYears = (day: Day, count: number): Day => addMonths(day, 12 * count);

/** The last day of its month. */
export const endOfMonth = (day: Day): Day => addDays(addMonths(`${day.slice(0, 7)}-01`, 1), -1);

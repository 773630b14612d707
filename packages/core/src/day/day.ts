import { TZDateMini } from '@date-fns/tz';
import { lightFormat, addMonths as monthsLater } from 'date-fns';

/**
 * A calendar day without time or time zone, such as "2026-03-05". Days can be compared and sorted
 * as strings.
 */
export type Day = string;

/** A range of days that includes both `from` and `to`. */
export interface DayRange {
  from: Day;
  to: Day;
}

const lengthOfDay = 86_400_000;
/** Calculations use UTC, where every day has 24 hours. */
const startOf = (day: Day) => Date.parse(`${day}T00:00:00Z`);

/**
 * Returns a time stamp that falls on this day both in the user's time zone and in UTC. It is the
 * local midnight, or the UTC midnight for users east of Greenwich.
 */
export const midnight = (day: Day): number => Math.max(Date.parse(`${day}T00:00`), startOf(day));

/**
 * Returns the time stamp of a date and time from a service. Services send UTC, but some leave out
 * the "Z" at the end.
 */
export const parseServiceTime = (text: string): number =>
  Date.parse(/\dT[\d:.]+$/.test(text) ? `${text}Z` : text);

/**
 * Removes the time if it is midnight. Some services send a day as its midnight in UTC, which would
 * be the evening before in American time zones.
 */
export const withoutMidnight = (text: string): string =>
  text.replace(/T00:00(:00(\.0+)?)?(Z|\+00:?00)?$/, '');

/**
 * Returns the day of a date in a time zone, such as "America/Chicago", or else in the browser's
 * time zone. Returns an empty string for a missing or invalid date. If a service sent only a day,
 * that day is returned in all time zones.
 */
export const dayOf = (instant: Date | number | string | undefined | null, zone?: string): Day => {
  const day = typeof instant === 'string' ? withoutMidnight(instant) : '';
  if (isDay(day)) return day;
  const date = new Date(typeof instant === 'string' ? parseServiceTime(instant) : (instant ?? ''));
  if (Number.isNaN(date.getTime())) return '';
  return lightFormat(zone ? new TZDateMini(date, zone) : date, 'yyyy-MM-dd');
};

export const today = (zone?: string): Day => dayOf(Date.now(), zone);

/**
 * Returns the first day that users can choose for something in the future. The `stored` day stays
 * valid, even if it has passed.
 */
export const earliestSelectableDay = (stored: Day | undefined, from = today()): Day =>
  stored && stored < from ? stored : from;

export const addDays = (day: Day, count: number): Day => {
  const date = new Date(startOf(day) + count * lengthOfDay);
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(0, 10);
};

export const isDay = (text: string): boolean => /^\d{4}-\d\d-\d\d$/.test(text);

export const daysBetween = (from: Day, to: Day): number =>
  (startOf(to) - startOf(from)) / lengthOfDay;

/** Returns all days from `first` to `last`, including both. */
export const daysFrom = (first: Day, last: Day): Day[] =>
  Array.from({ length: Math.max(0, daysBetween(first, last) + 1) }, (_, index) =>
    addDays(first, index),
  );

/** Returns the weekday, from 0 (Sunday) to 6. */
export const weekdayOf = (day: Day): number => new Date(startOf(day)).getUTCDay();

/**
 * Returns the first day of the week that contains `day`. `first` is the weekday on which weeks
 * begin.
 */
export const weekStart = (day: Day, first = 0): Day =>
  addDays(day, -((weekdayOf(day) - first + 7) % 7));

export const yearOf = (day: Day): number => Number(day.slice(0, 4));

export const quarterOf = (day: Day) => Math.ceil(Number(day.slice(5, 7)) / 3) as 1 | 2 | 3 | 4;

/**
 * Returns the same day `count` months later, or the last day of the month if that month is shorter.
 */
export const addMonths = (day: Day, count: number): Day =>
  dayOf(monthsLater(`${day}T00:00`, count));

export const addYears = (day: Day, count: number): Day => addMonths(day, 12 * count);

export const endOfMonth = (day: Day): Day => addDays(addMonths(`${day.slice(0, 7)}-01`, 1), -1);

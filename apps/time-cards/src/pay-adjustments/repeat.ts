import { addDays, addMonths, type Day, daysBetween, daysFrom, isDay, weekdayOf } from '@vandrel/core/day';

export const frequencies = ['day', 'week', 'twoWeeks', 'month'] as const;
export type Frequency = (typeof frequencies)[number];

/** On which further days something is entered as well. */
export interface Repeat {
  frequency: Frequency;
  /** 0 is Sunday; only for weeks. */
  weekdays: readonly number[];
  /** It ends on a day, or after so many copies. */
  ends: 'on' | 'after';
  last: Day;
  count: string;
}

/** As far as a copy may lie ahead, in days. */
export const mostDays = 92;
const lengths: Readonly<Record<Frequency, number>> = { day: 1, week: 7, twoWeeks: 14, month: 30 };
export const hasWeekdays = (frequency: Frequency): boolean => frequency === 'week' || frequency === 'twoWeeks';
export const mostCopies = (frequency: Frequency): number => Math.round(mostDays / lengths[frequency]);

export type RepeatFault = 'last' | 'lastTooFar' | 'count' | 'countTooHigh' | 'weekdays';
export function repeatFault(start: Day, { frequency, weekdays, ends, last, count }: Repeat): RepeatFault | undefined {
  if (hasWeekdays(frequency) && weekdays.length === 0) return 'weekdays';
  if (ends === 'on') {
    if (!isDay(last) || last <= start) return 'last';
    return daysBetween(start, last) > mostDays ? 'lastTooFar' : undefined;
  }
  if (!/^\s*[1-9]\d*\s*$/.test(count)) return 'count';
  return Number(count) > mostCopies(frequency) ? 'countTooHigh' : undefined;
}

/** No more than three lie within `mostDays`. */
const monthsFrom = (start: Day, last: Day): Day[] => [1, 2, 3].map((count) => addMonths(start, count)).filter((day) => day <= last);

/** In their order. The first day itself is none of them: there it is entered already. */
export function daysToRepeatOn(start: Day, repeat: Repeat): Day[] {
  if (repeatFault(start, repeat)) return [];
  const { frequency, weekdays, ends } = repeat;
  const last = ends === 'on' ? repeat.last : addDays(start, mostDays);
  const sunday = addDays(start, -weekdayOf(start));
  const weekOf = (day: Day) => Math.floor(daysBetween(sunday, day) / 7);
  const isMeant = (day: Day) =>
    !hasWeekdays(frequency) || (weekdays.includes(weekdayOf(day)) && (frequency === 'week' || weekOf(day) % 2 === 0));
  const days = frequency === 'month' ? monthsFrom(start, last) : daysFrom(addDays(start, 1), last).filter(isMeant);
  return ends === 'on' ? days : days.slice(0, Number(repeat.count));
}

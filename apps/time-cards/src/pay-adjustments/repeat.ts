import {
  addDays,
  addMonths,
  type Day,
  daysBetween,
  daysFrom,
  isDay,
  weekdayOf,
} from '@vandrel/core/day';

export const frequencies = ['day', 'week', 'twoWeeks', 'month'] as const;
export type Frequency = (typeof frequencies)[number];

export interface Repeat {
  frequency: Frequency;
  /** 0 is Sunday. Only used for weekly repetition. */
  weekdays: readonly number[];
  /** The repetition ends on a day, or after a number of copies. */
  ends: 'on' | 'after';
  lastDay: Day;
  count: string;
}

/** How far ahead a copy can be, in days. */
export const maxDays = 92;
/** In days. */
const intervals: Readonly<Record<Frequency, number>> = { day: 1, week: 7, twoWeeks: 14, month: 30 };
export const hasWeekdays = (frequency: Frequency): boolean =>
  frequency === 'week' || frequency === 'twoWeeks';
export const maxCopies = (frequency: Frequency): number =>
  Math.round(maxDays / intervals[frequency]);

export type RepeatFault = 'last' | 'lastTooFar' | 'count' | 'countTooHigh' | 'weekdays';
export function repeatFault(
  start: Day,
  { frequency, weekdays, ends, lastDay, count }: Repeat,
): RepeatFault | undefined {
  if (hasWeekdays(frequency) && weekdays.length === 0) return 'weekdays';
  if (ends === 'on') {
    if (!isDay(lastDay) || lastDay <= start) return 'last';
    return daysBetween(start, lastDay) > maxDays ? 'lastTooFar' : undefined;
  }
  if (!/^\s*[1-9]\d*\s*$/.test(count)) return 'count';
  return Number(count) > maxCopies(frequency) ? 'countTooHigh' : undefined;
}

/** At most three monthly copies fit within `maxDays`. */
const monthsFrom = (start: Day, lastDay: Day): Day[] =>
  [1, 2, 3].map((count) => addMonths(start, count)).filter((day) => day <= lastDay);

/** Returns the days in order, without the first day, which already has the adjustment. */
export function daysToRepeatOn(start: Day, repeat: Repeat): Day[] {
  if (repeatFault(start, repeat)) return [];
  const { frequency, weekdays, ends } = repeat;
  const lastDay = ends === 'on' ? repeat.lastDay : addDays(start, maxDays);
  const sunday = addDays(start, -weekdayOf(start));
  const weekOf = (day: Day) => Math.floor(daysBetween(sunday, day) / 7);
  const isChosen = (day: Day) => {
    if (!hasWeekdays(frequency)) return true;
    const isInWeek = frequency === 'week' || weekOf(day) % 2 === 0;
    return isInWeek && weekdays.includes(weekdayOf(day));
  };
  const days =
    frequency === 'month'
      ? monthsFrom(start, lastDay)
      : daysFrom(addDays(start, 1), lastDay).filter(isChosen);
  return ends === 'on' ? days : days.slice(0, Number(repeat.count));
}

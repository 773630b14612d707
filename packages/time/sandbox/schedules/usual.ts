import { TZDate } from '@date-fns/tz';
import { addDays, type Day, daysBetween, weekdayOf } from '@vandrel/core/day';
import type { Company, Person } from '@vandrel/sandbox/world';
import type { Seconds } from '../../src/records/records';

/** Eight and a half hours, including an unpaid meal of half an hour. */
export const shiftMinutes = 510;
/** The paid part of a shift. */
export const workdaySeconds: Seconds = (shiftMinutes - 30) * 60;

interface Schedule {
  /** 0 is Sunday. */
  weekdays: readonly number[];
  /** A time such as "04:00". */
  start: string;
}

const tuesdayToSaturday = [2, 3, 4, 5, 6];
const mondayToFriday = [1, 2, 3, 4, 5];
const starts: readonly [RegExp, string][] = [
  [/pastry/i, '05:00'],
  [/baker/i, '04:00'],
  [/driver/i, '06:00'],
  [/dishwasher/i, '12:00'],
];
const shopStarts = ['06:00', '07:00', '08:00', '10:00', '13:00', '15:00', '22:00'] as const;

export const userIdOf = ({ weid }: Person) => Number(weid.slice(1));

/**
 * Returns the weekly schedule of an employee. Employees on leave have none. Future employees have
 * one if their first day is known.
 */
export function scheduleOf(person: Person, { headcount }: Company): Schedule | undefined {
  const userId = userIdOf(person);
  const isComing = person.status === 'to begin' && person.firstDay !== undefined;
  if (person.status !== 'active' && !isComing) return undefined;
  if (person.isAtNight) return { weekdays: tuesdayToSaturday, start: '22:00' };
  if (headcount > 100) {
    const freeWeekdays = [userId % 7, (userId + 1) % 7];
    return {
      weekdays: [0, 1, 2, 3, 4, 5, 6].filter((day) => !freeWeekdays.includes(day)),
      start: shopStarts[userId % shopStarts.length]!,
    };
  }
  if (/counter|shift lead/i.test(person.job))
    return { weekdays: tuesdayToSaturday, start: userId % 2 ? '07:00' : '11:00' };
  const start = starts.find(([pattern]) => pattern.test(person.job))?.[1];
  return start
    ? { weekdays: tuesdayToSaturday, start }
    : { weekdays: mondayToFriday, start: '09:00' };
}

/** The time of day at which the employee's shifts begin, such as "04:00". */
export const usualStartTimeOf = (person: Person, company: Company): string =>
  scheduleOf(person, company)?.start ?? '09:00';

export const worksOn = (person: Person, company: Company, day: Day): boolean =>
  scheduleOf(person, company)?.weekdays.includes(weekdayOf(day)) ?? false;

export const bakery = 'A10071';
/** True for employees with late shifts at the counter, who would like to work more. */
export const wantsMoreHours = (person: Person, company: Company): boolean =>
  /counter/i.test(person.job) && scheduleOf(person, company)?.start === '11:00';
/** The Saturday on which the sandbox offers a shift for swapping. */
export function wantedSaturday(today: Day): Day {
  const soon = addDays(today, 8);
  return addDays(soon, 6 - weekdayOf(soon));
}

/** Returns the id of the sandbox's template that the employee's shifts come from. */
export function initialTemplateIdOf(person: Person, company: Company): number | undefined {
  if (company.caid !== bakery) return undefined;
  if (person.isAtNight) return 2;
  return scheduleOf(person, company)?.start === '07:00' ? 1 : undefined;
}

const firstDay = '2020-01-01';
const numbers = new Map<Day, number>();
/**
 * Returns the number of days since a fixed date. Cached, as it is called for each employee and day.
 */
export function dayNumberOf(day: Day): number {
  const number = numbers.get(day) ?? daysBetween(firstDay, day);
  numbers.set(day, number);
  return number;
}
/**
 * Returns an id for something that an employee has once a day, such as the weekly shift. The
 * employee and the day can be read from it.
 */
export const dailyIdOf = (userId: number, day: Day): number => userId * 10_000 + dayNumberOf(day);
export const userIdIn = (id: number): number => Math.floor(id / 10_000);
export const dayOfId = (id: number): Day => addDays(firstDay, id % 10_000);

const instants = new Map<string, number>();
/**
 * Converts a local time to an instant. Cached, as time zones are slow to calculate, and many
 * employees begin at the same time.
 */
export function instantOf(day: Day, time: string, zone: string): number {
  const key = `${day} ${time} ${zone}`;
  const knownInstant = instants.get(key);
  if (knownInstant !== undefined) return knownInstant;
  const [year = 0, month = 0, date = 0] = day.split('-').map(Number);
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  const instant = new TZDate(year, month - 1, date, hours, minutes, zone).getTime();
  instants.set(key, instant);
  return instant;
}

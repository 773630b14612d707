import { TZDate } from '@date-fns/tz';
import { addDays, type Day, daysBetween, weekdayOf } from '@vandrel/core/day';
import type { Company, Person } from '@vandrel/sandbox/world';
import type { Seconds } from '../src/records/records';

/** Eight and a half hours, with half an hour's unpaid meal. */
export const shiftMinutes = 510;
/** What of it is paid. */
export const workday: Seconds = (shiftMinutes - 30) * 60;
const minute = 60_000;

interface Schedule {
  /** 0 is Sunday. */
  weekdays: readonly number[];
  /** "04:00" */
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
/** Of shops that are open every day. */
const shopStarts = ['06:00', '07:00', '08:00', '10:00', '13:00', '15:00', '22:00'] as const;

export const userIdOf = ({ weid }: Person) => Number(weid.slice(1));

const firstDay = '2020-01-01';
/** A planned shift is known by who works it, and on which day it begins. */
export const scheduleIdOf = (person: Person, day: Day): number => userIdOf(person) * 10_000 + daysBetween(firstDay, day);
export const dayOfSchedule = (id: number): Day => addDays(firstDay, id % 10_000);

/** Of those who are on leave, none. */
export function scheduleOf(person: Person, { headcount }: Company): Schedule | undefined {
  const at = userIdOf(person);
  if (person.status !== 'active') return undefined;
  if (person.isAtNight) return { weekdays: tuesdayToSaturday, start: '22:00' };
  if (headcount > 100) {
    const free = [at % 7, (at + 1) % 7];
    return { weekdays: [0, 1, 2, 3, 4, 5, 6].filter((day) => !free.includes(day)), start: shopStarts[at % shopStarts.length]! };
  }
  if (/counter|shift lead/i.test(person.job)) return { weekdays: tuesdayToSaturday, start: at % 2 ? '07:00' : '11:00' };
  const start = starts.find(([pattern]) => pattern.test(person.job))?.[1];
  return start ? { weekdays: tuesdayToSaturday, start } : { weekdays: mondayToFriday, start: '09:00' };
}

/** When a shift begins that is planned for the day, as an instant. */
export function plannedStart(person: Person, company: Company, day: Day): number | undefined {
  const schedule = scheduleOf(person, company);
  if (!schedule?.weekdays.includes(weekdayOf(day))) return undefined;
  return instantOf(day, schedule.start, company.zone);
}

const instants = new Map<string, number>();
/** Zones are slow to reckon with, and hundreds of people begin at the same few times. */
export function instantOf(day: Day, time: string, zone: string): number {
  const key = `${day} ${time} ${zone}`;
  const known = instants.get(key);
  if (known !== undefined) return known;
  const [year = 0, month = 0, date = 0] = day.split('-').map(Number);
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  const instant = new TZDate(year, month - 1, date, hours, minutes, zone).getTime();
  instants.set(key, instant);
  return instant;
}

/** When somebody has punched who came as planned, but for some minutes; undefined on a day that they missed. */
export function workedTimes(person: Person, company: Company, day: Day): readonly [number, number, number, number] | undefined {
  const start = plannedStart(person, company, day);
  const seed = userIdOf(person) * 31 + daysBetween('2020-01-01', day) * 17;
  if (start === undefined || seed % 29 === 0) return undefined;
  const after = (minutes: number, turn: number) => start + (minutes + ((seed * turn) % 9) - 5) * minute;
  const meal = after(240, 5);
  return [after(0, 3), meal, meal + 30 * minute, after(shiftMinutes, 7)];
}

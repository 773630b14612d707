import { addDays, type Day, daysFrom, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { isPaid } from '../../src/codes/codes';
import type { Seconds } from '../../src/records/records';
import type { TimeBook } from '../book';
import { workdaySeconds } from '../schedules/usual';

/** The worked and planned hours of several employees on one day. */
export interface PeopleDayTotals {
  regular: Seconds;
  overtime: Seconds;
  scheduled: Seconds;
  unscheduled: Seconds;
  timeOff: Seconds;
  cents: number;
}

const hour = 3600;
export const weekLimit = 40 * hour;

const plannedOn = (person: Person, { roster }: TimeBook, day: Day): Seconds =>
  sumBy(roster.shiftsOn(person, day), roster.paidOf);

/** True if the employee missed a planned day without having time off. */
const hasMissed = (person: Person, book: TimeBook, day: Day) =>
  book.wasExpected(person, day) &&
  !book.timeOff.isAway(person, day) &&
  book.paidOn(person, day, day) === 0;

export const missedDays = (
  people: readonly Person[],
  book: TimeBook,
  from: Day,
  to: Day,
): { person: Person; day: Day }[] =>
  daysFrom(from, to).flatMap((day) =>
    people.filter((person) => hasMissed(person, book, day)).map((person) => ({ person, day })),
  );

/** Includes work that is still going on. */
export function workedSecondsOn(person: Person, book: TimeBook, day: Day): Seconds {
  const worked = book.paidOn(person, day, day);
  // A shift that is still going on began today, or yesterday at night.
  if (day < addDays(book.today, -1)) return worked;
  const { status, last, shift } = book.punchStatusOf(person);
  return shift?.day === day && last && isPaid(status)
    ? worked + Math.round((book.now - last.at) / 1000)
    : worked;
}

export function centsFor(
  person: Person,
  regular: Seconds,
  overtime: Seconds,
  timeOff: Seconds,
  { company }: TimeBook,
): number {
  const cents = Number(person.pay.rate) * 100;
  if (person.pay.type === 'hourly')
    return Math.round((cents * (regular + timeOff + overtime * 1.5)) / hour);
  // The salary is divided by the working days of a pay period.
  return regular + timeOff > 0 ? Math.round(cents / (company.pays === 'BI_WEEKLY' ? 10 : 5)) : 0;
}

export function dayTotalsOf(
  people: readonly Person[],
  book: TimeBook,
  from: Day,
  to: Day,
): PeopleDayTotals[] {
  const days: PeopleDayTotals[] = [];
  /** The hours of the week so far, by employee. Everything above forty hours is overtime. */
  const inWeek = new Map<Person, Seconds>();
  const firstDay = book.company.weekStartsOn;
  for (const day of daysFrom(weekStart(from, firstDay), to)) {
    if (day === weekStart(day, firstDay)) inWeek.clear();
    const all: PeopleDayTotals = {
      regular: 0,
      overtime: 0,
      scheduled: 0,
      unscheduled: 0,
      timeOff: 0,
      cents: 0,
    };
    for (const person of people) {
      const scheduled = plannedOn(person, book, day);
      const worked = day > book.today ? 0 : workedSecondsOn(person, book, day);
      const before = inWeek.get(person) ?? 0;
      const overtime =
        person.pay.type === 'hourly'
          ? Math.min(worked, Math.max(0, before + worked - weekLimit))
          : 0;
      const isOff = worked === 0 && day < book.today && book.timeOff.isAway(person, day);
      const timeOff = isOff ? workdaySeconds : 0;
      inWeek.set(person, before + worked);
      all.regular += worked - overtime;
      all.overtime += overtime;
      all.scheduled += scheduled;
      all.unscheduled += Math.max(0, worked - scheduled);
      all.timeOff += timeOff;
      all.cents += centsFor(person, worked - overtime, overtime, timeOff, book);
    }
    if (day >= from) days.push(all);
  }
  return days;
}

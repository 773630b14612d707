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
export const weeklyLimitSeconds = 40 * hour;

const plannedSecondsOn = (person: Person, { roster }: TimeBook, day: Day): Seconds =>
  sumBy(roster.shiftsOn(person, day), roster.paidSecondsOf);

/** True if the employee missed a planned day without having time off. */
const hasMissed = (person: Person, book: TimeBook, day: Day) =>
  book.shouldHaveWorked(person, day) &&
  !book.timeOff.isAway(person, day) &&
  book.paidSecondsBetween(person, day, day) === 0;

export function missedDays(
  people: readonly Person[],
  book: TimeBook,
  from: Day,
  to: Day,
): { person: Person; day: Day }[] {
  const all = daysFrom(from, to).flatMap((day) => people.map((person) => ({ person, day })));
  return all.filter(({ person, day }) => hasMissed(person, book, day));
}

/** Includes work that is still going on. */
export function workedSecondsOn(person: Person, book: TimeBook, day: Day): Seconds {
  const worked = book.paidSecondsBetween(person, day, day);
  // A shift that is still going on began today, or yesterday at night.
  if (day < addDays(book.today, -1)) return worked;
  const { status, last, shift } = book.punchStatusOf(person);
  return shift?.day === day && last && isPaid(status)
    ? worked + Math.round((book.now - last.at) / 1000)
    : worked;
}

/** Returns the pay for one day. */
export function centsFor(
  person: Person,
  { regular, overtime, timeOff }: Record<'regular' | 'overtime' | 'timeOff', Seconds>,
  { company }: TimeBook,
): number {
  const cents = Number(person.pay.rate) * 100;
  if (person.pay.type === 'hourly')
    return Math.round((cents * (regular + timeOff + overtime * 1.5)) / hour);
  const workdaysOfPayPeriod = company.pays === 'BI_WEEKLY' ? 10 : 5;
  return regular + timeOff > 0 ? Math.round(cents / workdaysOfPayPeriod) : 0;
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
    const totals: PeopleDayTotals = {
      regular: 0,
      overtime: 0,
      scheduled: 0,
      unscheduled: 0,
      timeOff: 0,
      cents: 0,
    };
    for (const person of people) {
      const scheduled = plannedSecondsOn(person, book, day);
      const worked = day > book.today ? 0 : workedSecondsOn(person, book, day);
      const before = inWeek.get(person) ?? 0;
      const overtime =
        person.pay.type === 'hourly'
          ? Math.min(worked, Math.max(0, before + worked - weeklyLimitSeconds))
          : 0;
      const isOff = worked === 0 && day < book.today && book.timeOff.isAway(person, day);
      const timeOff = isOff ? workdaySeconds : 0;
      inWeek.set(person, before + worked);
      const regular = worked - overtime;
      totals.regular += regular;
      totals.overtime += overtime;
      totals.scheduled += scheduled;
      totals.unscheduled += Math.max(0, worked - scheduled);
      totals.timeOff += timeOff;
      totals.cents += centsFor(person, { regular, overtime, timeOff }, book);
    }
    if (day >= from) days.push(totals);
  }
  return days;
}

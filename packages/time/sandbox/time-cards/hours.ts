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
  const personDays = daysFrom(from, to).flatMap((day) => people.map((person) => ({ person, day })));
  return personDays.filter(({ person, day }) => hasMissed(person, book, day));
}

/** Includes work that is still going on. */
export function workedSecondsOn(person: Person, book: TimeBook, day: Day): Seconds {
  const workedSeconds = book.paidSecondsBetween(person, day, day);
  // A shift that is still going on began today, or yesterday at night.
  if (day < addDays(book.today, -1)) return workedSeconds;
  const { status, lastPunch, shift } = book.punchStatusOf(person);
  return shift?.day === day && lastPunch && isPaid(status)
    ? workedSeconds + Math.round((book.now - lastPunch.at) / 1000)
    : workedSeconds;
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
  const secondsInWeek = new Map<Person, Seconds>();
  const firstDay = book.company.weekStartsOn;
  for (const day of daysFrom(weekStart(from, firstDay), to)) {
    if (day === weekStart(day, firstDay)) secondsInWeek.clear();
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
      const workedSeconds = day > book.today ? 0 : workedSecondsOn(person, book, day);
      const secondsBefore = secondsInWeek.get(person) ?? 0;
      const overtime =
        person.pay.type === 'hourly'
          ? Math.min(workedSeconds, Math.max(0, secondsBefore + workedSeconds - weeklyLimitSeconds))
          : 0;
      const isOff = workedSeconds === 0 && day < book.today && book.timeOff.isAway(person, day);
      const timeOff = isOff ? workdaySeconds : 0;
      secondsInWeek.set(person, secondsBefore + workedSeconds);
      const regular = workedSeconds - overtime;
      totals.regular += regular;
      totals.overtime += overtime;
      totals.scheduled += scheduled;
      totals.unscheduled += Math.max(0, workedSeconds - scheduled);
      totals.timeOff += timeOff;
      totals.cents += centsFor(person, { regular, overtime, timeOff }, book);
    }
    if (day >= from) days.push(totals);
  }
  return days;
}

import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeBook } from '../book';
import { oncePerBook } from '../once-per-book';
import { userIdOf } from '../schedules/usual';

/** The last day that is closed, and the last one that is locked: never an earlier one. */
interface CardLocks {
  closed: Day;
  locked: Day;
}
interface LaidDown extends CardLocks {
  /** The first day of the pay period in which somebody has done so. */
  payPeriodStart: Day;
}
const laidDown = oncePerBook(() => new Map<string, LaidDown>());
export const laterDay = (one: Day, other: Day) => (one > other ? one : other);

/** They are paid before the others, so their cards are closed earlier. */
const isPaidEarly = (person: Person) => [18, 28, 31].includes(userIdOf(person) % 100);

/** What holds for one person, where the others’ cards are closed and locked by pay periods, the present one of which begins on `first`. */
export function locksOf(person: Person, usual: CardLocks, first: Day, book: TimeBook): CardLocks {
  const own = laidDown(book).get(person.weid);
  if (own?.payPeriodStart === first) return own;
  const { locked } = usual;
  const closed = isPaidEarly(person) ? locked : usual.closed;
  // Whatever was opened has been closed with the next pay period.
  return own ? { closed: laterDay(own.closed, closed), locked: laterDay(own.locked, locked) } : { closed, locked };
}
export const setLocks = (person: Person, locks: CardLocks, first: Day, book: TimeBook) =>
  laidDown(book).set(person.weid, { ...locks, payPeriodStart: first });

import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeBook } from '../book';
import { oncePerBook } from '../once-per-book';
import { userIdOf } from '../schedules/usual';

/** The last closed day and the last locked day. `locked` is never before `closed`. */
interface CardLocks {
  closed: Day;
  locked: Day;
}
interface LaidDown extends CardLocks {
  /** The first day of the pay period in which these locks were set. */
  payPeriodStart: Day;
}
const laidDown = oncePerBook(() => new Map<string, LaidDown>());
export const laterDay = (one: Day, other: Day) => (one > other ? one : other);

/**
 * True for employees who are paid earlier than others. Their time cards are closed earlier, too.
 */
const isPaidEarly = (person: Person) => [18, 28, 31].includes(userIdOf(person) % 100);

/**
 * Returns the locks of one employee. `usual` are those of the company, and `first` is the first day
 * of the current pay period.
 */
export function locksOf(person: Person, usual: CardLocks, first: Day, book: TimeBook): CardLocks {
  const own = laidDown(book).get(person.weid);
  if (own?.payPeriodStart === first) return own;
  const { locked } = usual;
  const closed = isPaidEarly(person) ? locked : usual.closed;
  // In the next pay period, days that were opened are closed again.
  return own
    ? { closed: laterDay(own.closed, closed), locked: laterDay(own.locked, locked) }
    : { closed, locked };
}
export const setLocks = (person: Person, locks: CardLocks, first: Day, book: TimeBook) =>
  laidDown(book).set(person.weid, { ...locks, payPeriodStart: first });

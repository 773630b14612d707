import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeBook } from '../book';
import { userIdOf } from '../schedules/usual';
import { storedPerBook } from '../stored-per-book';

/** The last closed day and the last locked day. `locked` is never before `closed`. */
interface CardLocks {
  closed: Day;
  locked: Day;
}
interface StoredLocks extends CardLocks {
  /** The first day of the pay period in which these locks were set. */
  payPeriodStart: Day;
}
const storedLocks = storedPerBook(() => new Map<string, StoredLocks>());
export const laterDay = (one: Day, other: Day) => (one > other ? one : other);

/**
 * True for employees who are paid earlier than others. Their time cards are closed earlier, too.
 */
const isPaidEarly = (person: Person) => [18, 28, 31].includes(userIdOf(person) % 100);

/** Returns the locks of one employee. `payPeriodStart` is the first day of the current pay period. */
export function locksOf(
  person: Person,
  companyLocks: CardLocks,
  payPeriodStart: Day,
  book: TimeBook,
): CardLocks {
  const ownLocks = storedLocks(book).get(person.weid);
  if (ownLocks?.payPeriodStart === payPeriodStart) return ownLocks;
  const { locked } = companyLocks;
  const closed = isPaidEarly(person) ? locked : companyLocks.closed;
  if (!ownLocks) return { closed, locked };
  // In the next pay period, days that were opened are closed again.
  return { closed: laterDay(ownLocks.closed, closed), locked: laterDay(ownLocks.locked, locked) };
}
export const setLocks = (person: Person, locks: CardLocks, payPeriodStart: Day, book: TimeBook) =>
  storedLocks(book).set(person.weid, { ...locks, payPeriodStart });

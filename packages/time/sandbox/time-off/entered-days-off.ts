import { addDays, type Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { Seconds, WorkDetails } from '../../src/records/records';
import type { TimeBook } from '../book';
import { storedPerBook } from '../stored-per-book';
import { type TimeOffType, timeOffTypes } from './ledger';

export interface EnteredDayOff {
  day: Day;
  /** A time such as "04:00". */
  start: string;
  seconds: Seconds;
  note: string;
  type: number;
  /** True if the employee has entered it, false if a manager has. */
  isOwn: boolean;
  workDetails?: WorkDetails;
}

/**
 * Time off that was entered in a time card without a request, by its id. It doesn't need an
 * approval.
 */
export const enteredDaysOff = storedPerBook(() => new Map<number, EnteredDayOff>());

/** Returns the id of the new day off. */
export function enterDayOff(person: Person, book: TimeBook, enteredDayOff: EnteredDayOff): number {
  const { day, start, seconds, note } = enteredDayOff;
  const type = timeOffTypes.find(({ id }) => id === enteredDayOff.type)!;
  const { days } = book.timeOff.addRequest(
    person,
    { type, isBuyout: false, note, days: [{ day, start, seconds }] },
    'Approved',
  );
  const { id } = days[0]!;
  enteredDaysOff(book).set(id, enteredDayOff);
  return id;
}

export function removeEnteredDayOff(person: Person, book: TimeBook, id: number): void {
  if (!enteredDaysOff(book).delete(id)) return;
  const days = book.timeOff.requestsOf(person).flatMap((request) => request.days);
  for (const day of days.filter((one) => one.id === id)) day.status = 'CancellationApproved';
}

export function exceedsBalance(
  type: TimeOffType,
  seconds: Seconds,
  person: Person,
  book: TimeBook,
): boolean {
  if (seconds <= 0 || type.mostNegative === undefined) return false;
  const inTwoWeeks = addDays(book.today, 14);
  const balance = book.timeOff.balance(person, type, inTwoWeeks, { withRequested: true });
  return balance - seconds < -type.mostNegative;
}

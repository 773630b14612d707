import { addDays, type Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { Seconds, WorkDetails } from '../../src/records/records';
import type { TimeBook } from '../book';
import { oncePerBook } from '../once-per-book';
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
  where?: WorkDetails;
}

/**
 * Time off that was entered in a time card without a request, by its id. It doesn't need an
 * approval.
 */
export const enteredDaysOff = oncePerBook(() => new Map<number, EnteredDayOff>());

export function enterDayOff(person: Person, book: TimeBook, typed: EnteredDayOff): number {
  const { day, start, seconds, note } = typed;
  const type = timeOffTypes.find(({ id }) => id === typed.type)!;
  const { days } = book.timeOff.ask(
    person,
    { type, isBuyout: false, note, days: [{ day, start, seconds }] },
    'Approved',
  );
  enteredDaysOff(book).set(days[0]!.id, typed);
  return days[0]!.id;
}

export function removeEnteredDayOff(person: Person, book: TimeBook, id: number): void {
  if (!enteredDaysOff(book).delete(id)) return;
  const days = book.timeOff.requestsOf(person).flatMap((request) => request.days);
  for (const day of days.filter((one) => one.id === id)) day.status = 'CancellationApproved';
}

export function isTooMuch(
  type: TimeOffType,
  seconds: Seconds,
  person: Person,
  book: TimeBook,
): boolean {
  if (seconds <= 0 || type.mostNegative === undefined) return false;
  return (
    book.timeOff.balance(person, type, addDays(book.today, 14), true) - seconds < -type.mostNegative
  );
}

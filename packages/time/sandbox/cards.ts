import { type Day, daysBetween } from '@vandrel/core/day';
import type { Person, World } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { payTypes } from '../src/codes/codes';
import type { SummaryException } from '../src/operations/time-card-summary';
import type { TimeUser } from '../src/records/records';
import { approvedAdjustments, approvedBy, isApprovedByManager } from './approvals';
import type { TimeBook } from './book';
import type { Who } from './handlers';
import { centsFor } from './hours';
import { adjustmentsOf } from './pay-adjustments';
import { workday } from './schedule';
import { isOpen, timeUserOf } from './settings';
import { daysWorked, idsOf, missesPunch, type WorkedDay } from './worked-stretches';

/** One person's time in a range, as a manager looks at it. */
export interface Card {
  person: Person;
  days: WorkedDay[];
  adjustments: ReturnType<typeof adjustmentsOf>;
  locks: TimeUser;
}
const isFilled = ({ worked, off, isMissed }: WorkedDay) => worked.length > 0 || off.length > 0 || isMissed;
const isRunning = ({ worked }: WorkedDay) => worked.some(({ stretch }) => stretch.isRunning);

export function cardsOf(people: readonly Person[], from: Day, to: Day, book: TimeBook, world: World): Card[] {
  // They are the same for all.
  const locks = book.people[0] && timeUserOf(book.people[0], book.today, book.company, world);
  return people.map((person) => ({
    person,
    days: daysWorked(person, book, from, to).filter(isFilled),
    adjustments: adjustmentsOf(person, book).filter(({ PayAdjustmentDate: at }) => from <= at.slice(0, 10) && at.slice(0, 10) <= to),
    locks: locks!,
  }));
}

/** Days that a manager has, and has not approved. Who is still at work cannot be judged yet. */
export function judged({ person, days, locks }: Card, book: TimeBook): { approved: WorkedDay[]; open: WorkedDay[] } {
  const over = days.filter((day) => !isRunning(day));
  const approved = over.filter((day) => isApprovedByManager(person, book, day, locks));
  return { approved, open: over.filter((day) => !approved.includes(day)) };
}
export const openAdjustments = ({ person, adjustments, locks }: Card, book: TimeBook) =>
  adjustments.filter(
    ({ PayAdjustmentDataID, PayAdjustmentDate }) =>
      PayAdjustmentDate > (locks.TimeCardClosedThru ?? '') && !approvedAdjustments(person, book).has(PayAdjustmentDataID),
  );
/** Supervisors have nothing to do with pay adjustments. */
export const isUnapproved = (card: Card, { book, user }: Who): boolean =>
  judged(card, book).open.length > 0 || (user.kind !== 'supervisor' && openAdjustments(card, book).length > 0);

/** Days that the person has, and has not approved. What is locked was approved before. */
export function ownApprovals({ person, days, locks }: Card, book: TimeBook) {
  const ids = approvedBy(person, book);
  const isApproved = (day: WorkedDay) => !isOpen(day.day, locks) || idsOf(day, person, book).every((id) => ids.has(id));
  const approved = days.filter(isApproved).length;
  return { some: approved > 0, missing: approved < days.length };
}

// ---- figures

export const secondsOff = ({ off, isMissed }: WorkedDay, type?: number) =>
  sumBy(off, (one) => (type === undefined || one.type === type ? one.seconds : 0)) +
  (isMissed && (type === undefined || type === payTypes.VACATION) ? workday : 0);

export function figuresOf({ person, days }: Card, book: TimeBook) {
  const overtime = sumBy(days, ({ worked }) => sumBy(worked, (one) => one.overtime));
  const regular = sumBy(days, ({ worked }) => sumBy(worked, (one) => one.seconds)) - overtime;
  const unpaid = sumBy(days, (day) => secondsOff(day, payTypes.UNPAID));
  const away = sumBy(days, (day) => secondsOff(day));
  const cents = sumBy(days, (day) => {
    const ot = sumBy(day.worked, (one) => one.overtime);
    return centsFor(person, sumBy(day.worked, (one) => one.seconds) - ot, ot, secondsOff(day) - secondsOff(day, payTypes.UNPAID), book);
  });
  return { regular, overtime, unpaid, away, paid: regular + overtime + away - unpaid, cents };
}

export const exceptionTexts = {
  1: { en: 'Did not come as scheduled', es: 'No vino según el horario' },
  2: { en: 'Clock-out is missing', es: 'Falta la salida' },
} as const;
const timeToForget = 7;

/** What did not go as planned. */
export function exceptionsOf(days: readonly WorkedDay[], { today }: TimeBook, language: 'en' | 'es'): Required<SummaryException>[] {
  return days.flatMap((day) => {
    const type = missesPunch(day) ? 2 : 1;
    if (type === 1 && !day.isMissed) return [];
    const IsAcknowledged = daysBetween(day.day, today) > timeToForget;
    return {
      ApplyToDate: `${day.day}T00:00:00`,
      ExceptionType: type,
      ExceptionMessage: exceptionTexts[type][language],
      IsAcknowledged,
    };
  });
}

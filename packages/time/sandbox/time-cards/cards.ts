import { type Day, daysBetween } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
import type { SummaryException } from '../../src/operations/time-card-summary';
import type { TimeUser } from '../../src/records/records';
import type { TimeBook } from '../book';
import type { Who } from '../handlers';
import { kept } from '../kept';
import { adjustmentsOf } from '../pay-adjustments/own';
import { idOn, userIdOf } from '../schedules/usual';
import { isOpen, timeUserOf } from '../settings';
import { typedDaysOff } from '../time-off/typed-days';
import { dayIn, midnight } from '../wall-clock';
import { approvedAdjustments, approvedBy, contentOf, isApprovedByManager, judgementOf } from './approvals';
import { centsFor } from './hours';
import { centsOfRates, isExcused } from './modifiers';
import { type CardEntry, daysWorked, entriesOf, idOfStretch, missesPunch, type WorkedDay } from './worked-stretches';

/** One person's time in a range, as a manager looks at it. */
export interface Card {
  book: TimeBook;
  person: Person;
  days: WorkedDay[];
  adjustments: ReturnType<typeof adjustmentsOf>;
  locks: TimeUser;
}
const isFilled = ({ worked, off, isMissed }: WorkedDay) => worked.length > 0 || off.length > 0 || isMissed;
const isRunning = ({ worked }: WorkedDay) => worked.some(({ stretch }) => stretch.isRunning);

export function cardsOf(people: readonly Person[], from: Day, to: Day, book: TimeBook): Card[] {
  return people.map((person) => ({
    book,
    person,
    days: daysWorked(person, book, from, to).filter(isFilled),
    adjustments: adjustmentsOf(person, book).filter(({ PayAdjustmentDate: at }) => from <= dayIn(at) && dayIn(at) <= to),
    locks: timeUserOf(person, book),
  }));
}

/** Days that a manager has, and has not approved. Who is still at work cannot be judged yet. */
export function judged({ book, person, days, locks }: Card): { approved: WorkedDay[]; open: WorkedDay[] } {
  const over = days.filter((day) => !isRunning(day));
  const approved = over.filter((day) => isApprovedByManager(person, book, day, locks));
  return { approved, open: over.filter((day) => !approved.includes(day)) };
}
export const openAdjustments = ({ book, person, adjustments, locks }: Omit<Card, 'days'>) =>
  adjustments.filter(
    ({ PayAdjustmentDataID, PayAdjustmentDate }) =>
      PayAdjustmentDate! > (locks.TimeCardClosedThru ?? '') && !approvedAdjustments(person, book).has(PayAdjustmentDataID),
  );
/** What managers have approved, hours and pay adjustments together. Supervisors have nothing to do with the latter. */
export function managerApprovals(card: Card, { user }: Who): { some: boolean; missing: boolean } {
  const { approved, open } = judged(card);
  const adjustments = user.kind === 'supervisor' ? 0 : card.adjustments.length;
  const waiting = adjustments && openAdjustments(card).length;
  return { some: approved.length > 0 || adjustments > waiting, missing: open.length > 0 || waiting > 0 };
}
export const isUnapproved = (card: Card, who: Who): boolean => managerApprovals(card, who).missing;

/** Days that the person has, and has not approved. What is locked was approved before. */
export function ownApprovals({ book, person, days, locks }: Card) {
  const ids = approvedBy(person, book);
  const isApproved = (day: WorkedDay) => !isOpen(day.day, locks) || entriesOf(day, person, book).every(({ id }) => ids.has(id));
  const approved = days.filter(isApproved).length;
  return { some: approved > 0, missing: approved < days.length };
}

// ---- by which changes are noticed

export function stampOfText(text: string): string {
  let hash = 0;
  for (let at = 0; at < text.length; at++) hash = (Math.imul(hash, 31) + text.charCodeAt(at)) | 0;
  return (hash >>> 0).toString(16).padStart(8, '0');
}

/** Of all that a manager sees, so that every change gives another one. */
export function stampOf(card: Card): string {
  const { book, person, days, adjustments } = card;
  const { approved } = judged(card);
  const text = [
    ...days.map((day) => `${day.day} ${contentOf(day, person, book)} ${approved.includes(day)}`),
    ...adjustments.map(({ PayAdjustmentDataID, Amount }) => `${PayAdjustmentDataID} ${Amount}`),
    openAdjustments(card).length,
  ];
  return stampOfText(text.join(';'));
}
/** Of one entry, or of all that a day has. */
export function stampOfEntries(entries: readonly CardEntry[], day: WorkedDay, { book, person, locks }: Card): string {
  const own = approvedBy(person, book);
  const text = entries.flatMap((entry) => {
    const { start, end } = entry.worked?.stretch ?? {};
    const notes = [start?.managerNote, start?.note, end?.managerNote, end?.note, typedDaysOff(book).get(entry.id)?.note];
    const { isApproved } = judgementOf(person, book, day, entry, locks);
    return [day.day, entry.id, entry.content(), ...notes, isApproved, own.has(entry.id)];
  });
  return stampOfText(text.join(';'));
}

// ---- figures

export const secondsOff = ({ off }: WorkedDay, type?: number) =>
  sumBy(off, (one) => (type === undefined || one.type === type ? one.seconds : 0));

export const centsOf = (adjustments: Card['adjustments']) => sumBy(adjustments, ({ Amount }) => Math.round((Amount ?? 0) * 100));

export function figuresOf({ book, person, days }: Card) {
  const overtime = sumBy(days, ({ worked }) => sumBy(worked, (one) => one.overtime));
  const regular = sumBy(days, ({ worked }) => sumBy(worked, (one) => one.seconds)) - overtime;
  const unpaid = sumBy(days, (day) => secondsOff(day, payTypes.UNPAID));
  const away = sumBy(days, (day) => secondsOff(day));
  const usualCents = sumBy(days, (day) => {
    const ot = sumBy(day.worked, (one) => one.overtime);
    return centsFor(person, sumBy(day.worked, (one) => one.seconds) - ot, ot, secondsOff(day) - secondsOff(day, payTypes.UNPAID), book);
  });
  const entries = days.flatMap(({ worked }) => worked.map((one) => ({ ...one, id: idOfStretch(one.stretch) })));
  const centsOfOtherRates = centsOfRates(person, entries, book);
  const cents = usualCents + centsOfOtherRates;
  return { regular, overtime, unpaid, away, paid: regular + overtime + away - unpaid, cents, centsOfOtherRates };
}

export const exceptionTexts = {
  1: { en: 'Absent from a scheduled shift', es: 'Faltó a un turno programado' },
  2: { en: 'Clock out is missing', es: 'Falta la salida' },
} as const;
const timeToForget = 7;

/** Days on which somebody did not come, and an administrator has seen it: by the exception’s id. */
export const acknowledged = kept(() => new Set<number>());
export const exceptionIdOf = (person: Person, day: Day): number => idOn(userIdOf(person), day);

export const hasException = (day: WorkedDay): boolean => day.isMissed || missesPunch(day);
/** What did not go as planned. */
export function exceptionsOf(
  person: Person,
  days: readonly WorkedDay[],
  book: TimeBook,
  language: 'en' | 'es',
): Required<SummaryException>[] {
  return days.flatMap((day) => {
    const type = missesPunch(day) ? 2 : 1;
    if (type === 1 && !day.isMissed) return [];
    const isExpected = !isExcused(
      book,
      day.worked.map(({ stretch }) => idOfStretch(stretch)),
    );
    const IsAcknowledged =
      !isExpected || daysBetween(day.day, book.today) > timeToForget || acknowledged(book).has(exceptionIdOf(person, day.day));
    return {
      ApplyToDate: midnight(day.day),
      ExceptionType: type,
      ExceptionMessage: exceptionTexts[type][language],
      IsAcknowledged,
    };
  });
}

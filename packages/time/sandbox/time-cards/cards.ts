import { type Day, daysBetween } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
import type { SummaryException } from '../../src/operations/time-card-summary';
import type { TimeUser } from '../../src/records/records';
import type { TimeBook } from '../book';
import type { RequestContext } from '../handlers';
import { oncePerBook } from '../once-per-book';
import { adjustmentsOf } from '../pay-adjustments/own';
import { idOn, userIdOf } from '../schedules/usual';
import { isOpen, timeUserOf } from '../settings';
import { enteredDaysOff } from '../time-off/entered-days-off';
import { dayIn, midnight } from '../wall-clock';
import {
  approvedAdjustmentIds,
  contentOf,
  isApprovedByManager,
  managerApprovalOf,
  ownApprovedEntryIds,
} from './approvals';
import { centsFor } from './hours';
import { centsOfRates, isExcused } from './modifiers';
import {
  type CardEntry,
  entriesOf,
  hasMissingPunch,
  idOfStretch,
  type WorkedDay,
  workedDaysOf,
} from './worked-stretches';

/** An employee's time in a range, as managers see it. */
export interface PersonTimeCard {
  book: TimeBook;
  person: Person;
  days: WorkedDay[];
  adjustments: ReturnType<typeof adjustmentsOf>;
  locks: TimeUser;
}
const isFilled = ({ worked, off, isMissed }: WorkedDay) =>
  worked.length > 0 || off.length > 0 || isMissed;
const isRunning = ({ worked }: WorkedDay) => worked.some(({ stretch }) => stretch.isRunning);

export function cardsOf(
  people: readonly Person[],
  from: Day,
  to: Day,
  book: TimeBook,
): PersonTimeCard[] {
  return people.map((person) => ({
    book,
    person,
    days: workedDaysOf(person, book, from, to).filter(isFilled),
    adjustments: adjustmentsOf(person, book).filter(
      ({ PayAdjustmentDate: at }) => from <= dayIn(at) && dayIn(at) <= to,
    ),
    locks: timeUserOf(person, book),
  }));
}

/**
 * Returns the days that a manager has approved, and those that are still open. Days on which the
 * employee is still working are in neither list.
 */
export function daysByApproval({ book, person, days, locks }: PersonTimeCard): {
  approved: WorkedDay[];
  open: WorkedDay[];
} {
  const over = days.filter((day) => !isRunning(day));
  const approved = over.filter((day) => isApprovedByManager(person, book, day, locks));
  return { approved, open: over.filter((day) => !approved.includes(day)) };
}
export const openAdjustments = ({
  book,
  person,
  adjustments,
  locks,
}: Omit<PersonTimeCard, 'days'>) =>
  adjustments.filter(
    ({ PayAdjustmentDataID, PayAdjustmentDate }) =>
      PayAdjustmentDate! > (locks.TimeCardClosedThru ?? '') &&
      !approvedAdjustmentIds(person, book).has(PayAdjustmentDataID),
  );
/**
 * Returns whether managers have approved a part of the card, and whether some approvals are
 * missing. Includes pay adjustments, except for supervisors, who can't see them.
 */
export function managerApprovals(
  card: PersonTimeCard,
  { user }: RequestContext,
): { some: boolean; missing: boolean } {
  const { approved, open } = daysByApproval(card);
  const adjustments = user.kind === 'supervisor' ? 0 : card.adjustments.length;
  const waiting = adjustments && openAdjustments(card).length;
  return {
    some: approved.length > 0 || adjustments > waiting,
    missing: open.length > 0 || waiting > 0,
  };
}
export const isUnapproved = (card: PersonTimeCard, who: RequestContext): boolean =>
  managerApprovals(card, who).missing;

/**
 * Returns whether the employee has approved a part of the card, and whether some approvals are
 * missing. Locked days count as approved.
 */
export function ownApprovals({ book, person, days, locks }: PersonTimeCard) {
  const ids = ownApprovedEntryIds(person, book);
  const isApproved = (day: WorkedDay) =>
    !isOpen(day.day, locks) || entriesOf(day, person, book).every(({ id }) => ids.has(id));
  const approved = days.filter(isApproved).length;
  return { some: approved > 0, missing: approved < days.length };
}

// ---- by which changes are noticed

export function textHashOf(text: string): string {
  let hash = 0;
  for (let at = 0; at < text.length; at++) hash = (Math.imul(hash, 31) + text.charCodeAt(at)) | 0;
  return (hash >>> 0).toString(16).padStart(8, '0');
}

export function cardHashOf(card: PersonTimeCard): string {
  const { book, person, days, adjustments } = card;
  const { approved } = daysByApproval(card);
  const text = [
    ...days.map((day) => `${day.day} ${contentOf(day, person, book)} ${approved.includes(day)}`),
    ...adjustments.map(({ PayAdjustmentDataID, Amount }) => `${PayAdjustmentDataID} ${Amount}`),
    openAdjustments(card).length,
  ];
  return textHashOf(text.join(';'));
}
export function entriesHashOf(
  entries: readonly CardEntry[],
  day: WorkedDay,
  { book, person, locks }: PersonTimeCard,
): string {
  const own = ownApprovedEntryIds(person, book);
  const text = entries.flatMap((entry) => {
    const { start, end } = entry.worked?.stretch ?? {};
    const notes = [
      start?.managerNote,
      start?.note,
      end?.managerNote,
      end?.note,
      enteredDaysOff(book).get(entry.id)?.note,
    ];
    const { isApproved } = managerApprovalOf(person, book, day, entry, locks);
    return [day.day, entry.id, entry.content(), ...notes, isApproved, own.has(entry.id)];
  });
  return textHashOf(text.join(';'));
}

// ---- figures

export const secondsOff = ({ off }: WorkedDay, type?: number) =>
  sumBy(off, (one) => (type === undefined || one.type === type ? one.seconds : 0));

export const centsOf = (adjustments: PersonTimeCard['adjustments']) =>
  sumBy(adjustments, ({ Amount }) => Math.round((Amount ?? 0) * 100));

export function figuresOf({ book, person, days }: PersonTimeCard) {
  const overtime = sumBy(days, ({ worked }) => sumBy(worked, (one) => one.overtime));
  const regular = sumBy(days, ({ worked }) => sumBy(worked, (one) => one.seconds)) - overtime;
  const unpaid = sumBy(days, (day) => secondsOff(day, payTypes.UNPAID));
  const away = sumBy(days, (day) => secondsOff(day));
  const usualCents = sumBy(days, (day) => {
    const ot = sumBy(day.worked, (one) => one.overtime);
    return centsFor(
      person,
      sumBy(day.worked, (one) => one.seconds) - ot,
      ot,
      secondsOff(day) - secondsOff(day, payTypes.UNPAID),
      book,
    );
  });
  const entries = days.flatMap(({ worked }) =>
    worked.map((one) => ({ ...one, id: idOfStretch(one.stretch) })),
  );
  const centsOfOtherRates = centsOfRates(person, entries, book);
  const cents = usualCents + centsOfOtherRates;
  return {
    regular,
    overtime,
    unpaid,
    away,
    paid: regular + overtime + away - unpaid,
    cents,
    centsOfOtherRates,
  };
}

export const exceptionTexts = {
  1: { en: 'Absent from a scheduled shift', es: 'Faltó a un turno programado' },
  2: { en: 'Clock out is missing', es: 'Falta la salida' },
} as const;
const timeToForget = 7;

export const acknowledgedExceptionIds = oncePerBook(() => new Set<number>());
export const exceptionIdOf = (person: Person, day: Day): number => idOn(userIdOf(person), day);

export const hasException = (day: WorkedDay): boolean => day.isMissed || hasMissingPunch(day);
export function exceptionsOf(
  person: Person,
  days: readonly WorkedDay[],
  book: TimeBook,
  language: 'en' | 'es',
): Required<SummaryException>[] {
  return days.flatMap((day) => {
    const type = hasMissingPunch(day) ? 2 : 1;
    if (type === 1 && !day.isMissed) return [];
    const isExpected = !isExcused(
      book,
      day.worked.map(({ stretch }) => idOfStretch(stretch)),
    );
    const IsAcknowledged =
      !isExpected ||
      daysBetween(day.day, book.today) > timeToForget ||
      acknowledgedExceptionIds(book).has(exceptionIdOf(person, day.day));
    return {
      ApplyToDate: midnight(day.day),
      ExceptionType: type,
      ExceptionMessage: exceptionTexts[type][language],
      IsAcknowledged,
    };
  });
}

import { type Day, daysBetween } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { partition, sumBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
import type { SummaryException } from '../../src/operations/time-card-summary';
import type { TimeUser } from '../../src/records/records';
import type { TimeBook } from '../book';
import type { RequestContext } from '../handlers';
import { adjustmentsOf } from '../pay-adjustments/own';
import { dailyIdOf, userIdOf } from '../schedules/usual';
import { isLocked, timeUserOf } from '../settings';
import { storedPerBook } from '../stored-per-book';
import { enteredDaysOff } from '../time-off/entered-days-off';
import { dayIn, midnightWallClock } from '../wall-clock';
import {
  approvedAdjustmentIds,
  contentOf,
  isApprovedByManager,
  managerApprovalOf,
  ownApprovedEntryIds,
} from './approvals';
import { centsFor } from './hours';
import { centsOfModifiedRates, isExcused } from './modifiers';
import {
  type CardEntry,
  entriesOf,
  hasMissingPunch,
  idOfStretch,
  type WorkedDay,
  workedDaysBetween,
} from './worked-stretches';

/** An employee's time in a range, as managers see it. */
export interface PersonTimeCard {
  book: TimeBook;
  person: Person;
  days: WorkedDay[];
  adjustments: ReturnType<typeof adjustmentsOf>;
  timeUser: TimeUser;
}
const isFilled = ({ worked, off, isMissed }: WorkedDay) =>
  worked.length > 0 || off.length > 0 || isMissed;
/** True if the employee is still working. */
export const isRunning = ({ worked }: WorkedDay) => worked.some(({ stretch }) => stretch.isRunning);

export function cardsOf(
  people: readonly Person[],
  from: Day,
  to: Day,
  book: TimeBook,
): PersonTimeCard[] {
  return people.map((person) => ({
    book,
    person,
    days: workedDaysBetween(person, book, from, to).filter(isFilled),
    adjustments: adjustmentsOf(person, book).filter(
      ({ PayAdjustmentDate: at }) => from <= dayIn(at) && dayIn(at) <= to,
    ),
    timeUser: timeUserOf(person, book),
  }));
}

/**
 * Returns the days that a manager has approved, and those that are still open. Days on which the
 * employee is still working are in neither list.
 */
export function daysByApproval({ book, person, days, timeUser }: PersonTimeCard): {
  approvedDays: WorkedDay[];
  openDays: WorkedDay[];
} {
  const [approvedDays, openDays] = partition(
    days.filter((day) => !isRunning(day)),
    (day) => isApprovedByManager(person, book, day, timeUser),
  );
  return { approvedDays, openDays };
}
export const openAdjustments = ({
  book,
  person,
  adjustments,
  timeUser,
}: Omit<PersonTimeCard, 'days'>) =>
  adjustments.filter(
    ({ PayAdjustmentDataID, PayAdjustmentDate }) =>
      PayAdjustmentDate! > (timeUser.TimeCardClosedThru ?? '') &&
      !approvedAdjustmentIds(person, book).has(PayAdjustmentDataID),
  );
/** Tells whether a time card has approved entries, and whether it has entries to approve. */
export interface ApprovalState {
  hasApproved: boolean;
  hasUnapproved: boolean;
}
/** Includes pay adjustments, except for supervisors, who can't see them. */
export function managerApprovals(card: PersonTimeCard, { user }: RequestContext): ApprovalState {
  const { approvedDays, openDays } = daysByApproval(card);
  const days = { hasApproved: approvedDays.length > 0, hasUnapproved: openDays.length > 0 };
  if (user.kind === 'supervisor') return days;
  const openCount = openAdjustments(card).length;
  return {
    hasApproved: days.hasApproved || card.adjustments.length > openCount,
    hasUnapproved: days.hasUnapproved || openCount > 0,
  };
}
export const isUnapproved = (card: PersonTimeCard, context: RequestContext): boolean =>
  managerApprovals(card, context).hasUnapproved;

/** The employee's own approvals. Locked days count as approved. */
export function ownApprovals({ book, person, days, timeUser }: PersonTimeCard): ApprovalState {
  const ids = ownApprovedEntryIds(person, book);
  const isApproved = (day: WorkedDay) =>
    isLocked(day.day, timeUser) || entriesOf(day, person, book).every(({ id }) => ids.has(id));
  return { hasApproved: days.some(isApproved), hasUnapproved: !days.every(isApproved) };
}

// ---- hashes, to notice changes

export function textHashOf(text: string): string {
  let hash = 0;
  for (let at = 0; at < text.length; at++) hash = (Math.imul(hash, 31) + text.charCodeAt(at)) | 0;
  return (hash >>> 0).toString(16).padStart(8, '0');
}

export function cardHashOf(card: PersonTimeCard): string {
  const { book, person, days, adjustments } = card;
  const { approvedDays } = daysByApproval(card);
  const text = [
    ...days.map(
      (day) => `${day.day} ${contentOf(day, person, book)} ${approvedDays.includes(day)}`,
    ),
    ...adjustments.map(({ PayAdjustmentDataID, Amount }) => `${PayAdjustmentDataID} ${Amount}`),
    openAdjustments(card).length,
  ];
  return textHashOf(text.join(';'));
}
export function entriesHashOf(
  entries: readonly CardEntry[],
  day: WorkedDay,
  { book, person, timeUser }: PersonTimeCard,
): string {
  const ownApprovedIds = ownApprovedEntryIds(person, book);
  const text = entries.flatMap((entry) => {
    const { start, end } = entry.worked?.stretch ?? {};
    const notes = [
      start?.managerNote,
      start?.note,
      end?.managerNote,
      end?.note,
      enteredDaysOff(book).get(entry.id)?.note,
    ];
    const { isApproved } = managerApprovalOf(person, book, day, entry, timeUser);
    return [day.day, entry.id, entry.content(), ...notes, isApproved, ownApprovedIds.has(entry.id)];
  });
  return textHashOf(text.join(';'));
}

// ---- figures

export const timeOffSecondsOf = ({ off }: WorkedDay, type?: number) =>
  sumBy(off, (one) => (type === undefined || one.type === type ? one.seconds : 0));

export const paidTimeOffSecondsOf = (day: WorkedDay) =>
  timeOffSecondsOf(day) - timeOffSecondsOf(day, payTypes.UNPAID);

export const adjustmentCentsOf = (adjustments: PersonTimeCard['adjustments']) =>
  sumBy(adjustments, ({ Amount }) => Math.round((Amount ?? 0) * 100));

export function figuresOf({ book, person, days }: PersonTimeCard) {
  const overtime = sumBy(days, ({ worked }) => sumBy(worked, (one) => one.overtime));
  const regular = sumBy(days, ({ worked }) => sumBy(worked, (one) => one.seconds)) - overtime;
  const unpaid = sumBy(days, (day) => timeOffSecondsOf(day, payTypes.UNPAID));
  const away = sumBy(days, (day) => timeOffSecondsOf(day));
  const usualCents = sumBy(days, (day) => {
    const overtimeOfDay = sumBy(day.worked, (one) => one.overtime);
    const regularOfDay = sumBy(day.worked, (one) => one.seconds) - overtimeOfDay;
    const hours = {
      regular: regularOfDay,
      overtime: overtimeOfDay,
      timeOff: paidTimeOffSecondsOf(day),
    };
    return centsFor(person, hours, book);
  });
  const entries = days.flatMap(({ worked }) =>
    worked.map((one) => ({ ...one, id: idOfStretch(one.stretch) })),
  );
  const centsOfOtherRates = centsOfModifiedRates(person, entries, book);
  return {
    regular,
    overtime,
    unpaid,
    away,
    paid: regular + overtime + away - unpaid,
    cents: usualCents + centsOfOtherRates,
    centsOfOtherRates,
  };
}

/** The types as the service sends them. */
export const exceptionTypes = { ABSENT: 1, CLOCK_OUT_MISSING: 2 } as const;
export const exceptionTexts = {
  [exceptionTypes.ABSENT]: {
    en: 'Absent from a scheduled shift',
    es: 'Faltó a un turno programado',
  },
  [exceptionTypes.CLOCK_OUT_MISSING]: { en: 'Clock out is missing', es: 'Falta la salida' },
} as const;
const daysToReview = 7;

export const acknowledgedExceptionIds = storedPerBook(() => new Set<number>());
export const exceptionIdOf = (person: Person, day: Day): number => dailyIdOf(userIdOf(person), day);

export const hasException = (day: WorkedDay): boolean => day.isMissed || hasMissingPunch(day);
export function exceptionsOf(
  person: Person,
  days: readonly WorkedDay[],
  book: TimeBook,
  language: 'en' | 'es',
): Required<SummaryException>[] {
  const { ABSENT, CLOCK_OUT_MISSING } = exceptionTypes;
  return days.filter(hasException).map((day) => {
    const type = hasMissingPunch(day) ? CLOCK_OUT_MISSING : ABSENT;
    const entryIds = day.worked.map(({ stretch }) => idOfStretch(stretch));
    const IsAcknowledged =
      isExcused(book, entryIds) ||
      daysBetween(day.day, book.today) > daysToReview ||
      acknowledgedExceptionIds(book).has(exceptionIdOf(person, day.day));
    return {
      ApplyToDate: midnightWallClock(day.day),
      ExceptionType: type,
      ExceptionMessage: exceptionTexts[type][language],
      IsAcknowledged,
    };
  });
}

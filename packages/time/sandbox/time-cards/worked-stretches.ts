import { type Day, daysFrom, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import {
  type PunchType,
  payTypes,
  punchSources,
  punchTypes,
  statusTypes,
  unassigned,
} from '../../src/codes/codes';
import type { Seconds } from '../../src/records/records';
import type { TimeCardShift } from '../../src/time-cards/time-cards';
import type { Punch, Shift, TimeBook } from '../book';
import { workDetailsOf } from '../people/labor-levels';
import type { PlannedShift } from '../schedules/planned-shift';
import type { DayOff } from '../time-off/book';
import { enteredDaysOff } from '../time-off/entered-days-off';
import { midnightWallClock } from '../wall-clock';
import { weeklyLimitSeconds } from './hours';
import { appliedModifiersOf } from './modifiers';

const { CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, END_BREAK, TRANSFER, CALLBACK } = punchTypes;

/** Work between two punches. */
export interface WorkedStretch {
  start?: Punch;
  end?: Punch;
  isRunning?: boolean;
}

/** Splits a shift into its work entries. Breaks don't split it, as they are paid. */
export function stretchesOf({ punches }: Shift, { isRunning = false } = {}): WorkedStretch[] {
  const stretches: WorkedStretch[] = [];
  let start: Punch | undefined;
  for (const punch of punches) {
    if (punch.type === BEGIN_BREAK || punch.type === END_BREAK) continue;
    const isEnd = [CLOCK_OUT, BEGIN_MEAL, TRANSFER].some((type) => type === punch.type);
    if (isEnd) stretches.push({ start, end: punch });
    // A transfer also starts the next entry.
    start = isEnd && punch.type !== TRANSFER ? undefined : punch;
  }
  return start ? [...stretches, { start, isRunning }] : stretches;
}

/** The code for a missing punch is its type minus one. 0 means that nothing is missing. */
export const missingPunchCode = (type: PunchType) => type - 1;
/**
 * Returns the punch that tells where the work is booked. A transfer at the end belongs to the next
 * unit.
 */
export const bookedPunchOf = ({ start, end }: WorkedStretch) =>
  (end && end.type !== TRANSFER ? end : start) ?? end!;
const secondsOf = ({ start, end }: WorkedStretch) =>
  start && end ? Math.round((end.at - start.at) / 1000) : 0;
/** Returns the id of a missed shift: its start in seconds. */
const idOfMissed = ({ roster }: TimeBook, { start }: PlannedShift) => roster.instant(start) / 1000;
export const idOfStretch = ({ start, end }: WorkedStretch) => (start ?? end)!.id;
/** Removes the seconds, as time clocks don't show them. */
const toMinute = (at: number) => Math.floor(at / 60_000) * 60_000;

export const workName = { en: 'Work', es: 'Trabajo' } as const;
const texts = {
  work: workName,
  overtime: { en: 'Overtime', es: 'Horas extra' },
} as const;

/**
 * The entry for a day that the employee missed without time off. It has no hours until a user
 * enters what it was.
 */
export const absence = {
  type: payTypes.UNPAID,
  name: { en: 'Absence', es: 'Ausencia' },
  seconds: 0,
} as const;

export interface WorkedEntry {
  stretch: WorkedStretch;
  seconds: Seconds;
  /** The part of the seconds that is overtime. */
  overtime: Seconds;
}
/** One day of a time card. */
export interface WorkedDay {
  day: Day;
  worked: WorkedEntry[];
  /** Approved time off. */
  off: DayOff[];
  /** True if the employee should have worked and didn't. */
  isMissed: boolean;
}

export const hasMissingPunch = ({ worked }: WorkedDay): boolean =>
  worked.some(({ stretch }) => isIncompleteStretch(stretch));

/** One line of a time card: work or time off. */
export interface CardEntry {
  /** The id that is sent to approve the entry. */
  id: number;
  /**
   * The ids of the in punch and the out punch. 0 for a missing punch. For time off, both are the
   * same.
   */
  punchIds: readonly [number, number];
  /** Returns the content of the entry as a string, to notice changes after an approval. */
  content(): string;
  worked?: WorkedEntry;
  off?: DayOff;
  missed?: PlannedShift;
}
export const isIncompleteStretch = ({ start, end, isRunning }: WorkedStretch): boolean =>
  !start || (!end && !isRunning);

export const entriesOf = (
  { day, worked, off, isMissed }: WorkedDay,
  person: Person,
  book: TimeBook,
): CardEntry[] => [
  ...worked.map((one) => {
    const { start, end } = one.stretch;
    const id = idOfStretch(one.stretch);
    const content = () => {
      const punches = [start, end].map(
        (punch) => punch && `${punch.at} ${punch.type} ${Object.values(workDetailsOf(punch))}`,
      );
      const modifiers = appliedModifiersOf(book, id).map(
        ({ ModifierID, OverridenPayRate }) => ` ${ModifierID} ${OverridenPayRate}`,
      );
      return `${punches}${modifiers}`;
    };
    return { id, punchIds: [start?.id ?? 0, end?.id ?? 0] as const, content, worked: one };
  }),
  ...off.map((one) => ({
    id: one.id,
    punchIds: [one.id, one.id] as const,
    content: () => `${one.type} ${one.start} ${one.seconds}`,
    off: one,
  })),
  ...(isMissed ? [missedEntry(book, book.roster.expectedShifts(person, day)[0]!)] : []),
];
function missedEntry(book: TimeBook, missed: PlannedShift): CardEntry {
  const id = idOfMissed(book, missed);
  return { id, punchIds: [id, id], content: () => 'missed', missed };
}

/** Returns the time card of a range. Hours above forty per week are overtime. */
export function workedDaysBetween(person: Person, book: TimeBook, from: Day, to: Day): WorkedDay[] {
  const days: WorkedDay[] = [];
  const { weekStartsOn } = book.company;
  // Only days since yesterday can have a shift that is still going on.
  const punchStatus = to < book.yesterday ? undefined : book.punchStatusOf(person);
  const isRunning = (shift: Shift) =>
    shift.day === punchStatus?.shift?.day &&
    shift.punches[0]!.at === punchStatus.shift.punches[0]!.at &&
    punchStatus.status !== statusTypes.OUT;
  let secondsInWeek = 0;
  const firstDay = weekStart(from, weekStartsOn);
  for (const [index, day] of daysFrom(firstDay, to).entries()) {
    if (index % 7 === 0) secondsInWeek = 0;
    const stretches = book
      .shiftsOf(person, day)
      .flatMap((shift) => stretchesOf(shift, { isRunning: isRunning(shift) }));
    const worked = stretches.map((stretch) => {
      const seconds = secondsOf(stretch);
      secondsInWeek += seconds;
      const aboveLimit = Math.max(0, secondsInWeek - weeklyLimitSeconds);
      const overtime = person.pay.type === 'hourly' ? Math.min(seconds, aboveLimit) : 0;
      return { stretch, seconds, overtime };
    });
    if (day < from) continue;
    const off = book.timeOff
      .daysOffBetween(person, day, day)
      .filter((one) => one.status === 'approved');
    const isEmpty = worked.length === 0 && off.length === 0;
    days.push({ day, worked, off, isMissed: isEmpty && book.shouldHaveWorked(person, day) });
  }
  return days;
}

/** Returns the entries in the format for the employee. */
export const timeCardShiftsBetween = (
  person: Person,
  book: TimeBook,
  from: Day,
  to: Day,
  language?: 'en' | 'es',
): TimeCardShift[] => shiftsIn(workedDaysBetween(person, book, from, to), person, book, language);

export const shiftsIn = (
  days: readonly WorkedDay[],
  person: Person,
  book: TimeBook,
  language: 'en' | 'es' = 'en',
): TimeCardShift[] =>
  days.flatMap(({ day, worked: stretches, off: daysOff, isMissed }) => {
    const shifts = stretches.map((entry) => ({
      ...workRecord(entry, day, book, language),
      TimeSheetSubmissionIn: book.fillsTimesheet(person),
    }));
    shifts.push(...daysOff.map((one) => approvedTimeOffRecord(one, day, person, book, language)));
    if (isMissed) shifts.push(missedShiftRecord(person, book, day, language));
    return withDailyTotals(
      sortBy(shifts, [(shift) => shift.ActualDateTimeIn || shift.ActualDateTimeOut]),
    );
  });

const blank = {
  IsFirstShiftOfDay: false,
  DailyRegularSecs: 0,
  DailyNonWorkSecs: 0,
  DailyOTSecs: 0,
  DailyUnpaidSecs: 0,
  ShiftOTSecs: 0,
  ShiftUnpaidSecs: 0,
  OvertimeDetails: [],
  MissingPunchTypeIn: 0,
  MissingPunchTypeOut: 0,
  TransactionSourceIn: 0,
  TransactionSourceOut: 0,
  EmpNoteIn: '',
  EmpNoteOut: '',
  EmpApprovedDay: false,
  MgrApprovedDay: false,
  MgrApprovedShift: false,
  IsCallBack: false,
  JCDetailID: unassigned,
  LDDetailID: unassigned,
  TimeSlicePreIDIn: 0,
  TimeSlicePreIDOut: 0,
  TimeSheetSubmissionIn: false,
  HasTypeAccess: true,
  IsLocked: false,
};

function workRecord(
  { stretch, seconds, overtime }: WorkedEntry,
  day: Day,
  book: TimeBook,
  language: 'en' | 'es',
): TimeCardShift {
  const { start, end, isRunning } = stretch;
  const exactTime = (punch?: Punch) => (punch ? book.wallClock(punch.at) : '');
  const roundedTime = (punch?: Punch) => (punch ? book.wallClock(toMinute(punch.at)) : '');
  return {
    ...blank,
    TimeSlicePostID: idOfStretch(stretch),
    ApplyToDate: midnightWallClock(day),
    ActualDateTimeIn: exactTime(start),
    ActualDateTimeOut: exactTime(end),
    RoundedDateTimeIn: roundedTime(start),
    RoundedDateTimeOut: roundedTime(end),
    MissingPunchTypeIn: start ? 0 : missingPunchCode(END_MEAL),
    MissingPunchTypeOut: end || isRunning ? 0 : missingPunchCode(CLOCK_OUT),
    TimeSlicePreIDIn: start?.id ?? 0,
    TimeSlicePreIDOut: end?.id ?? 0,
    TransactionSourceIn: start?.source ?? 0,
    TransactionSourceOut: end?.source ?? 0,
    EmpNoteIn: start?.note ?? '',
    EmpNoteOut: end?.note ?? '',
    ShiftOTSecs: overtime,
    OvertimeDetails: overtime > 0 ? [{ OTName: texts.overtime[language], OTSecs: overtime }] : [],
    TimeDurationSeconds: seconds,
    IsWorkType: true,
    PayTypeID: payTypes.WORK,
    PayTypeName: texts.work[language],
    ...book.laborLevels.bookingOf(bookedPunchOf(stretch)),
    IsCallBack: start?.type === CALLBACK,
  };
}

interface TimeOffEntry {
  id: number;
  type: number;
  name: string;
  start: string;
  end: string;
  seconds: number;
}
function timeOffRecord(
  { id, type, name, start, end, seconds }: TimeOffEntry,
  day: Day,
  person: Person,
  book: TimeBook,
): TimeCardShift {
  return {
    ...blank,
    TimeSlicePostID: id,
    ApplyToDate: midnightWallClock(day),
    ActualDateTimeIn: start,
    ActualDateTimeOut: end,
    RoundedDateTimeIn: start,
    RoundedDateTimeOut: end,
    TimeSlicePreIDIn: id,
    TimeSlicePreIDOut: id,
    TimeDurationSeconds: seconds,
    IsWorkType: false,
    PayTypeID: type,
    PayTypeName: name,
    ...book.laborLevels.detailsOf(book.laborLevels.homeOf(person).LLDetailID),
  };
}

/**
 * Returns an entry for time off. The employee can only change it if they have entered it
 * themselves.
 */
function approvedTimeOffRecord(
  { name, ...one }: DayOff,
  day: Day,
  person: Person,
  book: TimeBook,
  language: 'en' | 'es',
): TimeCardShift {
  const enteredDayOff = enteredDaysOff(book).get(one.id);
  const isOwn = enteredDayOff?.isOwn ?? false;
  const source = isOwn ? punchSources.EMPLOYEE_STAGE : punchSources.UNKNOWN;
  const submission = {
    TransactionSourceIn: source,
    TransactionSourceOut: source,
    TimeSheetSubmissionIn: isOwn,
  };
  return {
    ...timeOffRecord({ ...one, name: name[language] }, day, person, book),
    ...submission,
    EmpNoteIn: (isOwn && enteredDayOff?.note) || '',
  };
}

function missedShiftRecord(
  person: Person,
  book: TimeBook,
  day: Day,
  language: 'en' | 'es',
): TimeCardShift {
  const shift = book.roster.expectedShifts(person, day)[0]!;
  const one = { ...absence, id: idOfMissed(book, shift), name: absence.name[language] };
  return timeOffRecord({ ...one, start: shift.start, end: shift.end }, day, person, book);
}

/** Adds the daily totals to the first entry of a day. */
function withDailyTotals(shifts: TimeCardShift[]): TimeCardShift[] {
  const sum = (some: TimeCardShift[]) =>
    some.reduce((so, { TimeDurationSeconds }) => so + TimeDurationSeconds, 0);
  const overtime = shifts.reduce((so, { ShiftOTSecs }) => so + ShiftOTSecs!, 0);
  const [first, ...others] = shifts;
  if (!first) return [];
  const work = sum(shifts.filter((shift) => shift.IsWorkType));
  const sums = {
    DailyRegularSecs: work - overtime,
    DailyOTSecs: overtime,
    DailyNonWorkSecs: sum(shifts) - work,
  };
  return [{ ...first, ...sums, IsFirstShiftOfDay: true }, ...others];
}

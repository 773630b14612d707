import { addDays, type Day, daysBetween, isDay, today, weekdayOf } from '@vandrel/core/day';
import type {
  AdminShift,
  AdminTimeCard,
  EntryOptions,
  NonWorkEntryChange,
  WorkPunchChange,
} from '@vandrel/time/admin-time-card';
import {
  dayIn,
  durationForInput,
  type EnteredTime,
  isTime,
  orNaN,
  proposedLastDayOf,
  secondsIn,
  timeOfDay,
  withoutZone,
} from '@vandrel/time/clock';
import {
  jobCostingLevel,
  laborDistributionLevel,
  lastOrganizationLevel,
  type PunchType,
  punchTypes,
} from '@vandrel/time/codes';
import { isBookedAs, nothingChosen, workDetailsOf } from '@vandrel/time/labor-levels';
import { laterBy } from '@vandrel/time/periods';
import type { TimePreference, WallClock, WorkDetails } from '@vandrel/time/records';
import { longestNote, notePattern } from '@vandrel/time/timesheets';
import { isEqual, maxBy } from 'es-toolkit';

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, END_BREAK, TRANSFER } = punchTypes;

/** Stands for time off whose type isn't chosen yet. */
export const noType = -1;

/**
 * The fields of an entry: two punches, or time off with its length. In the work details, 0 means
 * that nothing is chosen.
 */
export interface EntryFields extends WorkDetails {
  /** 0 for work, `noType` if no type is chosen yet. */
  payType: number;
  inDay: Day;
  inTime: EnteredTime;
  inType: PunchType;
  inNote: string;
  outDay: Day;
  outTime: EnteredTime;
  outType: PunchType;
  outNote: string;
  /** The length of time off. */
  hours: string;
  /** For new entries: the number of following days on which the entry is repeated. */
  repeat: string;
  saturdays: boolean;
  sundays: boolean;
}

/** The punch types that a new entry can begin and end with. */
export const firstPunchTypes: readonly PunchType[] = [
  CLOCK_IN,
  END_MEAL,
  END_BREAK,
  BEGIN_MEAL,
  BEGIN_BREAK,
  TRANSFER,
];
export const lastPunchTypes: readonly PunchType[] = [
  CLOCK_OUT,
  BEGIN_MEAL,
  BEGIN_BREAK,
  END_MEAL,
  END_BREAK,
  TRANSFER,
];

/**
 * Returns the punch type that ends an entry of this kind. Undefined if it can end with any type.
 */
function endOfKind(type: PunchType): PunchType | undefined {
  if (type === BEGIN_BREAK) return END_BREAK;
  if (type === BEGIN_MEAL) return END_MEAL;
  return ([CLOCK_IN, TRANSFER, END_BREAK, END_MEAL] as PunchType[]).includes(type)
    ? CLOCK_OUT
    : undefined;
}

/** Returns where the entry is booked: the lowest chosen unit of each kind of labor level. */
function bookingOf({ LaborLevels = [] }: Pick<AdminShift, 'LaborLevels'>): WorkDetails {
  const lowestUnitAt = (isLevel: (position: number) => boolean) => {
    const units = LaborLevels.filter(
      ({ OrdinalPosition = 0, IsUnassigned }) => !IsUnassigned && isLevel(OrdinalPosition),
    );
    return maxBy(units, ({ OrdinalPosition = 0 }) => OrdinalPosition)?.LLDetailID ?? 0;
  };
  return {
    LaborLevelDetailID: lowestUnitAt((position) => position <= lastOrganizationLevel),
    JobCostingDetailID: lowestUnitAt((position) => position === jobCostingLevel),
    LaborDistributionDetailID: lowestUnitAt((position) => position === laborDistributionLevel),
  };
}

/**
 * Returns whether both are the same entry. One shared punch is enough, because changing a punch
 * gives the entry a new id.
 */
export function isSameEntry(one: AdminShift, other: AdminShift): boolean {
  const punchIds = ['TimeSlicePreIDIn', 'TimeSlicePreIDOut'] as const;
  const sharesPunch = punchIds.some((end) => one[end] > 0 && one[end] === other[end]);
  const hasNoPunches = punchIds.every((end) => one[end] === 0);
  return sharesPunch || (hasNoPunches && one.TimeSlicePostID === other.TimeSlicePostID);
}

/** Returns the actual time of the punch, not the rounded one. */
const punchedAt = (entry: AdminShift, end: 'In' | 'Out'): WallClock | undefined => {
  const time = entry[`ShiftActualDateTime${end}`] || entry[`RoundedDateTime${end}`];
  return time ? withoutZone(time) : undefined;
};

export function fieldsOf(entry: AdminShift, preference?: TimePreference): EntryFields {
  const day = dayIn(entry.ApplyToDate);
  const begin = punchedAt(entry, 'In');
  const end = punchedAt(entry, 'Out');
  const inDay = begin ? dayIn(begin) : day;
  return {
    ...bookingOf(entry),
    payType: entry.IsWorkType ? 0 : entry.PayTypeId,
    inDay,
    inTime: timeOfDay(begin),
    inType: begin ? entry.PunchTypeIn : CLOCK_IN,
    inNote: entry.Notes.ManagerNoteIn ?? '',
    // A missing punch defaults to the day of the other one.
    outDay: end ? dayIn(end) : inDay,
    outTime: timeOfDay(end),
    outType: end ? entry.PunchTypeOut : CLOCK_OUT,
    outNote: entry.Notes.ManagerNoteOut ?? '',
    hours: durationForInput(entry.DurationSecs, preference),
    repeat: '',
    saturdays: false,
    sundays: false,
  };
}

/** Returns a new entry with the employee's usual hours, if they are known. */
export function newEntryFields(
  day: Day,
  { DefaultStart, DefaultShiftLengthSecs }: Omit<EntryOptions, 'NonWorkTypes'>,
  preference?: TimePreference,
): EntryFields {
  const begin = DefaultStart && `${day}T${timeOfDay(DefaultStart)}:00`;
  const end = begin && DefaultShiftLengthSecs ? laterBy(DefaultShiftLengthSecs, begin) : undefined;
  return {
    ...nothingChosen,
    payType: 0,
    inDay: day,
    inTime: timeOfDay(begin),
    inType: CLOCK_IN,
    inNote: '',
    outDay: end ? dayIn(end) : day,
    outTime: timeOfDay(end),
    outType: CLOCK_OUT,
    outNote: '',
    hours: durationForInput(orNaN(DefaultShiftLengthSecs), preference),
    repeat: '',
    saturdays: false,
    sundays: false,
  };
}

const timeSpanOf = ({ inDay, inTime, outDay, outTime }: EntryFields) => ({
  day: inDay,
  begin: inTime,
  lastDay: outDay,
  end: outTime,
});
/** Returns the suggested last day and punch type. */
export const endProposal = (
  fields: EntryFields,
  openedFields: EntryFields,
): Partial<EntryFields> => ({
  outDay: proposedLastDayOf(timeSpanOf(fields), timeSpanOf(openedFields)),
  outType:
    (fields.inType !== openedFields.inType && endOfKind(fields.inType)) || openedFields.outType,
});

// ---- faults

export type Locks = Pick<AdminTimeCard, 'TimeCardLockedThru' | 'TimeCardClosedThru'>;
/** Returns why entries on that day can't be changed. */
export function dayLockOf(
  day: Day,
  { TimeCardLockedThru = '', TimeCardClosedThru = '' }: Locks,
  canEditLocked: boolean,
) {
  if (day <= dayIn(TimeCardClosedThru)) return 'closed';
  return !canEditLocked && day <= dayIn(TimeCardLockedThru) ? 'locked' : undefined;
}

export type EntryFault =
  | 'day'
  | 'farOff'
  | 'time'
  | 'order'
  | 'closed'
  | 'locked'
  | 'note'
  | 'noteMissing'
  | 'hours'
  | 'repeat'
  | 'repeatMost'
  | 'tooLong';
export type EntryFaults = { [Field in keyof EntryFields]?: EntryFault };

export interface EntryRules {
  locks: Locks;
  canEditLocked: boolean;
  isNoteRequired: boolean;
  /** The saved entry. It can still lack a punch. */
  entry?: AdminShift;
  /** The missing punch that the user wants to add. */
  punch?: 'in' | 'out';
}

const isNote = new RegExp(`^${notePattern}$`, 'u');
/** The most days on which an entry can be repeated. */
const maxRepeatDays = 92;
/** In days. A mistyped year would put an entry where nobody finds it. */
const maxDaysAhead = 366;
/** In seconds. */
const maxSeconds = 24 * 3600;
const saturday = 6;
const sunday = 0;
const wallClockOf = (day: Day, time: EnteredTime): WallClock => `${day}T${time}:00`;

const isMinuteOf = (one: WallClock, other: WallClock | undefined) =>
  one.slice(0, 16) === other?.slice(0, 16);
/** When the clocks are set back at night, an entry can correctly run from 1:50 to 1:10. */
const isAsPunched = ({ entry }: EntryRules, begin: WallClock, end: WallClock) =>
  entry !== undefined &&
  isMinuteOf(begin, punchedAt(entry, 'In')) &&
  isMinuteOf(end, punchedAt(entry, 'Out'));

/**
 * A saved entry can stay without a punch, for example while the employee is still away. The punch
 * that the user came to add is required.
 */
const mayLack = ({ entry, punch }: EntryRules, end: 'In' | 'Out') =>
  entry !== undefined && punchedAt(entry, end) === undefined && punch !== end.toLowerCase();

/**
 * Returns true if a new entry for today can lack its last punch, because the employee may still be
 * at work.
 */
export const mayBeAtWork = (
  { payType, inDay, repeat }: EntryFields,
  { entry }: EntryRules,
): boolean => entry === undefined && payType === 0 && inDay === today() && repeat.trim() === '';

export function faultsOf(fields: EntryFields, rules: EntryRules): EntryFaults {
  const { locks, canEditLocked, isNoteRequired } = rules;
  const faults: EntryFaults = {};
  const isWork = fields.payType === 0;
  const mayLackOut = mayLack(rules, 'Out') || mayBeAtWork(fields, rules);
  const hasOut = isWork && (fields.outTime !== '' || !mayLackOut);
  // Without an out punch, the in punch is required.
  const mayLackIn = hasOut && mayLack(rules, 'In');
  const hasIn = fields.inTime !== '' || !mayLackIn;
  if (hasIn) {
    if (!isDay(fields.inDay)) faults.inDay = 'day';
    else if (daysBetween(today(), fields.inDay) > maxDaysAhead) faults.inDay = 'farOff';
    if (!isTime(fields.inTime)) faults.inTime = 'time';
  }
  if (hasOut) {
    if (!isDay(fields.outDay)) faults.outDay = 'day';
    if (!isTime(fields.outTime)) faults.outTime = 'time';
    if (hasIn && Object.keys(faults).length === 0) {
      const begin = wallClockOf(fields.inDay, fields.inTime);
      const end = wallClockOf(fields.outDay, fields.outTime);
      if (end <= begin && !isAsPunched(rules, begin, end)) faults.outTime = 'order';
      else if (end > laterBy(maxSeconds, begin)) faults.outDay = 'tooLong';
    }
  }
  const dayLock = isDay(fields.inDay) && dayLockOf(fields.inDay, locks, canEditLocked);
  if (dayLock && !faults.inDay) faults.inDay = dayLock;
  if (!isWork) {
    const seconds = secondsIn(fields.hours);
    if (!seconds || seconds > maxSeconds) faults.hours = 'hours';
  }
  const stored = rules.entry && fieldsOf(rules.entry);
  for (const note of ['inNote', 'outNote'] as const) {
    // An unchanged note isn't checked, because older notes can break today's rules.
    if ((note === 'outNote' && !isWork) || fields[note] === stored?.[note]) continue;
    if (!isNote.test(fields[note]) || fields[note].length > longestNote) faults[note] = 'note';
  }
  const hasNote = Boolean(fields.inNote.trim() || (isWork && fields.outNote.trim()));
  if (isNoteRequired && !hasNote) faults.inNote ??= 'noteMissing';
  const repeat = fields.repeat.trim();
  if (repeat && !/^\d+$/.test(repeat)) faults.repeat = 'repeat';
  else if (Number(repeat) > maxRepeatDays) faults.repeat = 'repeatMost';
  return faults;
}

// ---- requests

/**
 * Returns the days on which the entry is repeated. Weekends count as following days, but are
 * skipped unless they are chosen.
 */
export function repeatedDays(
  day: Day,
  { repeat, saturdays, sundays }: Pick<EntryFields, 'repeat' | 'saturdays' | 'sundays'>,
): Day[] {
  if (!isDay(day)) return [];
  const count = Number(repeat) || 0;
  const following = Array.from({ length: count }, (_, index) => addDays(day, index + 1));
  return following.filter((one) => {
    const weekday = weekdayOf(one);
    return (saturdays || weekday !== saturday) && (sundays || weekday !== sunday);
  });
}

/** Keeps the original time with its seconds if the user hasn't changed the minute. */
const withOriginalSeconds = (time: WallClock, original: WallClock | undefined) =>
  original && isMinuteOf(time, original) ? original : time;

/**
 * Returns true if only the work details have changed. The approval of the hours then stays as it
 * is.
 */
export function isOnlyRebooked(fields: EntryFields, entry: AdminShift): boolean {
  // The length of work follows from its punches, so it isn't compared.
  const savedFields = { ...fieldsOf(entry), hours: fields.hours };
  return !isEqual(fields, savedFields) && isEqual({ ...fields, ...bookingOf(entry) }, savedFields);
}

/**
 * Returns both punches of an entry with their ids. If one is missing, returns the other one.
 * `nextEntry` is the entry that begins with the transfer that ends this one.
 */
export function punchesOf(
  fields: EntryFields,
  entry?: AdminShift,
  nextEntry?: AdminShift,
): WorkPunchChange[] {
  // The notes aren't compared, because a company can require a note for every change.
  const { inNote, outNote } = entry ? fieldsOf(entry) : fields;
  const keepsApproval = entry && isOnlyRebooked({ ...fields, inNote, outNote }, entry);
  const SupervisorApprovedIn = keepsApproval ? entry.IsApproved : true;
  const punch = (end: 'In' | 'Out'): WorkPunchChange[] => {
    const [day, time, type, note] =
      end === 'In'
        ? [fields.inDay, fields.inTime, fields.inType, fields.inNote]
        : [fields.outDay, fields.outTime, fields.outType, fields.outNote];
    if (time === '') return [];
    // A transfer at the end books to the next entry's work details, not to this one's.
    const isTransferToNext = end === 'Out' && type === TRANSFER;
    const nextWorkDetails = nextEntry ? bookingOf(nextEntry) : nothingChosen;
    return [
      {
        TimeSlicePreId: entry?.[`TimeSlicePreID${end}`] ?? 0,
        PunchSource: 0,
        TransactionLocalDateTime: withOriginalSeconds(
          wallClockOf(day, time),
          entry && punchedAt(entry, end),
        ),
        TransactionType: type,
        MgrNote: note.trim(),
        ...(isTransferToNext ? nextWorkDetails : workDetailsOf(fields)),
        LocationCoordinates: '',
        SupervisorApprovedIn,
        EmployeeApprovedIn:
          (end === 'In' ? entry?.EmployeeApprovalStatus : entry?.EmployeeApprovalOutStatus) ??
          false,
        IsSwipeAndGo: false,
      },
    ];
  };
  return [...punch('In'), ...punch('Out')];
}

/** Returns the days on which the entry is added. Only work can be repeated. */
export const daysOf = (fields: EntryFields): Day[] => [
  fields.inDay,
  ...(fields.payType === 0 ? repeatedDays(fields.inDay, fields) : []),
];

/** Returns the punches of a new entry and of its repetitions on the following days. */
export const newPunchesOf = (fields: EntryFields): WorkPunchChange[] =>
  daysOf(fields).flatMap((inDay) =>
    punchesOf({
      ...fields,
      inDay,
      outDay: addDays(fields.outDay, daysBetween(fields.inDay, inDay)),
    }),
  );

export function nonWorkOf(fields: EntryFields, entry?: AdminShift): NonWorkEntryChange {
  const begin = withOriginalSeconds(
    wallClockOf(fields.inDay, fields.inTime),
    entry && punchedAt(entry, 'In'),
  );
  return {
    ...workDetailsOf(fields),
    PayTypeId: fields.payType,
    Note: fields.inNote.trim(),
    ActualDateTimeIn: begin,
    ActualDateTimeOut: laterBy(secondsIn(fields.hours) ?? 0, begin),
    SupervisorApprovedIn: true,
  };
}

/**
 * Returns true if the entry already matches the fields, so that saving it again would change
 * nothing.
 */
export function isAsTyped(entry: AdminShift, fields: EntryFields): boolean {
  const booking = bookingOf(entry);
  const requestOf = (typed: EntryFields) => {
    const withSameBooking = { ...typed, ...booking };
    return typed.payType === 0
      ? punchesOf(withSameBooking, entry)
      : nonWorkOf(withSameBooking, entry);
  };
  return isBookedAs(fields, booking) && isEqual(requestOf(fieldsOf(entry)), requestOf(fields));
}

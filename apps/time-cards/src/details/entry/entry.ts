import { addDays, type Day, daysBetween, isDay, today, weekdayOf } from '@vandrel/core/day';
import type { AdminShift, AdminTimeCard, EntryOptions, NonWorkEntryChange, WorkPunchChange } from '@vandrel/time/admin-time-card';
import {
  dayIn,
  durationForInput,
  durationIn,
  type EnteredTime,
  isTime,
  orNaN,
  proposedLastDayOf,
  timeOfDay,
  withoutZone,
} from '@vandrel/time/clock';
import { jobCostingLevel, laborDistributionLevel, lastOrganizationLevel, type PunchType, punchTypes } from '@vandrel/time/codes';
import { isBookedAs, nothingChosen, workDetailsOf } from '@vandrel/time/labor-levels';
import { laterBy } from '@vandrel/time/periods';
import type { TimePreference, WallClock, WorkDetails } from '@vandrel/time/records';
import { longestNote, notePattern } from '@vandrel/time/timesheets';
import { isEqual, maxBy } from 'es-toolkit';

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, END_BREAK, TRANSFER } = punchTypes;

/** Beside work there are several types, and none is chosen yet. */
export const noType = -1;

/** An entry as somebody types it: two punches, or a time off with its length. 0 is none chosen of what it is booked on. */
export interface EntryFields extends WorkDetails {
  /** 0 for work, `noType` for none yet. */
  payType: number;
  inDay: Day;
  inTime: EnteredTime;
  inType: PunchType;
  inNote: string;
  outDay: Day;
  outTime: EnteredTime;
  outType: PunchType;
  outNote: string;
  /** Of a time off. */
  hours: string;
  /** Only of a new one: on how many of the following days, too. */
  repeat: string;
  saturdays: boolean;
  sundays: boolean;
}

/** What a new entry has as its first and its last punch. */
export const firstPunchTypes: readonly PunchType[] = [CLOCK_IN, END_MEAL, END_BREAK, BEGIN_MEAL, BEGIN_BREAK, TRANSFER];
export const lastPunchTypes: readonly PunchType[] = [CLOCK_OUT, BEGIN_MEAL, BEGIN_BREAK, END_MEAL, END_BREAK, TRANSFER];

/** What follows from how it begins; nothing where it may end in any way. */
function endOfKind(type: PunchType): PunchType | undefined {
  if (type === BEGIN_BREAK) return END_BREAK;
  if (type === BEGIN_MEAL) return END_MEAL;
  return ([CLOCK_IN, TRANSFER, END_BREAK, END_MEAL] as PunchType[]).includes(type) ? CLOCK_OUT : undefined;
}

/** What an entry is booked on. */
function bookingOf({ LaborLevels = [] }: Pick<AdminShift, 'LaborLevels'>): WorkDetails {
  const at = (isLevel: (position: number) => boolean) => {
    const found = LaborLevels.filter(({ OrdinalPosition = 0, IsUnassigned }) => !IsUnassigned && isLevel(OrdinalPosition));
    return maxBy(found, ({ OrdinalPosition = 0 }) => OrdinalPosition)?.LLDetailID ?? 0;
  };
  return {
    LaborLevelDetailID: at((position) => position <= lastOrganizationLevel),
    JobCostingDetailID: at((position) => position === jobCostingLevel),
    LaborDistributionDetailID: at((position) => position === laborDistributionLevel),
  };
}

/** One of its punches is still there: whoever changes the other one gets another entry. */
export function isSameEntry(one: AdminShift, other: AdminShift): boolean {
  const idsOf = ({ TimeSlicePreIDIn, TimeSlicePreIDOut }: AdminShift) => [TimeSlicePreIDIn, TimeSlicePreIDOut];
  const shares = (['TimeSlicePreIDIn', 'TimeSlicePreIDOut'] as const).some((end) => one[end] > 0 && one[end] === other[end]);
  return shares || (one.TimeSlicePostID === other.TimeSlicePostID && idsOf(one).every((id) => id === 0));
}

/** As it was punched, not as it is rounded. */
const punchedAt = (entry: AdminShift, end: 'In' | 'Out'): WallClock | undefined => {
  const time = entry[`ShiftActualDateTime${end}`] || entry[`RoundedDateTime${end}`];
  return time ? withoutZone(time) : undefined;
};

export function fieldsOf(entry: AdminShift, preference?: TimePreference): EntryFields {
  const day = dayIn(entry.ApplyToDate);
  const begin = punchedAt(entry, 'In');
  const end = punchedAt(entry, 'Out');
  return {
    ...bookingOf(entry),
    payType: entry.IsWorkType ? 0 : entry.PayTypeId,
    inDay: begin ? dayIn(begin) : day,
    inTime: timeOfDay(begin),
    inType: begin ? entry.PunchTypeIn : CLOCK_IN,
    inNote: entry.Notes.ManagerNoteIn ?? '',
    // One that is missing is on the day on which the other one was.
    outDay: end ? dayIn(end) : begin ? dayIn(begin) : day,
    outTime: timeOfDay(end),
    outType: end ? entry.PunchTypeOut : CLOCK_OUT,
    outNote: entry.Notes.ManagerNoteOut ?? '',
    hours: durationForInput(entry.DurationSecs, preference),
    repeat: '',
    saturdays: false,
    sundays: false,
  };
}

/** What is usual for the person; nothing where that isn’t known. */
export function newEntry(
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

const stretchOf = ({ inDay, inTime, outDay, outTime }: EntryFields) => ({ day: inDay, begin: inTime, lastDay: outDay, end: outTime });
/** What is proposed for its end. `before`: the entry as it was opened. */
export const endProposal = (fields: EntryFields, before: EntryFields): Partial<EntryFields> => ({
  outDay: proposedLastDayOf(stretchOf(fields), stretchOf(before)),
  outType: (fields.inType !== before.inType && endOfKind(fields.inType)) || before.outType,
});

// ---- what speaks against it

export type Locks = Pick<AdminTimeCard, 'TimeCardLockedThru' | 'TimeCardClosedThru'>;
/** Why nothing can be changed on a day. */
export function dayLockOf(day: Day, { TimeCardLockedThru = '', TimeCardClosedThru = '' }: Locks, canEditLocked: boolean) {
  if (day <= dayIn(TimeCardClosedThru)) return 'closed';
  return !canEditLocked && day <= dayIn(TimeCardLockedThru) ? 'locked' : undefined;
}

export type EntryFault =
  'day' | 'farOff' | 'time' | 'order' | 'closed' | 'locked' | 'note' | 'noteMissing' | 'hours' | 'repeat' | 'repeatMost' | 'tooLong';
export type EntryFaults = { [Field in keyof EntryFields]?: EntryFault };

export interface EntryRules {
  locks: Locks;
  canEditLocked: boolean;
  isNoteRequired: boolean;
  /** It is there already: one of its punches may still be missing. */
  entry?: AdminShift;
  /** Somebody has come to enter this one. */
  punch?: 'in' | 'out';
}

const isNote = new RegExp(`^${notePattern}$`, 'u');
const mostDays = 92;
/** A wrong year would put an entry where nobody looks for it. */
const mostDaysAhead = 366;
const longest = 24 * 3600;
const at = (day: Day, time: EnteredTime): WallClock => `${day}T${time}:00`;

const isMinuteOf = (one: WallClock, other: WallClock | undefined) => one.slice(0, 16) === other?.slice(0, 16);
/** In the night in which clocks are set back, somebody may have worked from 1:50 to 1:10. */
const isAsPunched = ({ entry }: EntryRules, begin: WallClock, end: WallClock) =>
  entry !== undefined && isMinuteOf(begin, punchedAt(entry, 'In')) && isMinuteOf(end, punchedAt(entry, 'Out'));

/** Nobody has come back yet, or nobody knows when: such an entry may stay without that punch. */
const mayLack = ({ entry, punch }: EntryRules, end: 'In' | 'Out') =>
  entry !== undefined && punchedAt(entry, end) === undefined && punch !== end.toLowerCase();

/** Whoever forgot to clock in today may still be at work. */
export const mayBeAtWork = ({ payType, inDay, repeat }: EntryFields, { entry }: EntryRules): boolean =>
  entry === undefined && payType === 0 && inDay === today() && repeat.trim() === '';

export function faultsOf(fields: EntryFields, rules: EntryRules): EntryFaults {
  const { locks, canEditLocked, isNoteRequired } = rules;
  const found: EntryFaults = {};
  const isWork = fields.payType === 0;
  const hasOut = isWork && !(fields.outTime === '' && (mayLack(rules, 'Out') || mayBeAtWork(fields, rules)));
  const hasIn = !(isWork && fields.inTime === '' && mayLack(rules, 'In') && hasOut);
  if (hasIn) {
    if (!isDay(fields.inDay)) found.inDay = 'day';
    else if (daysBetween(today(), fields.inDay) > mostDaysAhead) found.inDay = 'farOff';
    if (!isTime(fields.inTime)) found.inTime = 'time';
  }
  if (hasOut) {
    if (!isDay(fields.outDay)) found.outDay = 'day';
    if (!isTime(fields.outTime)) found.outTime = 'time';
    if (hasIn && Object.keys(found).length === 0) {
      const begin = at(fields.inDay, fields.inTime);
      const end = at(fields.outDay, fields.outTime);
      if (end <= begin && !isAsPunched(rules, begin, end)) found.outTime = 'order';
      else if (end > laterBy(longest, begin)) found.outDay = 'tooLong';
    }
  }
  const shut = isDay(fields.inDay) && dayLockOf(fields.inDay, locks, canEditLocked);
  if (shut && !found.inDay) found.inDay = shut;
  if (!isWork) {
    const seconds = durationIn(fields.hours);
    if (!seconds || seconds > longest) found.hours = 'hours';
  }
  const stored = rules.entry && fieldsOf(rules.entry);
  for (const note of ['inNote', 'outNote'] as const) {
    // However an older note is written, it stays so.
    if ((note === 'outNote' && !isWork) || fields[note] === stored?.[note]) continue;
    if (!isNote.test(fields[note]) || fields[note].length > longestNote) found[note] = 'note';
  }
  if (isNoteRequired && !fields.inNote.trim() && !(isWork && fields.outNote.trim())) found.inNote ??= 'noteMissing';
  const repeat = fields.repeat.trim();
  if (repeat && !/^\d+$/.test(repeat)) found.repeat = 'repeat';
  else if (Number(repeat) > mostDays) found.repeat = 'repeatMost';
  return found;
}

// ---- what is sent

/** Of so many following days of the calendar those on which it is repeated. */
export function repeatedDays(day: Day, { repeat, saturdays, sundays }: Pick<EntryFields, 'repeat' | 'saturdays' | 'sundays'>): Day[] {
  const following = Array.from({ length: isDay(day) ? Number(repeat) || 0 : 0 }, (_, index) => addDays(day, index + 1));
  return following.filter((one) => (saturdays || weekdayOf(one) !== 6) && (sundays || weekdayOf(one) !== 0));
}

/** A punch whose minute nobody has changed stays as it was punched. */
const kept = (time: WallClock, before: WallClock | undefined) => (before && isMinuteOf(time, before) ? before : time);

/** Somebody has changed where an entry is booked, and nothing else: its hours are no more approved than before. */
export function isOnlyRebooked(fields: EntryFields, entry: AdminShift): boolean {
  // How long somebody has worked follows from the punches.
  const before = { ...fieldsOf(entry), hours: fields.hours };
  return !isEqual(fields, before) && isEqual({ ...fields, ...bookingOf(entry) }, before);
}

/** Both punches of an entry, each with its id; of one that still lacks a punch, the other one. `next` begins with a transfer that ends it. */
export function punchesOf(fields: EntryFields, entry?: AdminShift, next?: AdminShift): WorkPunchChange[] {
  // A company may ask for a note with every change.
  const { inNote, outNote } = entry ? fieldsOf(entry) : fields;
  const SupervisorApprovedIn = entry && isOnlyRebooked({ ...fields, inNote, outNote }, entry) ? entry.IsApproved : true;
  const punch = (end: 'In' | 'Out'): WorkPunchChange[] => {
    const [day, time, type, note] =
      end === 'In'
        ? [fields.inDay, fields.inTime, fields.inType, fields.inNote]
        : [fields.outDay, fields.outTime, fields.outType, fields.outNote];
    if (time === '') return [];
    // Where somebody goes to is another entry’s.
    const isElsewhere = end === 'Out' && type === TRANSFER;
    return [
      {
        TimeSlicePreId: entry?.[`TimeSlicePreID${end}`] ?? 0,
        PunchSource: 0,
        TransactionLocalDateTime: kept(at(day, time), entry && punchedAt(entry, end)),
        TransactionType: type,
        MgrNote: note.trim(),
        ...(isElsewhere ? (next ? bookingOf(next) : nothingChosen) : workDetailsOf(fields)),
        LocationCoordinates: '',
        SupervisorApprovedIn,
        EmployeeApprovedIn: (end === 'In' ? entry?.EmployeeApprovalStatus : entry?.EmployeeApprovalOutStatus) ?? false,
        IsSwipeAndGo: false,
      },
    ];
  };
  return [...punch('In'), ...punch('Out')];
}

/** On which it is entered: only work is repeated. */
export const daysOf = (fields: EntryFields): Day[] => [fields.inDay, ...(fields.payType === 0 ? repeatedDays(fields.inDay, fields) : [])];

/** With the same on the following days. */
export const newPunchesOf = (fields: EntryFields): WorkPunchChange[] =>
  daysOf(fields).flatMap((inDay) => punchesOf({ ...fields, inDay, outDay: addDays(fields.outDay, daysBetween(fields.inDay, inDay)) }));

export function nonWorkOf(fields: EntryFields, entry?: AdminShift): NonWorkEntryChange {
  const begin = kept(at(fields.inDay, fields.inTime), entry && punchedAt(entry, 'In'));
  return {
    ...workDetailsOf(fields),
    PayTypeId: fields.payType,
    Note: fields.inNote.trim(),
    ActualDateTimeIn: begin,
    ActualDateTimeOut: laterBy(durationIn(fields.hours) ?? 0, begin),
    SupervisorApprovedIn: true,
  };
}

/** Whether the entry is what somebody has typed: sending it again would change nothing. */
export function isAsTyped(entry: AdminShift, fields: EntryFields): boolean {
  const booking = bookingOf(entry);
  const sent = (typed: EntryFields) => (typed.payType === 0 ? punchesOf : nonWorkOf)({ ...typed, ...booking }, entry);
  return isBookedAs(fields, booking) && isEqual(sent(fieldsOf(entry)), sent(fields));
}

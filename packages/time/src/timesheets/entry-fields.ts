import type { Day } from '@vandrel/core/day';
import { displayDuration, type EnteredTime, isTime, secondsIn, timeOfDay } from '../clock/clock';
import { type EntryFormat, entryFormats, unassigned } from '../codes/codes';
import { workDetailsOfBooking } from '../labor-levels/labor-levels';
import { elapsedSecondsBetween, laterBy, secondsBetween } from '../periods/periods';
import type { Booking, Seconds, TimePreference, WallClock, WorkDetails } from '../records/records';
import type { PayTypeOption } from './pay-types';

/** The start and end of an entry. Empty if unknown. */
export interface EntryTimes {
  ActualDateTimeIn: WallClock | '';
  ActualDateTimeOut: WallClock | '';
}
/** The initial values of an entry that isn't empty. They are either saved or suggested. */
export interface InitialEntry extends EntryTimes, Booking {
  PayTypeID: number;
  TimeDurationSeconds: Seconds;
  EmpNoteIn?: string;
}

/** The fields of an entry. The timesheet's format decides which of the times are used. */
export interface EntryFields extends WorkDetails {
  /** -1 if nothing is chosen. Some kinds of work also have this id, so check it with `isPayTypeChosen`. */
  payType: number;
  start: EnteredTime;
  end: EnteredTime;
  hours: string;
  note: string;
}

const lengthOfDay = 86_400;
const secondsFromMidnight = (time: EnteredTime): Seconds | undefined =>
  isTime(time) ? Number(time.slice(0, 2)) * 3600 + Number(time.slice(3)) * 60 : undefined;

export const shownTimeFieldsOf = (format: EntryFormat) => ({
  start: format !== entryFormats.HOURSENTRY,
  end: format === entryFormats.STARTSTOP,
  hours: format !== entryFormats.STARTSTOP,
});

/**
 * Returns the duration of the entry, or `undefined` if it is incomplete. An end before the start
 * means the next day.
 */
export function secondsOf(
  { start, end, hours }: Pick<EntryFields, 'start' | 'end' | 'hours'>,
  format: EntryFormat,
  preference?: TimePreference,
): Seconds | undefined {
  if (format !== entryFormats.STARTSTOP) return secondsIn(hours, preference);
  const from = secondsFromMidnight(start);
  const to = secondsFromMidnight(end);
  return from === undefined || to === undefined
    ? undefined
    : (to - from + lengthOfDay) % lengthOfDay;
}

export function fieldsOf(initialEntry: InitialEntry, preference: TimePreference): EntryFields {
  return {
    ...workDetailsOfBooking(initialEntry),
    payType: initialEntry.PayTypeID,
    start: timeOfDay(initialEntry.ActualDateTimeIn),
    end: timeOfDay(initialEntry.ActualDateTimeOut),
    hours:
      initialEntry.TimeDurationSeconds > 0
        ? displayDuration(initialEntry.TimeDurationSeconds, preference)
        : '',
    note: initialEntry.EmpNoteIn ?? '',
  };
}

interface TypedEntry {
  /** The day that the entry is listed under. */
  day: Day;
  format: EntryFormat;
  initialTimes?: EntryTimes;
}

/**
 * Returns the start and end of a typed entry. If only hours are typed, the start stays the same. If
 * the minute of a time hasn't changed, its seconds are kept.
 */
export function timesOf(
  fields: Pick<EntryFields, 'start' | 'end' | 'hours'>,
  { day, format, initialTimes = unknownTimes }: TypedEntry,
): EntryTimes {
  const hasStartField = shownTimeFieldsOf(format).start;
  const seconds = secondsOf(fields, format);
  if (seconds === undefined) return unknownTimes;
  if (hasStartField && !isTime(fields.start)) return unknownTimes;
  const start = hasStartField
    ? startOn(day, fields.start, seconds, initialTimes)
    : initialTimes.ActualDateTimeIn;
  if (!start) return unknownTimes;
  const isSameMinute = (one: WallClock, other: WallClock) =>
    one.slice(0, 16) === other.slice(0, 16);
  const { ActualDateTimeIn, ActualDateTimeOut } = initialTimes;
  const end = laterBy(seconds, start);
  return {
    ActualDateTimeIn: isSameMinute(start, ActualDateTimeIn) ? ActualDateTimeIn : start,
    ActualDateTimeOut: isSameMinute(end, ActualDateTimeOut) ? ActualDateTimeOut : end,
  };
}
const unknownTimes: EntryTimes = { ActualDateTimeIn: '', ActualDateTimeOut: '' };

/**
 * Returns the time that has really passed. A night in which the clocks change is an hour shorter or
 * longer.
 */
export function workedSeconds(
  fields: Pick<EntryFields, 'start' | 'end' | 'hours'>,
  entry: TypedEntry,
  preference?: TimePreference,
): Seconds | undefined {
  const { ActualDateTimeIn: from, ActualDateTimeOut: to } = timesOf(fields, entry);
  return shownTimeFieldsOf(entry.format).end && from && to
    ? elapsedSecondsBetween(from, to)
    : secondsOf(fields, entry.format, preference);
}

/**
 * Returns the start with its date. Night work may be listed under the day on which it ends, or the
 * day before. If the typed times share more than half of their hours with the saved entry, the
 * entry stays in its night. Otherwise, it begins on the day that it is listed under.
 */
function startOn(
  day: Day,
  time: EnteredTime,
  seconds: Seconds,
  { ActualDateTimeIn, ActualDateTimeOut }: EntryTimes,
): WallClock {
  const onDay = `${day}T${time}:00`;
  // If the in punch was missing, the start is calculated from the end and the duration.
  const savedStart =
    ActualDateTimeIn || (ActualDateTimeOut && laterBy(-seconds, ActualDateTimeOut));
  if (!savedStart) return onDay;
  const savedSeconds = ActualDateTimeOut ? secondsBetween(savedStart, ActualDateTimeOut) : seconds;
  const sharesMostHours = (start: WallClock) => {
    const from = secondsBetween(savedStart, start);
    const sharedSeconds = Math.min(from + seconds, savedSeconds) - Math.max(from, 0);
    return sharedSeconds > Math.min(seconds, savedSeconds) / 2;
  };
  const dayBefore = laterBy(-lengthOfDay, onDay);
  const dayAfter = laterBy(lengthOfDay, onDay);
  return [onDay, dayBefore, dayAfter].find(sharesMostHours) ?? onDay;
}

type EntryFault =
  | 'payType'
  | 'time'
  | 'timeMissing'
  | 'overlap'
  | 'length'
  | 'hours'
  | 'org'
  | 'note'
  | 'noteMissing';
export type EntryFaults = {
  [Field in 'payType' | 'start' | 'end' | 'hours' | 'org' | 'note']?: EntryFault;
};

/**
 * Allows all characters except `<`, `>` and control characters, so that a note can't contain HTML.
 */
export const notePattern = '[^<>\\p{Cc}]*';
export const longestNote = 100;
const validNote = new RegExp(`^${notePattern}$`, 'u');

/** A pay type. For a saved entry, it is unknown whether it needs a department. */
export type KnownPayType = Pick<PayTypeOption, 'PayTypeID'> & Partial<PayTypeOption>;
export const isPayTypeChosen = (
  { payType }: Pick<EntryFields, 'payType'>,
  types: readonly KnownPayType[],
): boolean => payType !== unassigned || types.some(({ PayTypeID }) => PayTypeID === payType);

interface FaultRules {
  format: EntryFormat;
  types: readonly KnownPayType[];
  preference?: TimePreference;
  /** True if the user has to explain a change to a saved entry. */
  isNoteRequired?: boolean;
  /** True if another entry of the day exists at this time. */
  overlaps?: boolean;
}

export function faultsOf(
  fields: EntryFields,
  { format, types, preference, isNoteRequired, overlaps }: FaultRules,
): EntryFaults {
  const shownFields = shownTimeFieldsOf(format);
  const type = types.find(({ PayTypeID }) => PayTypeID === fields.payType);
  const seconds = secondsOf(fields, format, preference);
  const isUnassigned = fields.LaborLevelDetailID === 0 || fields.LaborLevelDetailID === unassigned;
  const faults: EntryFaults = {};
  if (!isPayTypeChosen(fields, types)) faults.payType = 'payType';
  if (shownFields.start) {
    const fault = timeFaultOf(fields.start) ?? (overlaps ? 'overlap' : undefined);
    if (fault) faults.start = fault;
  }
  if (shownFields.end) {
    const fault = timeFaultOf(fields.end) ?? (seconds === 0 ? 'length' : undefined);
    if (fault) faults.end = fault;
  }
  if (shownFields.hours && (!seconds || seconds > lengthOfDay)) faults.hours = 'hours';
  if (type?.IsLLRequired && isUnassigned) faults.org = 'org';
  if (!validNote.test(fields.note)) faults.note = 'note';
  else if (isNoteRequired && fields.note.trim() === '') faults.note = 'noteMissing';
  return faults;
}

function timeFaultOf(time: EnteredTime): EntryFault | undefined {
  if (time === '') return 'timeMissing';
  return isTime(time) ? undefined : 'time';
}

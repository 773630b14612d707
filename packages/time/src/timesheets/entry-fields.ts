import type { Day } from '@vandrel/core/day';
import { displayDuration, durationIn, type EnteredTime, isTime, timeOfDay } from '../clock/clock';
import { type EntryFormat, entryFormats, unassigned } from '../codes/codes';
import { workDetailsOfBooking } from '../labor-levels/labor-levels';
import { elapsedSecondsBetween, laterBy, secondsBetween } from '../periods/periods';
import type { Booking, Seconds, TimePreference, WallClock, WorkDetails } from '../records/records';
import type { PayTypeOption } from './pay-types';

/** When something begins and ends, as far as that is known. */
export interface EntryTimes {
  ActualDateTimeIn: WallClock | '';
  ActualDateTimeOut: WallClock | '';
}
/** What an entry begins with that is not empty: as it is stored, or as it is proposed. */
export interface GivenEntry extends EntryTimes, Booking {
  PayTypeID: number;
  TimeDurationSeconds: Seconds;
  EmpNoteIn?: string;
}

/** What can be typed and chosen of an entry. Which of its times count follows from the format. */
export interface EntryFields extends WorkDetails {
  /** -1 for none yet, unless a kind of work has that id: `hasType`. */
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

/** Until it can be told, none. Whoever leaves before they have come leaves on the next day. */
export function secondsOf(
  { start, end, hours }: Pick<EntryFields, 'start' | 'end' | 'hours'>,
  format: EntryFormat,
  preference?: TimePreference,
): Seconds | undefined {
  if (format !== entryFormats.STARTSTOP) return durationIn(hours, preference);
  const from = secondsFromMidnight(start);
  const to = secondsFromMidnight(end);
  return from === undefined || to === undefined ? undefined : (to - from + lengthOfDay) % lengthOfDay;
}

export function fieldsOf(given: GivenEntry, preference: TimePreference): EntryFields {
  return {
    ...workDetailsOfBooking(given),
    payType: given.PayTypeID,
    start: timeOfDay(given.ActualDateTimeIn),
    end: timeOfDay(given.ActualDateTimeOut),
    hours: given.TimeDurationSeconds > 0 ? displayDuration(given.TimeDurationSeconds, preference) : '',
    note: given.EmpNoteIn ?? '',
  };
}

interface TypedEntry {
  /** Under which it stands. */
  day: Day;
  format: EntryFormat;
  given?: EntryTimes;
}

/**
 * When it begins and ends, as it was typed. Whoever types hours alone leaves its beginning where it was. A time whose minute was not
 * changed keeps its seconds.
 */
export function timesOf(fields: Pick<EntryFields, 'start' | 'end' | 'hours'>, { day, format, given = nowhen }: TypedEntry): EntryTimes {
  const seconds = secondsOf(fields, format);
  if (seconds === undefined || (shownTimeFieldsOf(format).start && !isTime(fields.start))) return nowhen;
  const start = shownTimeFieldsOf(format).start ? startOn(day, fields.start, seconds, given) : given.ActualDateTimeIn;
  if (!start) return nowhen;
  const kept = (time: WallClock, before: WallClock | '') => (before.slice(0, 16) === time.slice(0, 16) ? before : time);
  return {
    ActualDateTimeIn: kept(start, given.ActualDateTimeIn),
    ActualDateTimeOut: kept(laterBy(seconds, start), given.ActualDateTimeOut),
  };
}
const nowhen: EntryTimes = { ActualDateTimeIn: '', ActualDateTimeOut: '' };

/** What that comes to: one night in spring is shorter by an hour, and one in fall longer. */
export function workedSeconds(
  fields: Pick<EntryFields, 'start' | 'end' | 'hours'>,
  entry: TypedEntry,
  preference?: TimePreference,
): Seconds | undefined {
  const { ActualDateTimeIn: from, ActualDateTimeOut: to } = timesOf(fields, entry);
  return shownTimeFieldsOf(entry.format).end && from && to ? elapsedSecondsBetween(from, to) : secondsOf(fields, entry.format, preference);
}

/**
 * Work at night may stand under the day on which it ends, or a part of it under the day before. What still is the same work, for most
 * of its hours, stays in its night; all else begins on the day under which it stands.
 */
function startOn(day: Day, time: EnteredTime, seconds: Seconds, { ActualDateTimeIn, ActualDateTimeOut }: EntryTimes): WallClock {
  const usual = `${day}T${time}:00`;
  // A punch that was missing is only now typed.
  const from = ActualDateTimeIn || (ActualDateTimeOut && laterBy(-seconds, ActualDateTimeOut));
  if (!from) return usual;
  const length = ActualDateTimeOut ? secondsBetween(from, ActualDateTimeOut) : seconds;
  const isSame = (start: WallClock) => {
    const after = secondsBetween(from, start);
    const shared = Math.min(after + seconds, length) - Math.max(after, 0);
    return shared > Math.min(seconds, length) / 2;
  };
  return [usual, laterBy(-lengthOfDay, usual), laterBy(lengthOfDay, usual)].find(isSame) ?? usual;
}

type EntryFault = 'payType' | 'time' | 'timeMissing' | 'overlap' | 'length' | 'hours' | 'org' | 'note' | 'noteMissing';
export type EntryFaults = { [Field in 'payType' | 'start' | 'end' | 'hours' | 'org' | 'note']?: EntryFault };

/** Letters, figures and punctuation, but nothing that could be taken for markup. */
export const notePattern = '[^<>\\p{Cc}]*';
export const longestNote = 100;
const isNote = new RegExp(`^${notePattern}$`, 'u');

/** Of a stored entry nobody says whether it needs a department. */
export type KnownPayType = Pick<PayTypeOption, 'PayTypeID'> & Partial<PayTypeOption>;
export const hasType = ({ payType }: Pick<EntryFields, 'payType'>, types: readonly KnownPayType[]): boolean =>
  payType !== unassigned || types.some(({ PayTypeID }) => PayTypeID === payType);

interface FaultRules {
  format: EntryFormat;
  types: readonly KnownPayType[];
  preference?: TimePreference;
  /** Whoever changes a stored entry has to say why. */
  isNoteRequired?: boolean;
  /** Another entry of the day is there at that time. */
  overlaps?: boolean;
}

export function faultsOf(fields: EntryFields, { format, types, preference, isNoteRequired, overlaps }: FaultRules): EntryFaults {
  const shown = shownTimeFieldsOf(format);
  const type = types.find(({ PayTypeID }) => PayTypeID === fields.payType);
  const seconds = secondsOf(fields, format, preference);
  const timeFault = (time: EnteredTime): EntryFault | undefined => {
    if (time === '') return 'timeMissing';
    return isTime(time) ? undefined : 'time';
  };
  const isUnassigned = fields.LaborLevelDetailID === 0 || fields.LaborLevelDetailID === unassigned;
  const found: EntryFaults = {
    payType: hasType(fields, types) ? undefined : 'payType',
    start: shown.start ? (timeFault(fields.start) ?? (overlaps ? 'overlap' : undefined)) : undefined,
    end: shown.end ? (timeFault(fields.end) ?? (seconds === 0 ? 'length' : undefined)) : undefined,
    hours: shown.hours && (!seconds || seconds > lengthOfDay) ? 'hours' : undefined,
    org: type?.IsLLRequired && isUnassigned ? 'org' : undefined,
    note: isNote.test(fields.note) ? (isNoteRequired && fields.note.trim() === '' ? 'noteMissing' : undefined) : 'note',
  };
  return Object.fromEntries(Object.entries(found).filter(([, fault]) => fault));
}

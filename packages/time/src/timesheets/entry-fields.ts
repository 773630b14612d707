import { addDays, type Day } from '@vandrel/core/day';
import { displayDuration, durationIn, type EnteredTime, isTime } from '../clock/clock';
import { type EntryFormat, entryFormats, unassigned } from '../codes/codes';
import type { Seconds, TimePreference, WallClock, WorkDetails } from '../records/records';
import { bookedOn, type TimeCardShift } from '../time-cards/time-cards';
import type { PayTypeOption } from './pay-types';

/** What can be typed and chosen of an entry. Which of its times count follows from the format. */
export interface EntryFields extends WorkDetails {
  /** -1 for none yet. */
  payType: number;
  start: EnteredTime;
  end: EnteredTime;
  hours: string;
  note: string;
}

const lengthOfDay = 86_400;
export const secondsFromMidnight = (time: EnteredTime): Seconds | undefined =>
  isTime(time) ? Number(time.slice(0, 2)) * 3600 + Number(time.slice(3)) * 60 : undefined;

export const hasTimes = (format: EntryFormat) => ({
  start: format !== entryFormats.HOURSENTRY,
  end: format === entryFormats.STARTSTOP,
  hours: format !== entryFormats.STARTSTOP,
});

/** Until it can be told, none. Whoever leaves before they have come leaves on the next day. */
export function secondsOf({ start, end, hours }: Pick<EntryFields, 'start' | 'end' | 'hours'>, format: EntryFormat): Seconds | undefined {
  if (format !== entryFormats.STARTSTOP) return durationIn(hours);
  const [from, to] = [secondsFromMidnight(start), secondsFromMidnight(end)];
  return from === undefined || to === undefined ? undefined : (to - from + lengthOfDay) % lengthOfDay;
}

export function fieldsOf(shift: TimeCardShift, preference: TimePreference): EntryFields {
  const time = (at: WallClock | '') => at.slice(11, 16);
  return {
    ...bookedOn(shift),
    payType: shift.PayTypeID,
    start: time(shift.ActualDateTimeIn),
    end: time(shift.ActualDateTimeOut),
    hours: shift.TimeDurationSeconds > 0 ? displayDuration(shift.TimeDurationSeconds, preference) : '',
    note: shift.EmpNoteIn,
  };
}

/** When it begins and ends. Neither, where people type hours alone. */
export function timesOf(
  { fields, seconds }: { fields: Pick<EntryFields, 'start'>; seconds: Seconds | undefined },
  format: EntryFormat,
  firstDay: Day,
) {
  const start = secondsFromMidnight(fields.start);
  if (format === entryFormats.HOURSENTRY || start === undefined || seconds === undefined)
    return { ActualDateTimeIn: '', ActualDateTimeOut: '' };
  const end = start + seconds;
  const clock = new Date((end % lengthOfDay) * 1000).toISOString().slice(11, 19);
  return {
    ActualDateTimeIn: `${firstDay}T${fields.start}:00`,
    ActualDateTimeOut: `${addDays(firstDay, Math.floor(end / lengthOfDay))}T${clock}`,
  };
}

export type EntryFault = 'payType' | 'time' | 'timeMissing' | 'overlap' | 'length' | 'hours' | 'org' | 'note' | 'noteMissing';
export type EntryFaults = { [Field in 'payType' | 'start' | 'end' | 'hours' | 'org' | 'note']?: EntryFault };

/** Letters, figures and punctuation, but nothing that could be taken for markup. */
export const noteCharacters = '[^<>\\p{Cc}]*';
export const longestNote = 100;
const isNote = new RegExp(`^${noteCharacters}$`, 'u');

interface FaultRules {
  format: EntryFormat;
  types: readonly PayTypeOption[];
  /** Whoever changes a stored entry has to say why. */
  isNoteRequired?: boolean;
  /** Another entry of the day is there at that time. */
  overlaps?: boolean;
}

/** What is wrong with an entry, field by field. */
export function faultsOf(fields: EntryFields, { format, types, isNoteRequired, overlaps }: FaultRules): EntryFaults {
  const shown = hasTimes(format);
  const type = types.find(({ PayTypeID }) => PayTypeID === fields.payType);
  const seconds = secondsOf(fields, format);
  const timeFault = (time: EnteredTime): EntryFault | undefined => {
    if (time === '') return 'timeMissing';
    return isTime(time) ? undefined : 'time';
  };
  const isUnassigned = fields.LaborLevelDetailID === 0 || fields.LaborLevelDetailID === unassigned;
  const found: EntryFaults = {
    payType: fields.payType === unassigned ? 'payType' : undefined,
    start: shown.start ? (timeFault(fields.start) ?? (overlaps ? 'overlap' : undefined)) : undefined,
    end: shown.end ? (timeFault(fields.end) ?? (seconds === 0 ? 'length' : undefined)) : undefined,
    hours: shown.hours && (!seconds || seconds > lengthOfDay) ? 'hours' : undefined,
    org: type?.IsLLRequired && isUnassigned ? 'org' : undefined,
    note: isNote.test(fields.note) ? (isNoteRequired && fields.note.trim() === '' ? 'noteMissing' : undefined) : 'note',
  };
  return Object.fromEntries(Object.entries(found).filter(([, fault]) => fault));
}

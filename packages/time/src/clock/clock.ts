import { addDays, type Day, daysBetween, isDay, midnight as midnightHere } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { LocaleService } from '@vandrel/framework/locale';
import { typedFigure } from '@vandrel/framework/money';
import { lightFormat } from 'date-fns';
import { memoize } from 'es-toolkit';
import { durationTypes } from '../codes/codes';
import type { Seconds, TimePreference, UtcDateTime, WallClock } from '../records/records';

// What isn’t there is written as nothing: it takes no more with it than itself.

/** The service speaks in the company's wall-clock time, and a zone marker behind it means nothing. It must not travel back. */
export const withoutZone = (time: WallClock = ''): WallClock => time.replace(/(Z|[+-]\d\d:?\d\d)$/i, '');

/**
 * A time of the company's clock is taken for one in UTC, where every time of day exists: on the browser's own clock 2:30 is 3:30 in
 * the night on which the clocks go forward.
 */
const instantOf = (time: WallClock | undefined) => Date.parse(`${withoutZone(time)}Z`);

export const dayIn = (time: WallClock = ''): Day => time.slice(0, 10);
/** The service writes a day of 1900, or before, where there is none. */
export const realDay = (time: WallClock | null | undefined): Day | undefined => (time && time >= '1901' ? dayIn(time) : undefined);

/** "08:30" of a time of day, be it told with a date or alone. */
export const timeOfDay = (time?: string | null): string => /\d\d:\d\d/.exec(time ?? '')?.[0] ?? '';

/** How the service is told a day, wherever the browser stands. */
export const dayInUtc = (day: Day): UtcDateTime => `${day}T00:00:00.000Z`;
/** The same for services that take it for a moment, and reckon in the company’s own zone. */
export const localMidnightInUtc = (day: Day): UtcDateTime => new Date(midnightHere(day)).toISOString();
export const startOf = (day: Day): WallClock => `${day}T00:00:00.000`;
export const endOf = (day: Day): WallClock => `${day}T23:59:59.999`;
/** The same as the service writes it. */
export const midnight = (day: Day): WallClock => `${day}T00:00:00`;
export const lastSecond = (day: Day): WallClock => `${day}T23:59:59`;
export const browserWallClockAt = (instant: Date | number): WallClock => lightFormat(instant, "yyyy-MM-dd'T'HH:mm:ss");

type Format = Pick<TimePreference, 'TimeFormatType'>;
export const is12Hour = (preference?: Format): boolean => !preference || Boolean(preference.TimeFormatType);

/** Kept, since a schedule shows hundreds of times, and making one takes longer than using it. */
const formats = memoize((name: string) => {
  const [locale, hours] = name.split(' ');
  const form: Intl.DateTimeFormatOptions =
    hours === '12' ? { hour: 'numeric', minute: '2-digit', hourCycle: 'h12' } : { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' };
  return new Intl.DateTimeFormat(locale, { ...form, timeZone: 'UTC' });
});
const timeFormat = (preference?: Format) => formats(`${inject(LocaleService).getLocaleId()} ${is12Hour(preference) ? 12 : 24}`);
/** "8:05 AM" or "08:05", as the company has set it, and as people type it. */
export function timeForInput(time: WallClock | undefined, preference?: Format): string {
  const instant = instantOf(time);
  return Number.isNaN(instant) ? '' : timeFormat(preference).format(instant);
}
/** The same to be read: a line never ends within it. */
export const displayTime = (time: WallClock | undefined, preference?: Format): string =>
  timeForInput(time, preference).replaceAll(' ', '\u00a0');

/** "8:00 – 8:30 AM", "10:00 PM – 6:30 AM"; "8:00 AM –" where only that one is known. */
export function displayTimes(start: WallClock | undefined, end: WallClock | undefined, preference?: Format): string {
  const first = displayTime(start, preference);
  const last = displayTime(end, preference);
  if (!first || !last || dayIn(start) !== dayIn(end)) return first || last ? `${first} – ${last}`.trim() : '';
  return timeFormat(preference).formatRange(instantOf(start), instantOf(end));
}

/** "Dec 24, 2026, 5:00 PM": when it was where the browser stands. */
export function displayMoment(at: UtcDateTime | undefined, preference?: Format): string {
  const instant = instantOf(at);
  return Number.isNaN(instant) ? '' : `${dates.day(new Date(instant))}, ${displayTime(browserWallClockAt(instant), preference)}`;
}

export type DurationFormat = Pick<TimePreference, 'TimeDurationType'>;
/** Hours are written as "7:30", not as "7.50". */
export const hasMinutes = (preference?: DurationFormat) => preference?.TimeDurationType === durationTypes.MINUTES;

const grouped = (duration: string) => duration.replace(/\B(?=(\d{3})+[.:])/g, ',');

/** A figure that isn’t there is not 0: with it, no sum is known either, and `displayDuration` writes nothing for one. */
export const orNaN = (figure: number | undefined): number => figure ?? Number.NaN;

/** "8.25" or "8:15", "1,208.50" for many people. Minutes count once they are full, and half a hundredth of an hour as a whole one. */
export function displayDuration(seconds: Seconds | undefined, preference?: DurationFormat): string {
  if (seconds === undefined || Number.isNaN(seconds)) return '';
  if (seconds < 0) return `-${displayDuration(-seconds, preference)}`;
  if (!hasMinutes(preference)) return grouped((Math.round(seconds / 36) / 100).toFixed(2));
  const minutes = Math.floor(seconds / 60);
  return grouped(`${Math.floor(minutes / 60)}:${`${minutes % 60}`.padStart(2, '0')}`);
}

/** Spreadsheets hand over "5:30:00 PM". */
const typedTime = /^(\d{1,2})(?:[:.h]?(\d\d)(?::00)?)?\s*(?:([ap])\.?\s*(?:m\.?)?)?$/i;

/**
 * "17:30" for what people type: "5:30 PM", "530p", "17.30". None for what is no time of day.
 * "5:30" alone is the next one `after` another time, where there is one: work that began at nine ends in the afternoon.
 */
export function timeIn(typed: string, after: EnteredTime = ''): string | undefined {
  const [, hours = '', minutes = '00', half] = typedTime.exec(typed.trim()) ?? [];
  const hour = Number(hours);
  if (hours === '' || Number(minutes) > 59 || hour > 23 || (half && (hour < 1 || hour > 12))) return undefined;
  const at = (hourOfDay: number) => `${hourOfDay}:${minutes}`.padStart(5, '0');
  const morning = at(hour % 12);
  const afternoon = at((hour % 12) + 12);
  if (half) return half.toLowerCase() === 'p' ? afternoon : morning;
  if (!isTime(after) || hours.startsWith('0') || hour > 12) return at(hour);
  const [first, second] = after < '12:00' ? [morning, afternoon] : [afternoon, morning];
  return first > after ? first : second;
}

/** A time of day as a field holds it: "17:30", nothing, or what was typed, for as long as that is no time. */
export type EnteredTime = string;
export const isTime = (entered: EnteredTime): boolean => /^([01]\d|2[0-3]):[0-5]\d$/.test(entered);

/** From one time of a day to another one, maybe of a later day, as it is typed. */
export interface EnteredStretch {
  day: Day;
  begin: EnteredTime;
  lastDay: Day;
  end: EnteredTime;
}
/**
 * On which day it ends, as long as nobody has chosen that: whoever leaves earlier than they came has worked through the night. `before`: as it
 * was when somebody began to change it. With the same times, or for more than a night, it lasts as long as it did.
 */
export function proposedLastDayOf({ day, begin, end }: Omit<EnteredStretch, 'lastDay'>, before: EnteredStretch): Day {
  if (!isDay(day)) return before.lastDay;
  const nights = Math.max(0, daysBetween(before.day, before.lastDay) || 0);
  const isAsLong = nights > 1 || !isTime(begin) || !isTime(end) || (begin === before.begin && end === before.end);
  return addDays(day, isAsLong ? nights : end < begin ? 1 : 0);
}

/**
 * On which day it is that time again: whoever leaves earlier than they came has worked through the night, but nobody for 24 hours. `day`: where
 * that isn’t known.
 */
export const dayOfNext = (time: EnteredTime, since: WallClock | undefined, day: Day): Day =>
  since && isTime(time) ? addDays(dayIn(since), time < timeOfDay(since) ? 1 : 0) : day;

/** A phone's keypad for figures has no colon. */
export const hoursInputMode = (preference?: DurationFormat): 'decimal' | 'text' => (hasMinutes(preference) ? 'text' : 'decimal');

/**
 * Seconds for "8.25" or "8:15", as people type them. None for what is no length of time, nor for "7.30" where hours are written as "7:30":
 * it may be meant so, or as 7:18.
 */
export function durationIn(typed: string, preference?: DurationFormat): Seconds | undefined {
  const [, hours = '', minutes = ''] = /^(\d*):([0-5]\d)$/.exec(typed.trim()) ?? [];
  if (minutes) return Number(hours) * 3600 + Number(minutes) * 60;
  const figure = typedFigure(typed, 4) ?? '';
  if (hasMinutes(preference) && /\.(?!00)[0-5]\d$/.test(figure)) return undefined;
  return figure && Number(figure) >= 0 ? Math.round(Number(figure) * 3600) : undefined;
}

/** The same for what comes to a balance or, with a minus sign, goes. */
export function signedDurationIn(typed: string, preference?: DurationFormat): Seconds | undefined {
  const [, sign, length = ''] = /^([-−]?)(.*)$/.exec(typed.trim()) ?? [];
  const seconds = durationIn(length, preference);
  return sign && seconds ? -seconds : seconds;
}

/** As people type it: "8", "7.5" or "7:30". Twenty minutes stay twenty minutes when they are read again. */
export function durationForInput(seconds: Seconds, preference?: DurationFormat): string {
  if (Number.isNaN(seconds)) return '';
  const hours = Math.round(seconds / 0.36) / 10_000;
  if (!hasMinutes(preference)) return `${hours}`;
  // "7.33" may be meant as 7:33, unlike "7.3300".
  return seconds % 60 === 0 ? displayDuration(seconds, preference).replaceAll(',', '') : hours.toFixed(4);
}

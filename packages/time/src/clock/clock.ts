import { addDays, type Day, daysBetween, isDay, midnight } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { LocaleService } from '@vandrel/framework/locale';
import { typedFigure } from '@vandrel/framework/money';
import { lightFormat } from 'date-fns';
import { memoize } from 'es-toolkit';
import { durationTypes } from '../codes/codes';
import type { Seconds, TimePreference, UtcDateTime, WallClock } from '../records/records';

// A missing time is formatted as an empty text. The rest of the page still shows.

/**
 * Removes the zone from a time of the service. The service uses the company's local time, so a zone
 * in it is wrong, and must not be sent back.
 */
export const withoutZone = (time: WallClock = ''): WallClock =>
  time.replace(/(Z|[+-]\d\d:?\d\d)$/i, '');

/**
 * Treats a company time as UTC, where every time of day exists. In the browser's own zone, 2:30
 * would become 3:30 in the night on which the clocks go forward.
 */
const utcInstantOf = (time: WallClock | undefined) => Date.parse(`${withoutZone(time)}Z`);

export const dayIn = (time: WallClock = ''): Day => time.slice(0, 10);
/**
 * Returns the day, or `undefined` for a date before 1901: the service sends these for a missing
 * date.
 */
export const realDay = (time: WallClock | null | undefined): Day | undefined =>
  time && time >= '1901' ? dayIn(time) : undefined;

/** Returns the time of day, such as "08:30", from a time with or without a date. */
export const timeOfDay = (time?: string | null): string => /\d\d:\d\d/.exec(time ?? '')?.[0] ?? '';

/** The day as the service expects it, independent of the browser's time zone. */
export const dayInUtc = (day: Day): UtcDateTime => `${day}T00:00:00.000Z`;
/**
 * Midnight in the browser's time zone as an instant. For services that expect an instant, and
 * convert it to the company's time zone.
 */
export const localMidnightInUtc = (day: Day): UtcDateTime => new Date(midnight(day)).toISOString();
/** With milliseconds, unlike `midnightWallClock`. */
export const dayStartWallClock = (day: Day): WallClock => `${day}T00:00:00.000`;
export const dayEndWallClock = (day: Day): WallClock => `${day}T23:59:59.999`;
export const midnightWallClock = (day: Day): WallClock => `${day}T00:00:00`;
export const lastSecondWallClock = (day: Day): WallClock => `${day}T23:59:59`;
export const browserWallClockAt = (instant: Date | number): WallClock =>
  lightFormat(instant, "yyyy-MM-dd'T'HH:mm:ss");

type Format = Pick<TimePreference, 'TimeFormatType'>;
export const is12Hour = (preference?: Format): boolean =>
  !preference || Boolean(preference.TimeFormatType);

// Cached, as creating a format is slow, and a schedule shows hundreds of times.
const format12Hour = memoize(
  (locale: string) =>
    new Intl.DateTimeFormat(locale, {
      hour: 'numeric',
      minute: '2-digit',
      hourCycle: 'h12',
      timeZone: 'UTC',
    }),
);
const format24Hour = memoize(
  (locale: string) =>
    new Intl.DateTimeFormat(locale, {
      hour: '2-digit',
      minute: '2-digit',
      hourCycle: 'h23',
      timeZone: 'UTC',
    }),
);
function timeFormat(preference?: Format): Intl.DateTimeFormat {
  const locale = inject(LocaleService).getLocaleId();
  return is12Hour(preference) ? format12Hour(locale) : format24Hour(locale);
}

/**
 * The time for an input field, such as "8:05 AM" or "08:05", depending on the company's settings.
 */
export function timeForInput(time: WallClock | undefined, preference?: Format): string {
  const instant = utcInstantOf(time);
  return Number.isNaN(instant) ? '' : timeFormat(preference).format(instant);
}
/** The time as text on the page. Its spaces don't break, so that it stays on one line. */
export const displayTime = (time: WallClock | undefined, preference?: Format): string =>
  timeForInput(time, preference).replaceAll(' ', '\u00a0');

/** A range, such as "8:00 – 8:30 AM" or "10:00 PM – 6:30 AM". Without an end: "8:00 AM –". */
export function displayTimes(
  start: WallClock | undefined,
  end: WallClock | undefined,
  preference?: Format,
): string {
  const startText = displayTime(start, preference);
  const endText = displayTime(end, preference);
  if (!startText && !endText) return '';
  if (!startText || !endText || dayIn(start) !== dayIn(end))
    return `${startText} – ${endText}`.trim();
  return timeFormat(preference).formatRange(utcInstantOf(start), utcInstantOf(end));
}

/** The date and time in the browser's time zone, such as "Dec 24, 2026, 5:00 PM". */
export function displayMoment(at: UtcDateTime | undefined, preference?: Format): string {
  const instant = utcInstantOf(at);
  if (Number.isNaN(instant)) return '';
  const time = displayTime(browserWallClockAt(instant), preference);
  return `${dates.day(new Date(instant))}, ${time}`;
}

export type DurationFormat = Pick<TimePreference, 'TimeDurationType'>;
/** True if durations are written with minutes, such as "7:30" instead of "7.50". */
export const hasMinutes = (preference?: DurationFormat) =>
  preference?.TimeDurationType === durationTypes.MINUTES;

const withThousandsSeparators = (duration: string) => duration.replace(/\B(?=(\d{3})+[.:])/g, ',');

/**
 * A missing number isn't 0. NaN makes each sum that contains it NaN as well, and `displayDuration`
 * then shows nothing.
 */
export const orNaN = (figure: number | undefined): number => figure ?? Number.NaN;

/**
 * The duration as text, such as "8.25" or "8:15", or "1,208.50" for many people. Minutes are
 * rounded down, hundredths of an hour to the nearest one.
 */
export function displayDuration(seconds: Seconds | undefined, preference?: DurationFormat): string {
  if (seconds === undefined || Number.isNaN(seconds)) return '';
  if (seconds < 0) return `-${displayDuration(-seconds, preference)}`;
  if (!hasMinutes(preference)) {
    const hundredthsOfHour = Math.round(seconds / 36);
    return withThousandsSeparators((hundredthsOfHour / 100).toFixed(2));
  }
  const minutes = Math.floor(seconds / 60);
  const hours = Math.floor(minutes / 60);
  const restOfHour = `${minutes % 60}`.padStart(2, '0');
  return withThousandsSeparators(`${hours}:${restOfHour}`);
}

/**
 * Accepts seconds of ":00", as times that are pasted from a spreadsheet have them: "5:30:00 PM".
 */
const typedTime = /^(\d{1,2})(?:[:.h]?(\d\d)(?::00)?)?\s*(?:([ap])\.?\s*(?:m\.?)?)?$/i;

/**
 * Converts a typed time, such as "5:30 PM", "530p" or "17.30", to "17:30". Returns `undefined` for
 * an invalid time. Without AM or PM, "5:30" is the next such time `after` the given one: work that
 * began at nine ends in the afternoon.
 */
export function timeIn(typed: string, after: EnteredTime = ''): string | undefined {
  const [, hours = '', minutes = '00', amOrPm] = typedTime.exec(typed.trim()) ?? [];
  const hour = Number(hours);
  if (hours === '' || Number(minutes) > 59 || hour > 23) return undefined;
  if (amOrPm && (hour < 1 || hour > 12)) return undefined;
  const timeAt = (hourOfDay: number) => `${hourOfDay}:${minutes}`.padStart(5, '0');
  const morning = timeAt(hour % 12);
  const afternoon = timeAt((hour % 12) + 12);
  if (amOrPm) return amOrPm.toLowerCase() === 'p' ? afternoon : morning;
  const is24Hour = hours.startsWith('0') || hour > 12;
  if (is24Hour || !isTime(after)) return timeAt(hour);
  if (after < '12:00') return morning > after ? morning : afternoon;
  return afternoon > after ? afternoon : morning;
}

/**
 * The value of a time field: "17:30", an empty text, or the typed text while it isn't a valid time.
 */
export type EnteredTime = string;
export const isTime = (entered: EnteredTime): boolean => /^([01]\d|2[0-3]):[0-5]\d$/.test(entered);

/** A start and an end as typed by the user. The end may be on a later day. */
export interface EnteredStretch {
  day: Day;
  begin: EnteredTime;
  lastDay: Day;
  end: EnteredTime;
}
/**
 * Returns the day on which a range ends, until the user chooses one. An end before the start means
 * work through the night. `stretchBefore` is the range before the user's change. If the times are
 * the same, or it lasts more than one night, the number of nights stays the same.
 */
export function proposedLastDayOf(
  { day, begin, end }: Omit<EnteredStretch, 'lastDay'>,
  stretchBefore: EnteredStretch,
): Day {
  if (!isDay(day)) return stretchBefore.lastDay;
  const nightsBefore = Math.max(0, daysBetween(stretchBefore.day, stretchBefore.lastDay) || 0);
  const hasSameTimes = begin === stretchBefore.begin && end === stretchBefore.end;
  if (nightsBefore > 1 || !isTime(begin) || !isTime(end) || hasSameTimes)
    return addDays(day, nightsBefore);
  return end < begin ? addDays(day, 1) : day;
}

/**
 * Returns the day on which this time of day comes next after `since`. A time earlier than that is
 * on the next day. Nobody works for 24 hours. `day` is used if `since` is unknown.
 */
export const dayOfNext = (time: EnteredTime, since: WallClock | undefined, day: Day): Day =>
  since && isTime(time) ? addDays(dayIn(since), time < timeOfDay(since) ? 1 : 0) : day;

/** The numeric keypad of a phone has no colon. */
export const hoursInputMode = (preference?: DurationFormat): 'decimal' | 'text' =>
  hasMinutes(preference) ? 'text' : 'decimal';

/**
 * Converts a typed duration, such as "8.25" or "8:15", to seconds. Returns `undefined` for an
 * invalid one. If the company writes hours as "7:30", "7.30" is invalid, too: it could mean 7:30 or
 * 7:18.
 */
export function secondsIn(typed: string, preference?: DurationFormat): Seconds | undefined {
  const [, hours = '', minutes = ''] = /^(\d*):([0-5]\d)$/.exec(typed.trim()) ?? [];
  if (minutes) return Number(hours) * 3600 + Number(minutes) * 60;
  const decimalHours = typedFigure(typed, 4);
  if (!decimalHours || Number(decimalHours) < 0) return undefined;
  const mayBeMinutes = /\.(?!00)[0-5]\d$/.test(decimalHours);
  if (hasMinutes(preference) && mayBeMinutes) return undefined;
  return Math.round(Number(decimalHours) * 3600);
}

/** Like `secondsIn`, for changes of a balance. A minus sign reduces it. */
export function signedSecondsIn(typed: string, preference?: DurationFormat): Seconds | undefined {
  const [, sign, duration = ''] = /^([-−]?)(.*)$/.exec(typed.trim()) ?? [];
  const seconds = secondsIn(duration, preference);
  return sign && seconds ? -seconds : seconds;
}

/**
 * The duration for an input field, such as "8", "7.5" or "7:30". Reading it again gives the same
 * duration, even for 20 minutes.
 */
export function durationForInput(seconds: Seconds, preference?: DurationFormat): string {
  if (Number.isNaN(seconds)) return '';
  const hours = Math.round(seconds / 0.36) / 10_000;
  if (!hasMinutes(preference)) return `${hours}`;
  if (seconds % 60 === 0) return displayDuration(seconds, preference).replaceAll(',', '');
  // Four decimals, as "7.33" could be read as 7:33.
  return hours.toFixed(4);
}

import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { durationTypes } from '../codes/codes';
import type { Seconds, TimePreference, UtcDateTime, WallClock } from '../records/records';

/**
 * The service speaks in the company's wall-clock time, and a zone marker behind it means nothing. Such a time is taken for one
 * in UTC, where every time of day exists: on the browser's own clock 2:30 is 3:30 in the night on which the clocks go forward.
 */
const instantOf = (time: WallClock) => Date.parse(`${time.replace(/(Z|[+-]\d\d:?\d\d)$/i, '')}Z`);

export const dayIn = (time: WallClock): Day => time.slice(0, 10);

/** How the service is told a day, wherever the browser stands. */
export const dayInUtc = (day: Day): UtcDateTime => `${day}T00:00:00.000Z`;
export const startOf = (day: Day): WallClock => `${day}T00:00:00.000`;
export const endOf = (day: Day): WallClock => `${day}T23:59:59.999`;

type Format = Pick<TimePreference, 'TimeFormatType'>;
export const is12Hour = (preference?: Format): boolean => !preference || Boolean(preference.TimeFormatType);

/** "8:05 AM" or "08:05", as the company has set it. */
export function displayTime(time: WallClock, preference?: Format): string {
  const region = inject(LocaleService).getLocaleId() === 'es' ? 'es-US' : 'en-US';
  const form: Intl.DateTimeFormatOptions = is12Hour(preference)
    ? { hour: 'numeric', minute: '2-digit', hour12: true }
    : { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' };
  return new Intl.DateTimeFormat(region, { ...form, timeZone: 'UTC' }).format(instantOf(time));
}

const grouped = (duration: string) => duration.replace(/\B(?=(\d{3})+[.:])/g, ',');

/** "8.25" or "8:15", "1,208.50" for many people. Minutes count once they are full. */
export function displayDuration(seconds: Seconds, preference?: Pick<TimePreference, 'TimeDurationType'>): string {
  if (preference?.TimeDurationType !== durationTypes.MINUTES) return grouped((seconds / 3600).toFixed(2));
  const minutes = Math.floor(seconds / 60);
  return grouped(`${Math.floor(minutes / 60)}:${`${minutes % 60}`.padStart(2, '0')}`);
}

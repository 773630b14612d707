import {
  type Day,
  dayOf,
  daysBetween,
  parseServiceTime,
  today,
  withoutMidnight,
} from '@vandrel/core/day';
import { isValid, parseISO } from 'date-fns';
import { useSyncExternalStore } from 'react';
import type { CalendarDate } from '../calendar-date/calendar-date';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { repeatWhileVisible } from '../refreshing-load/refreshing-load';
import type { Remover } from '../remover/remover';
import { useOwnText } from '../texts/texts';

/**
 * A day as the portal stores it, as a service sends it (also as midnight in UTC), or as a `Date`
 * with that day in local time.
 */
export type AnyDay = Day | CalendarDate | Date;

type Maybe<T> = T | undefined | null;

/**
 * Examples, in the same order: "3/5/26", "Mar 5, 2026", "March 5, 2026", "Thursday, March 5, 2026";
 * "Thu, Mar 5"; "Thursday, March 5".
 */
export type DayFormat = 'short' | 'medium' | 'long' | 'full' | 'shortWeekday' | 'weekday';

/** Formats are cached, because creating one takes longer than using it. */
const formats = new Map<string, Intl.DateTimeFormat>();
/**
 * Returns a key for the user's time zone, made of its offsets in January and July. A cached format
 * keeps its time zone, but users travel.
 */
const zone = () => [0, 6].map((month) => new Date(2026, month).getTimezoneOffset()).join();

/**
 * Returns a cached date format, for formats that `dates` doesn't have. Hours use the 12-hour clock
 * in every language ("5:00 p. m.", not "17:00"), because all users live in the United States.
 */
export function dateFormat(options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const locale = `${inject(LocaleService).getLocaleId()}-u-hc-h12`;
  const name = `${locale} ${zone()} ${JSON.stringify(options)}`;
  return (
    formats.get(name) ?? formats.set(name, new Intl.DateTimeFormat(locale, options)).get(name)!
  );
}

const dateOf = (day: Maybe<AnyDay>): Date | undefined => {
  if (typeof day === 'string') return real(parseISO(withoutMidnight(day)));
  return day instanceof Date ? real(day) : day?.getDate();
};
const instantOf = (instant: Maybe<Date | string>) =>
  instant
    ? real(new Date(typeof instant === 'string' ? parseServiceTime(instant) : instant))
    : undefined;
const real = (date: Date) => (isValid(date) ? date : undefined);
/** Returns the option for the year, or none if all dates are in the current year. */
const yearOf = (...all: readonly (Date | undefined)[]): Intl.DateTimeFormatOptions => {
  const year = new Date().getFullYear();
  return all.every((date) => !date || date.getFullYear() === year) ? {} : { year: 'numeric' };
};
/**
 * Corrects the Spanish article before one o'clock ("a la 1:00", but "a las 5:00"). Also prevents
 * line breaks within the time at the end, such as "5:00 p. m.".
 */
const spoken = (text: string) =>
  text
    .replace(/\ba las (?=1:)/, 'a la ')
    .replace(/\S+ [ap]\.?\s?m\.?$/i, (time) => time.replaceAll(' ', '\u00a0'));

/**
 * Formats days and times for code outside React components. Missing values give an empty string.
 * `deadline` needs the framework's texts, which are only loaded with components.
 */
export const dates = {
  day(day: Maybe<AnyDay>, form: DayFormat = 'medium'): string {
    const date = dateOf(day);
    if (!date) return '';
    if (form === 'weekday')
      return dateFormat({ weekday: 'long', month: 'long', day: 'numeric', ...yearOf(date) }).format(
        date,
      );
    if (form === 'shortWeekday')
      return dateFormat({ weekday: 'short', month: 'short', day: 'numeric' }).format(date);
    // Short Spanish dates begin with the day. In the United States, "4/1/27" would be read as April
    // 1.
    const isMistakable = form === 'short' && inject(LocaleService).getLocaleId().startsWith('es');
    return dateFormat({ dateStyle: isMistakable ? 'medium' : form }).format(date);
  },
  /** Returns a period such as "Dec 7 – 20", or "Dec 7 –" if only the first day is known. */
  period({ startDate, endDate }: { startDate?: Maybe<AnyDay>; endDate?: Maybe<AnyDay> }): string {
    const first = dateOf(startDate);
    const last = dateOf(endDate);
    const known = last ?? first;
    if (!known) return '';
    const format = dateFormat({ month: 'short', day: 'numeric', ...yearOf(first, last) });
    if (first && last) return format.formatRange(first, last);
    return first ? `${format.format(first)} –` : `– ${format.format(last)}`;
  },
  /** Returns a text such as "December 24, 2026 at 5:00 PM". */
  moment(instant: Maybe<Date | string>, dateStyle: 'medium' | 'long' = 'long'): string {
    const moment = instantOf(instant);
    return moment ? spoken(dateFormat({ dateStyle, timeStyle: 'short' }).format(moment)) : '';
  },
  /**
   * Returns a text such as "by December 30, 5:00 PM", or within the next week "by Wednesday, 5:00
   * PM". Midnight is shown as 11:59 PM of the day before, because users would take "Friday, 12:00
   * AM" for the end of Friday.
   */
  deadline(instant: Maybe<Date | string>): string {
    const end = instantOf(instant);
    if (!end) return '';
    const isMidnight = end.getHours() + end.getMinutes() === 0;
    const moment = isMidnight ? new Date(end.getTime() - minute) : end;
    const days = daysBetween(today(), dayOf(moment));
    const day = dateFormat(
      days >= 0 && days < 7 ? { weekday: 'long' } : { month: 'long', day: 'numeric' },
    ).format(moment);
    const time = dateFormat({ hour: 'numeric', minute: '2-digit' }).format(moment);
    return spoken(inject(LocaleService).text('qel.core.date.deadline', [day, time]));
  },
};

const minute = 60_000;
const readers = new Set<() => void>();
let endLooking: Remover | undefined;

/** Calls `read` every minute while the page is visible. All callers share one timer. */
function onClock(read: () => void) {
  readers.add(read);
  endLooking ??= repeatWhileVisible(() => {
    for (const one of readers) one();
  }, minute);
  return () => {
    readers.delete(read);
    if (readers.size > 0) return;
    endLooking?.();
    endLooking = undefined;
  };
}

/**
 * Returns a value that depends on the current time, such as whether something is late. The
 * component renders again when the value changes, because pages can stay open for a long time.
 */
export const useClock = <T extends string | boolean>(read: () => T): T =>
  useSyncExternalStore(onClock, read);

/** Returns `dates` for a component, which renders again when the language or the day changes. */
export function useDates(): typeof dates {
  useOwnText();
  useClock(today);
  return dates;
}

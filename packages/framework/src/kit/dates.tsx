import { type Day, dayOf, daysBetween, parseServiceTime, today, withoutMidnight } from '@vandrel/core/day';
import { isValid, parseISO } from 'date-fns';
import { useSyncExternalStore } from 'react';
import type { CalendarDate } from '../calendar-date/calendar-date';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { repeatWhileVisible } from '../refreshing-load/refreshing-load';
import type { Remover } from '../remover/remover';
import { useOwnText } from '../texts/texts';

/** A day as it is kept, as it travels, also as its midnight in UTC, or as a `Date` shows it where the browser stands. */
export type AnyDay = Day | CalendarDate | Date;

type Maybe<T> = T | undefined | null;

/** "3/5/26", "Mar 5, 2026", "March 5, 2026", "Thursday, March 5, 2026"; "Thu, Mar 5"; "Thursday, March 5". */
export type DayFormat = 'short' | 'medium' | 'long' | 'full' | 'shortWeekday' | 'weekday';

/** Making one takes longer than using it. */
const formats = new Map<string, Intl.DateTimeFormat>();
/** A format keeps the zone in which it was made, and people travel: zones are told apart by their winter and their summer. */
const zone = () => [0, 6].map((month) => new Date(2026, month).getTimezoneOffset()).join();

/** For other forms. Our readers live in the United States, whichever language they read: "5:00 p. m.", not "17:00". */
export function dateFormat(options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const locale = `${inject(LocaleService).getLocaleId()}-u-hc-h12`;
  const name = `${locale} ${zone()} ${JSON.stringify(options)}`;
  return formats.get(name) ?? formats.set(name, new Intl.DateTimeFormat(locale, options)).get(name)!;
}

const dateOf = (day: Maybe<AnyDay>): Date | undefined => {
  if (typeof day === 'string') return real(parseISO(withoutMidnight(day)));
  return day instanceof Date ? real(day) : day?.getDate();
};
const instantOf = (instant: Maybe<Date | string>) =>
  instant ? real(new Date(typeof instant === 'string' ? parseServiceTime(instant) : instant)) : undefined;
const real = (date: Date) => (isValid(date) ? date : undefined);
/** Left out where all of them are in this year. */
const yearOf = (...all: readonly (Date | undefined)[]): Intl.DateTimeFormatOptions => {
  const year = new Date().getFullYear();
  return all.every((date) => !date || date.getFullYear() === year) ? {} : { year: 'numeric' };
};
/** "A las 5:00", but "a la 1:00"; and no line breaks within "5:00 p. m.", which stands at the end. */
const spoken = (text: string) =>
  text.replace(/\ba las (?=1:)/, 'a la ').replace(/\S+ [ap]\.?\s?m\.?$/i, (time) => time.replaceAll(' ', '\u00a0'));

/**
 * Days and times as people read them, for code that is no view; `deadline` needs the framework's texts, which views bring.
 * Nothing for what a service has left out.
 */
export const dates = {
  day(day: Maybe<AnyDay>, form: DayFormat = 'medium'): string {
    const date = dateOf(day);
    if (!date) return '';
    if (form === 'weekday') return dateFormat({ weekday: 'long', month: 'long', day: 'numeric', ...yearOf(date) }).format(date);
    if (form === 'shortWeekday') return dateFormat({ weekday: 'short', month: 'short', day: 'numeric' }).format(date);
    // In Spanish the day comes first: read in the United States, "4/1/27" would be April 1.
    const isMistakable = form === 'short' && inject(LocaleService).getLocaleId().startsWith('es');
    return dateFormat({ dateStyle: isMistakable ? 'medium' : form }).format(date);
  },
  /** "Dec 7 – 20"; "Dec 7 –" where only that day is known. */
  period({ startDate, endDate }: { startDate?: Maybe<AnyDay>; endDate?: Maybe<AnyDay> }): string {
    const first = dateOf(startDate);
    const last = dateOf(endDate);
    const known = last ?? first;
    if (!known) return '';
    const format = dateFormat({ month: 'short', day: 'numeric', ...yearOf(first, last) });
    if (first && last) return format.formatRange(first, last);
    return first ? `${format.format(first)} –` : `– ${format.format(last)}`;
  },
  /** "December 24, 2026 at 5:00 PM". */
  moment(instant: Maybe<Date | string>, dateStyle: 'medium' | 'long' = 'long'): string {
    const moment = instantOf(instant);
    return moment ? spoken(dateFormat({ dateStyle, timeStyle: 'short' }).format(moment)) : '';
  },
  /**
   * "by December 30, 5:00 PM"; within the next week only the day of the week: "by Wednesday, 5:00 PM". "Friday, 12:00 AM" would be taken for
   * the end of that day: it is Thursday, 11:59 PM.
   */
  deadline(instant: Maybe<Date | string>): string {
    const end = instantOf(instant);
    if (!end) return '';
    const isMidnight = end.getHours() + end.getMinutes() === 0;
    const moment = isMidnight ? new Date(end.getTime() - minute) : end;
    const days = daysBetween(today(), dayOf(moment));
    const day = dateFormat(days >= 0 && days < 7 ? { weekday: 'long' } : { month: 'long', day: 'numeric' }).format(moment);
    const time = dateFormat({ hour: 'numeric', minute: '2-digit' }).format(moment);
    return spoken(inject(LocaleService).text('qel.core.date.deadline', [day, time]));
  },
};

const minute = 60_000;
const readers = new Set<() => void>();
let endLooking: Remover | undefined;

/** One look at the clock serves all. */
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

/** What depends on the time, such as whether something is late: pages stay open, and the view is drawn again when it changes. */
export const useClock = <T extends string | boolean>(read: () => T): T => useSyncExternalStore(onClock, read);

/** The same for views, which are drawn again when the language changes, or the day. */
export function useDates(): typeof dates {
  useOwnText();
  useClock(today);
  return dates;
}

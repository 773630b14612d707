import { type Day, dayOf, daysBetween, today } from '@vandrel/core/day';
import { parseISO } from 'date-fns';
import type { CalendarDate } from '../calendar-date/calendar-date';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { type Key, useOwnText } from '../texts/texts';

/** A day as it is kept, as it travels, also as its midnight in UTC, or as a `Date` shows it where the browser stands. */
export type AnyDay = Day | CalendarDate | Date;

/** "3/5/26", "Mar 5, 2026", "March 5, 2026", "Thursday, March 5, 2026"; "Thu, Mar 5"; "Thursday, March 5". */
export type DayForm = 'short' | 'medium' | 'long' | 'full' | 'shortWeekday' | 'weekday';

/**
 * For other forms. Our readers live in the United States, whichever language they read: "5:00 p. m.", not "17:00".
 * Made anew each time: it keeps the zone in which it was made, and people travel.
 */
export function dateFormat(options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  return new Intl.DateTimeFormat(`${inject(LocaleService).getLocaleId()}-u-hc-h12`, options);
}

/** "2026-01-15T00:00:00Z" is the 15th wherever somebody reads it, not the evening before. */
const midnightInUtc = /T00:00(:00(\.0+)?)?(Z|\+00:?00)$/;
const dateOf = (day: AnyDay): Date => {
  if (typeof day === 'string') return parseISO(day.replace(midnightInUtc, ''));
  return day instanceof Date ? day : day.getDate();
};
/** Left out for dates within half a year. */
const yearOf = (date: Date): Intl.DateTimeFormatOptions => (Math.abs(daysBetween(today(), dayOf(date))) < 183 ? {} : { year: 'numeric' });
/** "A las 5:00", but "a la 1:00"; and no line breaks within "5:00 p. m.", which stands at the end. */
const spoken = (text: string) =>
  text.replace(/\ba las (?=1:)/, 'a la ').replace(/\S+ [ap]\.?\s?m\.?$/i, (time) => time.replaceAll(' ', '\u00a0'));

/** Days and times as people read them, for code that is no view; `deadline` needs the framework's texts, which views bring. */
export const dates = {
  day(day: AnyDay, form: DayForm = 'medium'): string {
    const date = dateOf(day);
    if (form === 'weekday') return dateFormat({ weekday: 'long', month: 'long', day: 'numeric', ...yearOf(date) }).format(date);
    if (form === 'shortWeekday') return dateFormat({ weekday: 'short', month: 'short', day: 'numeric' }).format(date);
    return dateFormat({ dateStyle: form }).format(date);
  },
  /** "Dec 7 – 20". */
  period({ startDate, endDate }: { startDate: AnyDay; endDate: AnyDay }): string {
    const last = dateOf(endDate);
    return dateFormat({ month: 'short', day: 'numeric', ...yearOf(last) }).formatRange(dateOf(startDate), last);
  },
  /** "December 24, 2026 at 5:00 PM". */
  moment: (instant: Date | string, dateStyle: 'medium' | 'long' = 'long'): string =>
    spoken(dateFormat({ dateStyle, timeStyle: 'short' }).format(new Date(instant))),
  /** "by December 30, 5:00 PM"; within the next week only the day of the week: "by Wednesday, 5:00 PM". */
  deadline(instant: Date | string): string {
    const moment = new Date(instant);
    const days = daysBetween(today(), dayOf(moment));
    const day = dateFormat(days >= 0 && days < 7 ? { weekday: 'long' } : { month: 'long', day: 'numeric' }).format(moment);
    const time = dateFormat({ hour: 'numeric', minute: '2-digit' }).format(moment);
    return spoken(inject(LocaleService).text('qel.core.date.deadline' satisfies Key, [day, time]));
  },
};

/** The same for views, which are drawn again when the language changes. */
export function useDates(): typeof dates {
  useOwnText();
  return dates;
}

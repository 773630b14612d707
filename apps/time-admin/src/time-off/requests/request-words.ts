import { addDays, dayOf } from '@vandrel/core/day';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { translator } from '@vandrel/framework/locale';
import { dayIn, realDay, withoutZone } from '@vandrel/time/clock';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { lightFormat, parseISO } from 'date-fns';
import { compact, memoize, uniq } from 'es-toolkit';
import { recentWord } from './recent-day';

const textOf = translator();

/**
 * Returns a day in all the formats in which users may search for it, such as "Mar 5", "March",
 * "3/5/2026" and "03/05/2026".
 */
const wordsOf = memoize((day: string): string => {
  const date = parseISO(day);
  const [short, long] = (['short', 'long'] as const).map((month) =>
    dateFormat({ month }).format(date),
  );
  return `${short} ${long} ${date.getDate()} ${lightFormat(date, 'M/d/yyyy')} ${lightFormat(date, 'MM/dd/yyyy')}`;
});

/** Returns when the request was submitted, in the browser's time zone. */
export const submittedAt = ({ DateTimeSubmitted }: PersonsTimeOffRequest): Date | undefined =>
  realDay(DateTimeSubmitted) ? new Date(`${withoutZone(DateTimeSubmitted)}Z`) : undefined;

/** Returns all words by which the search can find the days of a request. */
export function dayWords(request: PersonsTimeOffRequest): string {
  const submitted = submittedAt(request);
  const days = compact(
    uniq([dayIn(request.StartDateTime), dayIn(request.EndDateTime), dayOf(submitted)]),
  );
  const recent = compact(days.map(recentWord)).map((word) => textOf(word));
  return [...days.map(wordsOf), ...recent].join(' ');
}

type Times = Pick<PersonsTimeOffRequest, 'StartDateTime' | 'EndDateTime'>;

/** Returns the last day of a request. If it ends at midnight, that is the day before. */
export function lastDayOf({ StartDateTime, EndDateTime }: Times): string {
  const firstDay = dayIn(StartDateTime);
  return firstDay && withoutZone(EndDateTime).startsWith(`${addDays(firstDay, 1)}T00:00`)
    ? firstDay
    : dayIn(EndDateTime);
}
/** Returns the days for `dates.period`, which formats them as "Jan 12" or "Jan 12 – 13". */
export const daysOf = (request: Times) => ({
  startDate: dayIn(request.StartDateTime),
  endDate: lastDayOf(request),
});

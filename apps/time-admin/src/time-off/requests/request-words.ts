import { addDays, dayOf } from '@vandrel/core/day';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { translator } from '@vandrel/framework/locale';
import { dayIn, realDay, withoutZone } from '@vandrel/time/clock';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { lightFormat, parseISO } from 'date-fns';
import { compact, memoize, uniq } from 'es-toolkit';
import { recentWord } from './recent-day';

const textOf = translator();

/** "Mar 5", "3/5/2026", "03/05/2026", "March": as people look for a day. */
const wordsOf = memoize((day: string): string => {
  const date = parseISO(day);
  const [short, long] = (['short', 'long'] as const).map((month) => dateFormat({ month }).format(date));
  return `${short} ${long} ${date.getDate()} ${lightFormat(date, 'M/d/yyyy')} ${lightFormat(date, 'MM/dd/yyyy')}`;
});

/** When it was sent, where its reader is. */
export const submittedAt = ({ DateTimeSubmitted }: PersonsTimeOffRequest): Date | undefined =>
  realDay(DateTimeSubmitted) ? new Date(`${withoutZone(DateTimeSubmitted)}Z`) : undefined;

/** Everything by which the days of a request can be found. */
export function dayWords(request: PersonsTimeOffRequest): string {
  const submitted = submittedAt(request);
  const days = compact(uniq([dayIn(request.StartDateTime), dayIn(request.EndDateTime), dayOf(submitted)]));
  const recent = compact(days.map(recentWord)).map((word) => textOf(word));
  return [...days.map(wordsOf), ...recent].join(' ');
}

type Times = Pick<PersonsTimeOffRequest, 'StartDateTime' | 'EndDateTime'>;

/** What lasts until midnight ends on the day on which it has begun. */
export function lastDayOf({ StartDateTime, EndDateTime }: Times): string {
  const first = dayIn(StartDateTime);
  return first && withoutZone(EndDateTime).startsWith(`${addDays(first, 1)}T00:00`) ? first : dayIn(EndDateTime);
}
/** For `dates.period`: "Jan 12", "Jan 12 – 13". */
export const daysOf = (request: Times) => ({ startDate: dayIn(request.StartDateTime), endDate: lastDayOf(request) });

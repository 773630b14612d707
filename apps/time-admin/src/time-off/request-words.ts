import { dateFormat } from '@vandrel/framework/kit/dates';
import { dayIn, withoutZone } from '@vandrel/time/clock';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { lightFormat, parseISO } from 'date-fns';
import { memoize, uniq } from 'es-toolkit';

/** "Mar 5", "3/5/2026", "03/05/2026", "March": as people look for a day. */
const wordsOf = memoize((day: string): string => {
  const date = parseISO(day);
  const [short, long] = (['short', 'long'] as const).map((month) => dateFormat({ month }).format(date));
  return `${short} ${long} ${date.getDate()} ${lightFormat(date, 'M/d/yyyy')} ${lightFormat(date, 'MM/dd/yyyy')}`;
});

/** Everything by which the days of a request can be found. */
export const dayWords = ({ StartDateTime, EndDateTime, DateTimeSubmitted }: PersonsTimeOffRequest): string =>
  uniq([StartDateTime, EndDateTime, DateTimeSubmitted].filter(Boolean).map((time) => dayIn(withoutZone(time))))
    .map(wordsOf)
    .join(' ');

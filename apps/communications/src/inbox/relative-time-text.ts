import { differenceInMonths } from 'date-fns';
import { memoize } from 'es-toolkit';

const formatIn = memoize(
  (locale: string) => new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }),
);

/** The length of each unit, in seconds. */
const units = [
  ['week', 604_800],
  ['day', 86_400],
  ['hour', 3600],
  ['minute', 60],
  ['second', 1],
] as const;

/**
 * Returns a text such as "3 hours ago", rounded down to a whole unit. A moment in the future counts
 * as now, because clocks can differ.
 */
export function relativeTimeText(locale: string, moment: number, now: number): string {
  const write = (count: number, unit: Intl.RelativeTimeFormatUnit) =>
    formatIn(locale).format(-count, unit);
  const months = differenceInMonths(now, moment);
  if (months >= 12) return write(Math.floor(months / 12), 'year');
  if (months > 0) return write(months, 'month');
  const seconds = Math.max(0, now - moment) / 1000;
  const [unit, size] = units.find(([, size]) => seconds >= size) ?? units.at(-1)!;
  return write(Math.floor(seconds / size), unit);
}

import type { Day } from '@vandrel/core/day';

const day = { weekday: 'long', month: 'long', day: 'numeric', timeZone: 'UTC' } as const;
const days = new Intl.DateTimeFormat('en-US', day);
const times = new Intl.DateTimeFormat('en-US', { ...day, hour: 'numeric', minute: '2-digit' });

/** A day in the format of e-mails, such as "Sunday, March 15". */
export const dayInWords = (day: Day): string => days.format(new Date(`${day}T00:00Z`));
/**
 * Start and end, such as "Sunday, March 15, 7:00 AM – 3:30 PM". The parameters are times on the
 * company's clock, like "2026-03-15T07:00:00".
 */
export const shiftInWords = (start: string, end: string): string =>
  times
    .formatRange(new Date(`${start.slice(0, 16)}Z`), new Date(`${end.slice(0, 16)}Z`))
    .replace(/\s/g, ' ');

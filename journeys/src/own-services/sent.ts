import type { CalendarDate } from '@vandrel/framework/calendar-date';

/**
 * A record as these services send it. Ids are numbers, dates are strings, and empty members are
 * missing.
 */
export type SentRecord<T> = T extends string
  ? T | number
  : T extends CalendarDate
    ? string
    : T extends readonly (infer One)[]
      ? SentRecord<One>[]
      : T extends object
        ? { [Member in keyof T]?: SentRecord<T[Member]> }
        : T;

/** Returns a time in UTC without "Z" at the end. */
export const serviceTimestamp = (time = Date.now()) => new Date(time).toISOString().slice(0, 19);

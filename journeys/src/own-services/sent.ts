import type { CalendarDate } from '@vandrel/framework/calendar-date';

/** A record as we send it: its ids are numbers, its days texts, and what is empty is left out. */
export type SentRecord<T> = T extends string
  ? T | number
  : T extends CalendarDate
    ? string
    : T extends readonly (infer One)[]
      ? SentRecord<One>[]
      : T extends object
        ? { [Member in keyof T]?: SentRecord<T[Member]> }
        : T;

/** A moment in UTC, without a "Z". */
export const serviceTimestamp = (time = Date.now()) => new Date(time).toISOString().slice(0, 19);

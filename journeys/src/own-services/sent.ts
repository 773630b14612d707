import type { CalendarDate } from '@vandrel/framework/calendar-date';

/** A record as we send it: its ids are numbers, its days texts, and what is empty is left out. */
export type Sent<T> = T extends string
  ? T | number
  : T extends CalendarDate
    ? string
    : T extends readonly (infer One)[]
      ? Sent<One>[]
      : T extends object
        ? { [Member in keyof T]?: Sent<T[Member]> }
        : T;

/** A moment in UTC, without a "Z". */
export const moment = (time = Date.now()) => new Date(time).toISOString().slice(0, 19);

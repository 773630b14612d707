import type { Day } from '@vandrel/core/day';

/**
 * A date in the format of the older services. Months count from 1. Everywhere else, a date is a
 * string as `day` returns it.
 */
export class CalendarDate {
  static readonly ns = 'com.vandrel.framework.dto.CalendarDate';
  readonly ns = CalendarDate.ns;

  constructor(
    public year: number,
    public month: number,
    public date: number,
  ) {}

  /** Returns the date in local time. */
  static from(date: Date): CalendarDate {
    return new CalendarDate(date.getFullYear(), date.getMonth() + 1, date.getDate());
  }

  /** Parses a string such as "2026-03-05". */
  static of(day: Day): CalendarDate {
    const [year, month, date] = day.split('-').map(Number) as [number, number, number];
    return new CalendarDate(year, month, date);
  }

  /** The date that services use for "no end date". */
  static getEOT(): CalendarDate {
    return new CalendarDate(9999, 12, 31);
  }

  /** The date as a string, such as "2026-03-05". */
  get day(): Day {
    const { year, month, date } = this;
    return `${`${year}`.padStart(4, '0')}-${`${month}`.padStart(2, '0')}-${`${date}`.padStart(2, '0')}`;
  }

  /** Returns midnight of that date in local time. */
  getDate(): Date {
    const date = new Date(2000, 0, 1);
    // The constructor of `Date` reads the years 0 to 99 as 1900 to 1999.
    date.setFullYear(this.year, this.month - 1, this.date);
    return date;
  }
}

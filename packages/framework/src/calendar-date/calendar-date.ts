import type { Day } from '@vandrel/core/day';

/** A day in the form in which it travels. Months count from 1. Everywhere else a day is the text that `day` gives. */
export class CalendarDate {
  static readonly ns = 'com.vandrel.framework.dto.CalendarDate';
  readonly ns = CalendarDate.ns;

  constructor(
    public year: number,
    public month: number,
    public date: number,
  ) {}

  /** The day that the date shows here, in local time. */
  static from(date: Date): CalendarDate {
    return new CalendarDate(date.getFullYear(), date.getMonth() + 1, date.getDate());
  }

  /** Of "2026-03-05". */
  static of(day: Day): CalendarDate {
    const [year, month, date] = day.split('-').map(Number) as [number, number, number];
    return new CalendarDate(year, month, date);
  }

  /** The end of time: what has no last day ends then. */
  static getEOT(): CalendarDate {
    return new CalendarDate(9999, 12, 31);
  }

  /** "2026-03-05". */
  get day(): Day {
    const { year, month, date } = this;
    return `${`${year}`.padStart(4, '0')}-${`${month}`.padStart(2, '0')}-${`${date}`.padStart(2, '0')}`;
  }

  /** Midnight of that day, in local time. */
  getDate(): Date {
    const date = new Date(2000, 0, 1);
    // The constructor of `Date` reads the years 0 to 99 as 1900 to 1999.
    date.setFullYear(this.year, this.month - 1, this.date);
    return date;
  }
}

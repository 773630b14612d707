import type { Day } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { type DateOption, filingDateOptions } from './filing-dates';

/** Writes the options, with a star behind the recommended one. */
const listed = <V>(options: readonly DateOption<V>[], write: (value: V) => string) =>
  options.map(({ value, recommended }) => `${write(value)}${recommended ? '*' : ''}`).join(' ');

test.each<
  [
    what: string,
    now: Day,
    checkDate: Day | undefined,
    years: string,
    quarters: string,
    months: string,
  ]
>([
  [
    'the last day of a quarter',
    '2026-09-10',
    '2026-09-30',
    '2026*',
    'Q3/2026* Q4/2026',
    '9/2026* 10/2026 11/2026 12/2026',
  ],
  [
    'within a quarter',
    '2026-01-02',
    '2026-05-15',
    '2026*',
    'Q1/2026 Q2/2026* Q3/2026',
    '2/2026 3/2026 4/2026 5/2026* 6/2026 7/2026 8/2026',
  ],
  [
    'without quarters and months that are over',
    '2026-04-01',
    '2026-05-15',
    '2026*',
    'Q2/2026* Q3/2026',
    '4/2026 5/2026* 6/2026 7/2026 8/2026',
  ],
  [
    'over the end of a year',
    '2026-12-25',
    '2027-01-08',
    '2026 2027*',
    'Q4/2026 Q1/2027* Q2/2027',
    '12/2026 1/2027* 2/2027 3/2027 4/2027',
  ],
  [
    'a payday that has just been',
    '2026-07-01',
    '2026-06-30',
    '2026*',
    'Q3/2026',
    '7/2026 8/2026 9/2026',
  ],
  [
    'a payday that is long past',
    '2026-12-25',
    '2026-03-06',
    '2026* 2027',
    'Q4/2026* Q1/2027',
    '12/2026* 1/2027 2/2027 3/2027',
  ],
  [
    'no schedule yet',
    '2026-12-25',
    undefined,
    '2026* 2027',
    'Q4/2026* Q1/2027',
    '12/2026* 1/2027 2/2027 3/2027',
  ],
])(
  'Offers the periods in which filing can start: %s',
  (_, now, checkDate, expectedYears, expectedQuarters, expectedMonths) => {
    const { years, quarters, months } = filingDateOptions(checkDate, now);
    expect(listed(years, String)).toBe(expectedYears);
    expect(listed(quarters, ({ quarter, year }) => `${quarter}/${year}`)).toBe(expectedQuarters);
    expect(listed(months, ({ month, year }) => `${month}/${year}`)).toBe(expectedMonths);
  },
);

import type { Day } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { type DateOption, filingDateOptions } from './filing-dates';

/** Writes the options, with a star behind the recommended one. */
const listed = <V>(options: readonly DateOption<V>[], write: (value: V) => string) =>
  options.map(({ value, recommended }) => `${write(value)}${recommended ? '*' : ''}`).join(' ');

test.each<{
  situation: string;
  currentDay: Day;
  checkDate: Day | undefined;
  expectedYears: string;
  expectedQuarters: string;
  expectedMonths: string;
}>([
  {
    situation: 'the last day of a quarter',
    currentDay: '2026-09-10',
    checkDate: '2026-09-30',
    expectedYears: '2026*',
    expectedQuarters: 'Q3/2026* Q4/2026',
    expectedMonths: '9/2026* 10/2026 11/2026 12/2026',
  },
  {
    situation: 'within a quarter',
    currentDay: '2026-01-02',
    checkDate: '2026-05-15',
    expectedYears: '2026*',
    expectedQuarters: 'Q1/2026 Q2/2026* Q3/2026',
    expectedMonths: '2/2026 3/2026 4/2026 5/2026* 6/2026 7/2026 8/2026',
  },
  {
    situation: 'without quarters and months that are over',
    currentDay: '2026-04-01',
    checkDate: '2026-05-15',
    expectedYears: '2026*',
    expectedQuarters: 'Q2/2026* Q3/2026',
    expectedMonths: '4/2026 5/2026* 6/2026 7/2026 8/2026',
  },
  {
    situation: 'over the end of a year',
    currentDay: '2026-12-25',
    checkDate: '2027-01-08',
    expectedYears: '2026 2027*',
    expectedQuarters: 'Q4/2026 Q1/2027* Q2/2027',
    expectedMonths: '12/2026 1/2027* 2/2027 3/2027 4/2027',
  },
  {
    situation: 'a payday that has just been',
    currentDay: '2026-07-01',
    checkDate: '2026-06-30',
    expectedYears: '2026*',
    expectedQuarters: 'Q3/2026',
    expectedMonths: '7/2026 8/2026 9/2026',
  },
  {
    situation: 'a payday that is long past',
    currentDay: '2026-12-25',
    checkDate: '2026-03-06',
    expectedYears: '2026* 2027',
    expectedQuarters: 'Q4/2026* Q1/2027',
    expectedMonths: '12/2026* 1/2027 2/2027 3/2027',
  },
  {
    situation: 'no schedule yet',
    currentDay: '2026-12-25',
    checkDate: undefined,
    expectedYears: '2026* 2027',
    expectedQuarters: 'Q4/2026* Q1/2027',
    expectedMonths: '12/2026* 1/2027 2/2027 3/2027',
  },
])(
  'Offers the periods in which filing can start: $situation',
  ({ currentDay, checkDate, expectedYears, expectedQuarters, expectedMonths }) => {
    const { years, quarters, months } = filingDateOptions(checkDate, currentDay);
    expect(listed(years, String)).toBe(expectedYears);
    expect(listed(quarters, ({ quarter, year }) => `${quarter}/${year}`)).toBe(expectedQuarters);
    expect(listed(months, ({ month, year }) => `${month}/${year}`)).toBe(expectedMonths);
  },
);

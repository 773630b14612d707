import { fill } from '@vandrel/core/fill';
import { expect, test } from 'vitest';
import { otlDeadlineOf } from '../shared/days';
import type { UpcomingDate } from '../shared/records';
import { describeUpcomingDate } from './describe-date';
import { en } from './texts/en';

const texts: Record<string, string> = en;
const locale = {
  has: (key: string) => key in texts,
  text: (key: string, args: readonly unknown[] = []) => fill(texts[key] ?? key, args),
};
const holiday = { name: 'CHRISTMAS', dateType: 'HOLIDAY', actualDate: '2027-12-25' };

test.each<[string, UpcomingDate]>([
  ['Christmas Day', { ...holiday, observedDate: '2027-12-24' }],
  [
    'Christmas Day (observed): banks are closed',
    { ...holiday, observedDate: '2027-12-24', isBankHoliday: true },
  ],
  [
    'Christmas Day: our offices are closed',
    { ...holiday, isBankHoliday: false, isVandrelHoliday: true },
  ],
  [
    'Christmas Day: banks and our offices are closed',
    { ...holiday, isBankHoliday: true, isVandrelHoliday: true },
  ],
  [
    'Quarter 4: last day for changes',
    { name: 'Q4_DEADLINE', dateType: 'QUARTER_DEADLINE', actualDate: '2027-12-31' },
  ],
  [
    'Quarter 4: last day to report other pay',
    { name: 'Q4_OTL_DEADLINE', dateType: 'OTL_DEADLINE', actualDate: '2028-01-10' },
  ],
  ['Labor Day', { name: 'LABOUR_DAY', dateType: 'ANOTHER', actualDate: '2027-09-06' }],
  ['', { name: 'RECIPROCITY_FORMS', actualDate: '2027-02-15' }],
  [
    'Last day for changes',
    { name: 'quarterEnd', dateType: 'QUARTER_DEADLINE', actualDate: '2027-12-31' },
  ],
  [
    'Banks are closed',
    { name: 'GOOD_FRIDAY', dateType: 'HOLIDAY', actualDate: '2027-03-26', isBankHoliday: true },
  ],
])('An upcoming date is described as “%s”', (description, date) => {
  expect(describeUpcomingDate(date, locale)).toBe(description);
});

test('A checklist is due on the deadline of its own quarter', () => {
  const deadline = (name: string, actualDate: string) => ({
    name,
    dateType: 'OTL_DEADLINE',
    actualDate,
  });
  const dates = [
    deadline('Q4_OTL_DEADLINE', '2027-01-08'),
    deadline('Q1_OTL_DEADLINE', '2027-04-09'),
  ];
  expect(otlDeadlineOf(1, dates)).toBe('2027-04-09');
  expect(otlDeadlineOf(2, dates)).toBe(undefined);
  expect(otlDeadlineOf(1)).toBe(undefined);
});

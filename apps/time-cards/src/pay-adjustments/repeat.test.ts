import { expect, test } from 'vitest';
import { daysToRepeatOn, type Repeat, type RepeatFault, repeatFault } from './repeat';

const everyDay: Repeat = {
  frequency: 'day',
  weekdays: [],
  ends: 'on',
  lastDay: '2026-03-31',
  count: '',
};

test.each<{ what: string; start: string; repeat: Partial<Repeat>; copies: string }>([
  {
    what: 'every day until a date',
    start: '2026-03-05',
    repeat: { lastDay: '2026-03-07' },
    copies: '03-06 03-07',
  },
  {
    what: 'a number of days',
    start: '2026-03-30',
    repeat: { ends: 'after', count: '3' },
    copies: '03-31 04-01 04-02',
  },
  {
    what: 'chosen days of each week',
    start: '2026-03-05',
    repeat: { frequency: 'week', weekdays: [4, 1], lastDay: '2026-03-16' },
    copies: '03-09 03-12 03-16',
  },
  {
    what: 'every other week, including the rest of the first week',
    start: '2026-03-05',
    repeat: { frequency: 'twoWeeks', weekdays: [1, 4, 5] },
    copies: '03-06 03-16 03-19 03-20 03-30',
  },
  {
    what: 'every other week, starting on a Saturday',
    start: '2026-03-07',
    repeat: { frequency: 'twoWeeks', weekdays: [6] },
    copies: '03-21',
  },
  {
    what: 'every other week, ending in a week without a copy',
    start: '2026-03-05',
    repeat: { frequency: 'twoWeeks', weekdays: [4], lastDay: '2026-03-12' },
    copies: '',
  },
  {
    what: 'every month, on the last day of shorter months',
    start: '2026-01-31',
    repeat: { frequency: 'month', ends: 'after', count: '3' },
    copies: '02-28 03-31 04-30',
  },
])('A pay adjustment can be repeated on $what', ({ start, repeat, copies: expectedDays }) => {
  const copies = daysToRepeatOn(start, { ...everyDay, ...repeat });
  expect(copies.map((day) => day.slice(5)).join(' ')).toBe(expectedDays);
});

test.each<[repeat: Partial<Repeat>, fault: RepeatFault | undefined]>([
  [{ lastDay: '2026-03-05' }, 'last'],
  [{ lastDay: '' }, 'last'],
  [{ lastDay: '2026-06-05' }, undefined],
  [{ lastDay: '2026-06-06' }, 'lastTooFar'],
  [{ frequency: 'week' }, 'weekdays'],
  ...['1e2', '0', '-3', 'abc', '', '1.5'].map((count): [Partial<Repeat>, RepeatFault] => [
    { ends: 'after', count },
    'count',
  ]),
  [{ ends: 'after', count: '92' }, undefined],
  [{ ends: 'after', count: '13', frequency: 'week', weekdays: [1] }, undefined],
  [{ ends: 'after', count: '14', frequency: 'week', weekdays: [1] }, 'countTooHigh'],
])('Repeating a pay adjustment with %o gives the error %s', (repeat, fault) => {
  expect(repeatFault('2026-03-05', { ...everyDay, ...repeat })).toBe(fault);
});

import { expect, test } from 'vitest';
import { daysToRepeatOn, type Repeat, type RepeatFault, repeatFault } from './repeat';

const usual: Repeat = { frequency: 'day', weekdays: [], ends: 'on', last: '2026-03-31', count: '' };

test.each<[what: string, start: string, repeat: Partial<Repeat>, days: string]>([
  ['every day until a date', '2026-03-05', { last: '2026-03-07' }, '03-06 03-07'],
  ['a number of days', '2026-03-30', { ends: 'after', count: '3' }, '03-31 04-01 04-02'],
  [
    'chosen days of each week',
    '2026-03-05',
    { frequency: 'week', weekdays: [4, 1], last: '2026-03-16' },
    '03-09 03-12 03-16',
  ],
  [
    'every other week, including the rest of the first week',
    '2026-03-05',
    { frequency: 'twoWeeks', weekdays: [1, 4, 5] },
    '03-06 03-16 03-19 03-20 03-30',
  ],
  [
    'every other week, starting on a Saturday',
    '2026-03-07',
    { frequency: 'twoWeeks', weekdays: [6] },
    '03-21',
  ],
  [
    'every other week, ending in a week without a copy',
    '2026-03-05',
    { frequency: 'twoWeeks', weekdays: [4], last: '2026-03-12' },
    '',
  ],
  [
    'every month, on the last day of shorter months',
    '2026-01-31',
    { frequency: 'month', ends: 'after', count: '3' },
    '02-28 03-31 04-30',
  ],
])('A pay adjustment can be repeated on %s', (_, start, repeat, days) => {
  const copies = daysToRepeatOn(start, { ...usual, ...repeat });
  expect(copies.map((day) => day.slice(5)).join(' ')).toBe(days);
});

test.each<[repeat: Partial<Repeat>, fault: RepeatFault | undefined]>([
  [{ last: '2026-03-05' }, 'last'],
  [{ last: '' }, 'last'],
  [{ last: '2026-06-05' }, undefined],
  [{ last: '2026-06-06' }, 'lastTooFar'],
  [{ frequency: 'week' }, 'weekdays'],
  ...['1e2', '0', '-3', 'abc', '', '1.5'].map((count): [Partial<Repeat>, RepeatFault] => [
    { ends: 'after', count },
    'count',
  ]),
  [{ ends: 'after', count: '92' }, undefined],
  [{ ends: 'after', count: '13', frequency: 'week', weekdays: [1] }, undefined],
  [{ ends: 'after', count: '14', frequency: 'week', weekdays: [1] }, 'countTooHigh'],
])('Repeating a pay adjustment with %o gives the error %s', (repeat, fault) => {
  expect(repeatFault('2026-03-05', { ...usual, ...repeat })).toBe(fault);
});

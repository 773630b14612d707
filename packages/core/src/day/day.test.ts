import { expect, test, vi } from 'vitest';
import {
  addDays,
  addMonths,
  addYears,
  dayOf,
  daysBetween,
  daysFrom,
  endOfMonth,
  parseServiceTime,
  quarterOf,
  today,
  weekStart,
  yearOf,
} from './day';

test.each([
  ['2026-03-05T05:59:00Z', 'America/Chicago', '2026-03-04'],
  ['2026-03-05T06:00:00Z', 'America/Chicago', '2026-03-05'],
  ['2026-07-05T05:00:00Z', 'America/Chicago', '2026-07-05'],
  ['2026-12-31T10:00:00Z', 'Pacific/Kiritimati', '2027-01-01'],
  ['2026-11-01T06:30:00Z', 'America/New_York', '2026-11-01'],
])('At %s, the date in %s is %s, whatever the browser’s time zone', (instant, zone, day) => {
  for (const browser of ['UTC', 'Asia/Tokyo', 'America/Los_Angeles']) {
    vi.stubEnv('TZ', browser);
    expect(dayOf(instant, zone)).toBe(day);
  }
});

test('Today is the current date in the given time zone, or else in the browser’s', () => {
  vi.stubEnv('TZ', 'America/New_York');
  vi.useFakeTimers({ now: new Date('2026-03-08T04:30:00Z') });
  expect(today()).toBe('2026-03-07');
  expect(today('UTC')).toBe('2026-03-08');
});

test.each([
  ['2026-03-07', 2, '2026-03-09'],
  ['2026-10-31', 2, '2026-11-02'],
  ['2028-02-28', 2, '2028-03-01'],
  ['2026-12-31', 1, '2027-01-01'],
  ['2026-01-01', -1, '2025-12-31'],
])('%s plus %i days is %s, even if the clocks change in between', (from, count, to) => {
  vi.stubEnv('TZ', 'America/New_York');
  expect(addDays(from, count)).toEqual(to);
  expect(daysBetween(from, to)).toEqual(count);
});

test('A missing or invalid date gives an empty result', () => {
  const none = [
    dayOf(undefined),
    dayOf(null, 'UTC'),
    dayOf('soon'),
    addDays('', 1),
    weekStart(''),
    addMonths('', 1),
    endOfMonth(''),
  ];
  expect(new Set(none)).toEqual(new Set(['']));
  expect(daysFrom('', '2026-03-01')).toEqual([]);
});

test('A date range includes both ends, and is empty if it ends before it starts', () => {
  expect(daysFrom('2026-02-27', '2026-03-01')).toEqual(['2026-02-27', '2026-02-28', '2026-03-01']);
  expect(daysFrom('2026-03-01', '2026-02-28')).toEqual([]);
});

test('A week starts on Sunday, or on the given weekday', () => {
  expect(['2026-03-08', '2026-03-14'].map((day) => weekStart(day))).toEqual([
    '2026-03-08',
    '2026-03-08',
  ]);
  expect(['2026-03-08', '2026-03-09'].map((day) => weekStart(day, 1))).toEqual([
    '2026-03-02',
    '2026-03-09',
  ]);
});

test.each([
  ['2026-03-15', 1, '2026-04-15'],
  ['2027-12-31', 2, '2028-02-29'],
  ['2026-03-31', -1, '2026-02-28'],
  ['2026-12-01', -12, '2025-12-01'],
  // In Chile, September 6, 2026 has no midnight, because daylight saving time begins then.
  ['2026-08-06', 1, '2026-09-06'],
])('%s plus %i months is %s', (from, count, to) => {
  vi.stubEnv('TZ', 'America/Santiago');
  expect(addMonths(from, count)).toBe(to);
});

test('Adds years to a date, and finds its year, quarter and end of month', () => {
  expect(addYears('2028-02-29', 1)).toBe('2029-02-28');
  expect(addYears('2028-02-29', -4)).toBe('2024-02-29');
  expect(yearOf('2026-03-31')).toBe(2026);
  expect(['2026-01-01', '2026-03-31', '2026-04-01', '2026-12-31'].map(quarterOf)).toEqual([
    1, 1, 2, 4,
  ]);
  expect(['2028-02-01', '2026-12-31'].map(endOfMonth)).toEqual(['2028-02-29', '2026-12-31']);
});

test.each(['2026-12-29T22:00:00', '2026-12-29T22:00:00.000Z', '2026-12-29T17:00-05:00'])(
  '%s is the same moment in every time zone of the browser',
  (text) => {
    vi.stubEnv('TZ', 'America/New_York');
    expect(parseServiceTime(text)).toBe(Date.UTC(2026, 11, 29, 22));
  },
);

test.each([
  ['2026-12-30T02:00:00', '2026-12-29'],
  ['2026-12-30T02:00:00Z', '2026-12-29'],
  ['2026-12-30', '2026-12-30'],
  ['2026-12-30T00:00:00', '2026-12-30'],
  ['2026-12-30T00:00:00.000Z', '2026-12-30'],
  ['2026-12-30T05:00:00Z', '2026-12-30'],
])('In New York, %s falls on %s', (text, day) => {
  vi.stubEnv('TZ', 'America/New_York');
  expect(dayOf(text)).toBe(day);
});

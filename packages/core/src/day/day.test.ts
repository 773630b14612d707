import { afterEach, expect, test, vi } from 'vitest';
import { addDays, dayOf, daysBetween, daysFrom, today, weekStart } from './day';

afterEach(() => {
  vi.unstubAllEnvs();
  vi.useRealTimers();
});

test.each([
  ['2026-03-05T05:59:00Z', 'America/Chicago', '2026-03-04'],
  ['2026-03-05T06:00:00Z', 'America/Chicago', '2026-03-05'],
  ['2026-07-05T05:00:00Z', 'America/Chicago', '2026-07-05'],
  ['2026-12-31T10:00:00Z', 'Pacific/Kiritimati', '2027-01-01'],
  ['2026-11-01T06:30:00Z', 'America/New_York', '2026-11-01'],
])('at %s it is in %s the %s, wherever the browser stands', (instant, zone, day) => {
  for (const browser of ['UTC', 'Asia/Tokyo', 'America/Los_Angeles']) {
    vi.stubEnv('TZ', browser);
    expect(dayOf(instant, zone)).toBe(day);
  }
});

test('today is the day of the zone, else of the browser', () => {
  vi.stubEnv('TZ', 'America/New_York');
  vi.useFakeTimers({ now: new Date('2026-03-08T04:30:00Z') });
  expect([today(), today('UTC')]).toEqual(['2026-03-07', '2026-03-08']);
});

test.each([
  ['2026-03-07', 2, '2026-03-09'],
  ['2026-10-31', 2, '2026-11-02'],
  ['2028-02-28', 2, '2028-03-01'],
  ['2026-12-31', 1, '2027-01-01'],
  ['2026-01-01', -1, '2025-12-31'],
])('%s and %i days is %s, also where clocks change between', (from, count, to) => {
  vi.stubEnv('TZ', 'America/New_York');
  expect([addDays(from, count), daysBetween(from, to)]).toEqual([to, count]);
});

test('what is no day leads to none', () => {
  expect([dayOf(undefined), dayOf(null, 'UTC'), dayOf('soon'), addDays('', 1), weekStart('')]).toEqual(['', '', '', '', '']);
  expect(daysFrom('', '2026-03-01')).toEqual([]);
});

test('a range has both its ends, and none the other way round', () => {
  expect(daysFrom('2026-02-27', '2026-03-01')).toEqual(['2026-02-27', '2026-02-28', '2026-03-01']);
  expect(daysFrom('2026-03-01', '2026-02-28')).toEqual([]);
});

test('a week begins on Sunday, or as somebody wants it', () => {
  expect(['2026-03-08', '2026-03-14'].map((day) => weekStart(day))).toEqual(['2026-03-08', '2026-03-08']);
  expect(['2026-03-08', '2026-03-09'].map((day) => weekStart(day, 1))).toEqual(['2026-03-02', '2026-03-09']);
});

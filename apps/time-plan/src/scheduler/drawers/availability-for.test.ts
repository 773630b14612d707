import type { AvailabilityEntry } from '@vandrel/time/availability';
import { expect, test } from 'vitest';
import { availabilityFor } from './availability-for';

/** "4 20:00 00:00" means Thursday from 20:00 to midnight. */
const entries = (texts: readonly string[]) =>
  texts.map((text) => {
    const [day, start, end] = text.split(' ');
    return { DayIndex: Number(day), StartDateTime: `1900-01-01T${start}:00+00:00`, EndDateTime: `1900-01-01T${end}:00+00:00` };
  }) as AvailabilityEntry[];

// March 5 is a Thursday, and March 6 a Friday.
test.each([
  ['all through the night', ['4 20:00 00:00', '5 00:00 08:00'], '05T22:00', '06T06:00', 'AVAILABLE', undefined],
  ['a part of the day', ['4 09:00 12:00'], '05T10:00', '05T14:00', 'PARTIALLY_AVAILABLE', '09:00'],
  ['two parts of the day', ['4 09:00 12:00', '4 13:00 15:00'], '05T10:00', '05T14:00', 'PARTIALLY_AVAILABLE', undefined],
  [
    'all of the evening, a part of the morning',
    ['4 20:00 00:00', '5 00:00 03:00'],
    '05T22:00',
    '06T06:00',
    'PARTIALLY_AVAILABLE',
    undefined,
  ],
  ['until the shift begins', ['4 06:00 10:00'], '05T10:00', '05T14:00', 'NOT_AVAILABLE', undefined],
  ['on another day', ['1 00:00 00:00'], '05T10:00', '05T14:00', 'NOT_AVAILABLE', undefined],
])('who can work %s', (_name, texts, start, end, is, from) => {
  const found = availabilityFor(entries(texts), { start: `2026-03-${start}:00`, end: `2026-03-${end}:00` });
  expect(found.status).toEqual(is);
  expect(found.instead?.start.slice(11, 16)).toEqual(from);
});

import type { AvailabilityEntry } from '@vandrel/time/availability';
import { expect, test } from 'vitest';
import { availabilityFor } from './availability-for';

const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

/** Converts texts such as "Thursday 20:00 00:00", which means from 20:00 to midnight. */
const availabilityOf = (texts: readonly string[]) =>
  texts.map((text) => {
    const [weekday = '', start, end] = text.split(' ');
    return {
      DayIndex: weekdays.indexOf(weekday),
      StartDateTime: `1900-01-01T${start}:00+00:00`,
      EndDateTime: `1900-01-01T${end}:00+00:00`,
    };
  }) as AvailabilityEntry[];

// March 5, 2026 is a Thursday.
const dayShift = { start: '2026-03-05T10:00:00', end: '2026-03-05T14:00:00' };
const nightShift = { start: '2026-03-05T22:00:00', end: '2026-03-06T06:00:00' };

test.each([
  {
    when: 'all through the night',
    texts: ['Thursday 20:00 00:00', 'Friday 00:00 08:00'],
    shift: nightShift,
    status: 'AVAILABLE',
  },
  {
    when: 'two parts of the day',
    texts: ['Thursday 09:00 12:00', 'Thursday 13:00 15:00'],
    shift: dayShift,
    status: 'PARTIALLY_AVAILABLE',
  },
  {
    when: 'all of the evening, a part of the morning',
    texts: ['Thursday 20:00 00:00', 'Friday 00:00 03:00'],
    shift: nightShift,
    status: 'PARTIALLY_AVAILABLE',
  },
  {
    when: 'until the shift begins',
    texts: ['Thursday 06:00 10:00'],
    shift: dayShift,
    status: 'NOT_AVAILABLE',
  },
  {
    when: 'on another day',
    texts: ['Monday 00:00 00:00'],
    shift: dayShift,
    status: 'NOT_AVAILABLE',
  },
])('Who can work $when is $status', ({ texts, shift, status }) => {
  expect(availabilityFor(availabilityOf(texts), shift)).toEqual({ status });
});

test('Who can work a part of the day is available then instead', () => {
  const { status, instead } = availabilityFor(availabilityOf(['Thursday 09:00 12:00']), dayShift);
  expect(status).toBe('PARTIALLY_AVAILABLE');
  expect(instead?.start).toMatch(/T09:00/);
});

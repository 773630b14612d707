import type { TimeWindow } from '@vandrel/schedule-grid/geometry';
import type { AvailabilityEntry } from '@vandrel/time/availability';
import { expect, test } from 'vitest';
import { isAvailable, unavailableStretches } from './available';

/** "4 20:00 00:00" means Thursday from 20:00 to midnight. */
const entries = (...texts: string[]) =>
  texts.map((text) => {
    const [day, start, end] = text.split(' ');
    return {
      DayIndex: Number(day),
      StartDateTime: `1900-01-01T${start}:00+00:00`,
      EndDateTime: `1900-01-01T${end}:00+00:00`,
    };
  }) as AvailabilityEntry[];
/** March 5 is a Thursday, and March 6 a Friday. */
const span = (start: string, end: string) => ({
  start: `2026-03-${start}:00`,
  end: `2026-03-${end}:00`,
});

test.each([
  ['available on both days', ['4 00:00 00:00', '5 00:00 00:00'], '05T22:00', '06T02:00', true],
  [
    'until midnight, and all of the next day',
    ['4 20:00 00:00', '5 00:00 00:00'],
    '05T22:00',
    '06T02:00',
    true,
  ],
  ['a part of each day', ['4 20:00 00:00', '5 00:00 06:00'], '05T22:00', '06T02:00', true],
  ['not in the evening', ['4 08:00 17:00', '5 00:00 00:00'], '05T22:00', '06T02:00', false],
  ['until midnight', ['4 08:00 00:00'], '05T16:00', '06T00:00', true],
  ['over midnight', ['4 20:00 04:00'], '05T22:00', '06T02:00', true],
  ['later than the shift', ['4 09:30 17:00'], '05T09:00', '05T17:00', false],
  ['not at all', [], '05T09:00', '05T17:00', false],
])(
  'Checks whether an employee is available for a whole shift: %s',
  (_, texts, start, end, expected) =>
    expect(isAvailable(entries(...texts), span(start, end))).toBe(expected),
);

const day: TimeWindow = { day: '2026-03-05', startHour: 6, hours: 14 };
test.each<[string, TimeWindow, string[], string[]]>([
  ['all day', day, ['4 00:00 00:00'], []],
  ['nothing said', day, [], ['0-14']],
  [
    'from the evening before',
    { ...day, startHour: -4 },
    ['3 18:00 00:00', '4 00:00 06:00'],
    ['10-14'],
  ],
  [
    'a week, which begins on Thursday',
    { ...day, startHour: 0, hours: 168 },
    ['4 08:00 12:00', '5 22:00 06:00', '0 00:00 00:00'],
    ['48-72', '96-120', '120-144', '144-168'],
  ],
  ['into the next day', { ...day, startHour: 13 }, ['4 08:00 22:00', '5 01:00 04:00'], ['9-12']],
])('Finds the hours outside an employee’s availability: %s', (_, window, texts, hours) =>
  expect(
    unavailableStretches(entries(...texts), window).map(
      ({ from, to }) => `${from / 60}-${to / 60}`,
    ),
  ).toEqual(hours),
);

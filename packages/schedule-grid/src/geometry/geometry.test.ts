import { expect, test } from 'vitest';
import {
  freeRanges,
  movedSpan,
  moveWindow,
  placeItems,
  type TimeSpan,
  type TimeWindow,
} from './geometry';

const day: TimeWindow = { day: '2026-03-05', startHour: 6, hours: 14 };
const week: TimeWindow = { day: '2026-03-01', startHour: 0, hours: 168 };
const span = (text: string): TimeSpan => {
  const [start, end] = text.split(' ').map((time) => `2026-03-${time}:00`);
  return { start: start!, end: end! };
};
const seen = (texts: string[], window: TimeWindow) =>
  placeItems(texts, span, window).map(
    ({ from, to, cutStart, cutEnd, lane }) =>
      `${cutStart ? '<' : ''}${from / 60}-${to / 60}${cutEnd ? '>' : ''} ${lane}`,
  );

test.each([
  ['a shift within the window', day, ['05T08:00 05T16:30'], ['2-10.5 0']],
  ['one that began in the night before', day, ['04T22:00 05T07:00'], ['<0-1 0']],
  ['one that ends in the night after', day, ['05T18:00 06T02:00'], ['12-14> 0']],
  ['what ends where the window begins', day, ['04T22:00 05T06:00', '05T20:00 06T02:00'], []],
  [
    'those that overlap, one below the other',
    day,
    ['05T08:00 05T12:00', '05T11:00 05T14:00', '05T12:00 05T13:00'],
    ['2-6 0', '5-8 1', '6-7 0'],
  ],
  ['from the evening before', { ...day, startHour: -4 }, ['04T22:00 05T06:00'], ['2-10 0']],
  [
    'the day on which the clocks go forward',
    { ...day, day: '2026-03-08', startHour: 0 },
    ['08T01:00 08T09:00'],
    ['1-9 0'],
  ],
  [
    'in a week, each over its first day',
    week,
    ['02T22:00 03T06:00', '02T07:00 02T09:00', '07T22:00 08T06:00'],
    ['24-48 0', '24-48 1', '144-168 0'],
  ],
])('Places the items correctly in the window: %s', (_, window, texts, places) =>
  expect(seen(texts, window)).toEqual(places),
);

test('Free time is what remains around the items, and a week has it day by day', () => {
  const rest = (texts: string[], window: TimeWindow) =>
    freeRanges(placeItems(texts, span, window), window).map(
      ({ from, to }) => `${from / 60}-${to / 60}`,
    );
  expect(rest(['05T12:00 05T14:00', '05T08:00 05T13:00'], day)).toEqual(['0-2', '8-14']);
  expect(rest(['05T06:00 05T22:00'], day)).toEqual([]);
  expect(rest(['01T12:00 01T14:00', '03T22:00 04T06:00'], week)).toEqual([
    '24-48',
    '72-96',
    '96-120',
    '120-144',
    '144-168',
  ]);
});

test.each([
  [8, '2026-03-05', 14],
  [12, '2026-03-06', -6],
  [-12, '2026-03-05', -6],
  [-14, '2026-03-04', 16],
  [24, '2026-03-06', 6],
])('Moving the window by %d hours shows the day at its middle', (by, shown, startHour) =>
  expect(moveWindow(day, by)).toEqual({ day: shown, startHour, hours: 14 }),
);

test.each([
  ['to the nearest quarter of an hour', '05T08:00 05T16:00', 'whole', 52, 15, '05T08:45 05T16:45'],
  ['onto the grid, with its length', '05T08:07 05T16:07', 'whole', 8, 15, '05T08:15 05T16:15'],
  ['not at all by a tremor', '05T08:07 05T16:07', 'whole', 7, 15, '05T08:07 05T16:07'],
  ['never out of sight', '05T08:00 05T09:00', 'whole', 5000, 15, '05T19:45 05T20:45'],
  ['with what lies before the window', '04T22:00 05T07:00', 'whole', 60, 15, '04T23:00 05T08:00'],
  ['by its start', '05T08:00 05T16:00', 'start', -500, 15, '05T06:00 05T16:00'],
  [
    'by its end, which stays behind its start',
    '05T08:00 05T16:00',
    'end',
    -500,
    15,
    '05T08:00 05T08:15',
  ],
] as const)('an item is moved %s', (_, from, grip, by, step, to) =>
  expect(movedSpan(span(from), placeItems([from], span, day)[0]!, grip, by, step, day)).toEqual(
    span(to),
  ),
);

test('In a week, a moved item keeps its time of day', () => {
  const shift = '02T22:15 03T06:15';
  expect(
    movedSpan(span(shift), placeItems([shift], span, week)[0]!, 'whole', 2000, 1440, week),
  ).toEqual(span('03T22:15 04T06:15'));
});

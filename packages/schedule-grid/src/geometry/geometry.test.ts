import { expect, test } from 'vitest';
import {
  freeRanges,
  minutesPerDay,
  movedSpan,
  moveWindow,
  placeItems,
  type TimeSpan,
  type TimeWindow,
} from './geometry';

const day: TimeWindow = { day: '2026-03-05', startHour: 6, hours: 14 };
const week: TimeWindow = { day: '2026-03-01', startHour: 0, hours: 168 };
/** Reads a span such as "05T08:00 05T16:30". */
const span = (text: string): TimeSpan => {
  const [start, end] = text.split(' ').map((time) => `2026-03-${time}:00`);
  return { start: start!, end: end! };
};
/** Writes a position such as "<0-4 1": the first four hours on the second lane, cut at the start. */
const positionsOf = (items: string[], window: TimeWindow) =>
  placeItems(items, span, window).map(({ from, to, cutStart, cutEnd, lane }) => {
    const hours = `${from / 60}-${to / 60}`;
    return `${cutStart ? '<' : ''}${hours}${cutEnd ? '>' : ''} ${lane}`;
  });

test.each([
  ['a shift within the window', day, ['05T08:00 05T16:30'], ['2-10.5 0']],
  ['one that began on the night before', day, ['04T22:00 05T07:00'], ['<0-1 0']],
  ['one that ends on the night after', day, ['05T18:00 06T02:00'], ['12-14> 0']],
  ['shifts that are just outside the window', day, ['04T22:00 05T06:00', '05T20:00 06T02:00'], []],
  [
    'overlapping shifts, one below the other',
    day,
    ['05T08:00 05T12:00', '05T11:00 05T14:00', '05T12:00 05T13:00'],
    ['2-6 0', '5-8 1', '6-7 0'],
  ],
  [
    'a window that begins on the evening before',
    { ...day, startHour: -4 },
    ['04T22:00 05T06:00'],
    ['2-10 0'],
  ],
  [
    'the day on which the clocks go forward',
    { ...day, day: '2026-03-08', startHour: 0 },
    ['08T01:00 08T09:00'],
    ['1-9 0'],
  ],
  [
    'shifts in a week, which cover their first day',
    week,
    ['02T22:00 03T06:00', '02T07:00 02T09:00', '07T22:00 08T06:00'],
    ['24-48 0', '24-48 1', '144-168 0'],
  ],
])('Places the items correctly in the window: %s', (_, window, items, positions) =>
  expect(positionsOf(items, window)).toEqual(positions),
);

test('Free time is what remains around the items, and a week has it day by day', () => {
  const freeHours = (items: string[], window: TimeWindow) => {
    const placed = placeItems(items, span, window);
    return freeRanges(placed, window).map(({ from, to }) => `${from / 60}-${to / 60}`);
  };
  expect(freeHours(['05T12:00 05T14:00', '05T08:00 05T13:00'], day)).toEqual(['0-2', '8-14']);
  expect(freeHours(['05T06:00 05T22:00'], day)).toEqual([]);
  expect(freeHours(['01T12:00 01T14:00', '03T22:00 04T06:00'], week)).toEqual([
    '24-48',
    '72-96',
    '96-120',
    '120-144',
    '144-168',
  ]);
});

test.each([
  { hours: 8, shownDay: '2026-03-05', startHour: 14 },
  { hours: 12, shownDay: '2026-03-06', startHour: -6 },
  { hours: -12, shownDay: '2026-03-05', startHour: -6 },
  { hours: -14, shownDay: '2026-03-04', startHour: 16 },
  { hours: 24, shownDay: '2026-03-06', startHour: 6 },
])(
  'Moving the window by $hours hours shows the day at its middle',
  ({ hours, shownDay, startHour }) =>
    expect(moveWindow(day, hours)).toEqual({ day: shownDay, startHour, hours: 14 }),
);

test.each([
  {
    what: 'is rounded to a quarter of an hour',
    item: '05T08:00 05T16:00',
    grip: 'whole',
    minutes: 52,
    movedItem: '05T08:45 05T16:45',
  },
  {
    what: 'is rounded, and keeps its length',
    item: '05T08:07 05T16:07',
    grip: 'whole',
    minutes: 8,
    movedItem: '05T08:15 05T16:15',
  },
  {
    what: 'stays if it was hardly moved',
    item: '05T08:07 05T16:07',
    grip: 'whole',
    minutes: 7,
    movedItem: '05T08:07 05T16:07',
  },
  {
    what: 'always stays visible',
    item: '05T08:00 05T09:00',
    grip: 'whole',
    minutes: 5000,
    movedItem: '05T19:45 05T20:45',
  },
  {
    what: 'keeps its hidden start',
    item: '04T22:00 05T07:00',
    grip: 'whole',
    minutes: 60,
    movedItem: '04T23:00 05T08:00',
  },
  {
    what: 'gets longer by its start',
    item: '05T08:00 05T16:00',
    grip: 'start',
    minutes: -500,
    movedItem: '05T06:00 05T16:00',
  },
  {
    what: 'never ends before its start',
    item: '05T08:00 05T16:00',
    grip: 'end',
    minutes: -500,
    movedItem: '05T08:00 05T08:15',
  },
] as const)('A moved item $what', ({ item, grip, minutes, movedItem }) => {
  const [placed] = placeItems([item], span, day);
  const move = { grip, minutes, step: 15, window: day };
  expect(movedSpan(span(item), placed!, move)).toEqual(span(movedItem));
});

test('In a week, a moved item keeps its time of day', () => {
  const shift = '02T22:15 03T06:15';
  const [placed] = placeItems([shift], span, week);
  const move = { grip: 'whole', minutes: 2000, step: minutesPerDay, window: week } as const;
  expect(movedSpan(span(shift), placed!, move)).toEqual(span('03T22:15 04T06:15'));
});

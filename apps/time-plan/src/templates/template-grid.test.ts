import { timeAccount } from '@vandrel/time/account';
import { timeOfDay } from '@vandrel/time/clock';
import { signIn } from '@vandrel/time/for-tests';
import { laterBy } from '@vandrel/time/periods';
import type { TemplateShift } from '@vandrel/time/schedule';
import { expect, test } from 'vitest';
import { readTemplateShifts, readTemplates, type Template } from '../shifts/template-shift';
import {
  hasValidTemplateSegments,
  paidSecondsIn,
  piecesOf,
  rowDay,
  withPieceMoved,
  withPlaceOf,
} from './template-grid';

const home = { SelectedLLDetailID: 0, SelectedJCDetailID: 0, SelectedLDDetailID: 0 };
const at = (time: string) => `1970-01-01T${time}:00`;
const template = { NoOfDays: 7, ReferenceDate: '2026-03-04T00:00:00' } as Template;
const meal = (
  day: number,
  start: string,
  endDay: number,
  end: string,
): TemplateShift['ShiftDetails'][number] => ({
  ...home,
  ShiftDetailID: 1,
  PayType: 'Meal',
  DayIndexIn: day,
  DayIndexOut: endDay,
  ShiftDetailStartDate: at(start),
  ShiftDetailEndDate: at(end),
});
const shift = (
  day: number,
  start: string,
  endDay: number,
  end: string,
  ...ShiftDetails: TemplateShift['ShiftDetails']
): TemplateShift => ({
  ...home,
  ShiftID: 5,
  DayIndexIn: day,
  DayIndexOut: endDay,
  ShiftStartDate: at(start),
  ShiftEndDate: at(end),
  ColorCode: '',
  ShiftDetails,
});
/** Returns text such as "7 22:00 1 06:00". */
const told = (one: { DayIndexIn: number; DayIndexOut: number }, start: string, end: string) =>
  `${one.DayIndexIn} ${timeOfDay(start)} ${one.DayIndexOut} ${timeOfDay(end)}`;

test.each<[name: string, shift: TemplateShift, rows: string[], hours: number]>([
  ['by day', shift(2, '08:00', 2, '16:00'), ['2: 02T08:00 02T16:00'], 8],
  [
    'over midnight',
    shift(2, '22:00', 3, '06:00'),
    ['3: 01T22:00 02T06:00', '2: 02T22:00 03T06:00'],
    8,
  ],
  [
    'over the end of the template',
    shift(7, '22:00', 1, '06:00'),
    ['1: 01T22:00 02T06:00', '7: 02T22:00 03T06:00'],
    8,
  ],
  ['until midnight', shift(1, '18:00', 2, '00:00'), ['1: 02T18:00 03T00:00'], 6],
  [
    'with a meal over midnight',
    shift(7, '22:00', 1, '06:00', meal(7, '23:30', 1, '00:30')),
    ['1: 01T22:00 02T06:00', '7: 02T22:00 03T06:00'],
    7,
  ],
])('A template shift %s is shown in the rows of its days', (_name, one, rows, hours) => {
  const pieces = piecesOf([one], template);
  const found = pieces.map(
    ({ day, start, end }) => `${day}: ${start.slice(8, 16)} ${end.slice(8, 16)}`,
  );
  expect(found.sort()).toEqual(rows.toSorted());
  expect(paidSecondsIn([one], template)).toBe(hours * 3600);
});

test('A night shift in a one-day template lasts until the next repetition', () => {
  expect(paidSecondsIn([shift(1, '22:00', 1, '06:00')], { ...template, NoOfDays: 1 })).toBe(
    8 * 3600,
  );
});

const night = shift(7, '22:00', 1, '06:00', meal(1, '02:00', 1, '02:30'));
test.each<
  [
    name: string,
    row: number,
    start: string,
    end: string,
    toRow: number,
    shift: string,
    meal: string,
    isSound?: boolean,
  ]
>([
  ['an hour later', 7, '02T23:00', '03T07:00', 7, '7 23:00 1 07:00', '1 03:00 1 03:30'],
  [
    'by its end, to the row above',
    1,
    '01T22:00',
    '02T06:00',
    7,
    '6 22:00 7 06:00',
    '7 02:00 7 02:30',
  ],
  ['into the next round', 7, '02T22:00', '03T06:00', 1, '1 22:00 2 06:00', '2 02:00 2 02:30'],
  ['stretched in the morning', 1, '01T22:00', '02T08:00', 1, '7 22:00 1 08:00', '1 02:00 1 02:30'],
  [
    'shortened until its meal is outside',
    1,
    '01T22:00',
    '02T01:00',
    1,
    '7 22:00 1 01:00',
    '1 02:00 1 02:30',
    false,
  ],
])(
  'Dragging a night shift in a template updates its days and times: %s',
  (_name, row, start, end, toRow, expected, expectedMeal, isSound = true) => {
    const month = rowDay.slice(0, 8);
    const piece = piecesOf([night], template).find(({ day }) => day === row)!;
    const after = withPieceMoved(
      piece,
      { start: `${month}${start}:00`, end: `${month}${end}:00` },
      toRow,
      template,
    );
    const [one] = after.ShiftDetails;
    expect(told(after, after.ShiftStartDate, after.ShiftEndDate)).toBe(expected);
    expect(told(one!, one!.ShiftDetailStartDate, one!.ShiftDetailEndDate)).toBe(expectedMeal);
    expect(hasValidTemplateSegments(after, template)).toBe(isSound);
  },
);

test('A moved template shift keeps the meal that a colleague has added', () => {
  const now = shift(6, '22:00', 7, '06:00', meal(6, '23:00', 6, '23:30'));
  const after = withPlaceOf(now, shift(7, '23:00', 1, '07:00'), template);
  const [one] = after.ShiftDetails;
  expect(told(after, after.ShiftStartDate, after.ShiftEndDate)).toBe('7 23:00 1 07:00');
  expect(told(one!, one!.ShiftDetailStartDate, one!.ShiftDetailEndDate)).toBe('1 00:00 1 00:30');
});

test.each<
  [
    name: string,
    end: string,
    lastDay: number,
    meal: [start: string, end: string],
    hours: number,
    later: string,
  ]
>([
  [
    'until midnight, by the number of its own day',
    '00:00',
    1,
    ['21:00', '21:30'],
    5.5,
    '19:00 on 1 to 01:00 on 2',
  ],
  [
    'until midnight, by the number of the next day',
    '00:00',
    2,
    ['21:00', '21:30'],
    5.5,
    '19:00 on 1 to 01:00 on 2',
  ],
  [
    'until midnight, with a meal at its end',
    '00:00',
    1,
    ['23:30', '00:00'],
    5.5,
    '19:00 on 1 to 01:00 on 2',
  ],
  [
    'over midnight, by the number of its own day',
    '02:00',
    1,
    ['23:30', '00:30'],
    7,
    '19:00 on 1 to 03:00 on 2',
  ],
  ['by day', '20:00', 1, ['19:00', '19:30'], 1.5, '19:00 on 1 to 21:00 on 1'],
])(
  'Reads and moves a template shift from 18:00 %s',
  async (_name, end, lastDay, [from, to], hours, later) => {
    const { company, alter } = signIn('admin');
    const lunch = { ...home, ShiftDetailID: 2, PayType: 'Meal', DayIndexIn: 1, DayIndexOut: 1 };
    const transfer = {
      ShiftDetailID: 3,
      PayType: 'Transfer',
      DayIndexIn: 1,
      ShiftDetailStartDate: at('18:45'),
    };
    const ShiftDetails = [
      { ...lunch, ShiftDetailStartDate: at(from), ShiftDetailEndDate: at(to) },
      transfer,
    ];
    const late = {
      ...home,
      ShiftID: 1,
      DayIndexIn: 1,
      DayIndexOut: lastDay,
      ShiftStartDate: at('18:00'),
      ShiftEndDate: at(end),
    };
    alter('GET_SCHEDULE_TEMPLATE_SHIFTS', (answer) =>
      Object.assign(answer, { Shifts: [{ ...late, ShiftDetails }] }),
    );
    const account = timeAccount(company);
    const templates = await readTemplates(account);
    const stored = templates.find(({ NoOfDays }) => NoOfDays === 7)!;
    const shifts = await readTemplateShifts(account, stored);
    const [piece] = piecesOf(shifts, stored);
    const moved = withPieceMoved(
      piece!,
      { start: laterBy(3600, piece!.start), end: laterBy(3600, piece!.end) },
      1,
      stored,
    );
    const told = `${timeOfDay(moved.ShiftStartDate)} on ${moved.DayIndexIn} to ${timeOfDay(moved.ShiftEndDate)} on ${moved.DayIndexOut}`;
    expect(paidSecondsIn(shifts, stored) / 3600).toEqual(hours);
    expect(told).toEqual(later);
    expect(piece!.transfers).toHaveLength(1);
  },
);

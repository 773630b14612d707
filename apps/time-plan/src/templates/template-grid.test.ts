import { timeAccount } from '@vandrel/time/account';
import { timeOfDay } from '@vandrel/time/clock';
import { signIn } from '@vandrel/time/for-tests';
import { laterBy } from '@vandrel/time/periods';
import type { TemplateShift, TemplateShiftDetail } from '@vandrel/time/schedule';
import { expect, test } from 'vitest';
import { readTemplateShifts, readTemplates, type Template } from '../shifts/template-shift';
import {
  hasValidTemplateSegments,
  paidSecondsIn,
  piecesOf,
  rowDay,
  withDayAndTimesOf,
  withPieceMoved,
} from './template-grid';

const home = { SelectedLLDetailID: 0, SelectedJCDetailID: 0, SelectedLDDetailID: 0 };
const at = (time: string) => `1970-01-01T${time}:00`;
const template = { NoOfDays: 7, ReferenceDate: '2026-03-04T00:00:00' } as Template;
/** Reads text such as "7 22:00", which is a time on day 7 of the template. */
function dayAndTime(text: string) {
  const [day, time] = text.split(' ');
  return { day: Number(day), time: at(time!) };
}
function meal(from: string, to: string): TemplateShiftDetail {
  const start = dayAndTime(from);
  const end = dayAndTime(to);
  return {
    ...home,
    ShiftDetailID: 1,
    PayType: 'Meal',
    DayIndexIn: start.day,
    DayIndexOut: end.day,
    ShiftDetailStartDate: start.time,
    ShiftDetailEndDate: end.time,
  };
}
function shift(from: string, to: string, ...ShiftDetails: TemplateShiftDetail[]): TemplateShift {
  const start = dayAndTime(from);
  const end = dayAndTime(to);
  return {
    ...home,
    ShiftID: 5,
    DayIndexIn: start.day,
    DayIndexOut: end.day,
    ShiftStartDate: start.time,
    ShiftEndDate: end.time,
    ColorCode: '',
    ShiftDetails,
  };
}
/** Returns text such as "7 22:00 – 1 06:00". */
const shiftTimes = (one: TemplateShift) =>
  `${one.DayIndexIn} ${timeOfDay(one.ShiftStartDate)} – ${one.DayIndexOut} ${timeOfDay(one.ShiftEndDate)}`;
const detailTimes = (one: TemplateShiftDetail) =>
  `${one.DayIndexIn} ${timeOfDay(one.ShiftDetailStartDate)} – ${one.DayIndexOut} ${timeOfDay(one.ShiftDetailEndDate)}`;

test.each<{ what: string; one: TemplateShift; rows: string[]; hours: number }>([
  { what: 'by day', one: shift('2 08:00', '2 16:00'), rows: ['2: 02T08:00 02T16:00'], hours: 8 },
  {
    what: 'over midnight',
    one: shift('2 22:00', '3 06:00'),
    rows: ['2: 02T22:00 03T06:00', '3: 01T22:00 02T06:00'],
    hours: 8,
  },
  {
    what: 'over the end of the template',
    one: shift('7 22:00', '1 06:00'),
    rows: ['1: 01T22:00 02T06:00', '7: 02T22:00 03T06:00'],
    hours: 8,
  },
  {
    what: 'until midnight',
    one: shift('1 18:00', '2 00:00'),
    rows: ['1: 02T18:00 03T00:00'],
    hours: 6,
  },
  {
    what: 'with a meal over midnight',
    one: shift('7 22:00', '1 06:00', meal('7 23:30', '1 00:30')),
    rows: ['1: 01T22:00 02T06:00', '7: 02T22:00 03T06:00'],
    hours: 7,
  },
])('A template shift $what is shown in the rows of its days', ({ one, rows, hours }) => {
  const pieces = piecesOf([one], template);
  const shownRows = pieces.map(
    ({ day, start, end }) => `${day}: ${start.slice(8, 16)} ${end.slice(8, 16)}`,
  );
  expect(shownRows.toSorted()).toEqual(rows);
  expect(paidSecondsIn([one], template)).toBe(hours * 3600);
});

test('A night shift in a one-day template lasts until the next repetition', () => {
  const oneDayTemplate = { ...template, NoOfDays: 1 };
  const night = shift('1 22:00', '1 06:00');
  expect(paidSecondsIn([night], oneDayTemplate)).toBe(8 * 3600);
});

const night = shift('7 22:00', '1 06:00', meal('1 02:00', '1 02:30'));
test.each<{
  move: string;
  /** The row with the dragged piece. */
  row: number;
  to: { row: number; start: string; end: string };
  times: string;
  mealTimes: string;
  isValid: boolean;
}>([
  {
    move: 'an hour later',
    row: 7,
    to: { row: 7, start: '02T23:00', end: '03T07:00' },
    times: '7 23:00 – 1 07:00',
    mealTimes: '1 03:00 – 1 03:30',
    isValid: true,
  },
  {
    move: 'by its end, to the row above',
    row: 1,
    to: { row: 7, start: '01T22:00', end: '02T06:00' },
    times: '6 22:00 – 7 06:00',
    mealTimes: '7 02:00 – 7 02:30',
    isValid: true,
  },
  {
    move: 'into the next round',
    row: 7,
    to: { row: 1, start: '02T22:00', end: '03T06:00' },
    times: '1 22:00 – 2 06:00',
    mealTimes: '2 02:00 – 2 02:30',
    isValid: true,
  },
  {
    move: 'stretched in the morning',
    row: 1,
    to: { row: 1, start: '01T22:00', end: '02T08:00' },
    times: '7 22:00 – 1 08:00',
    mealTimes: '1 02:00 – 1 02:30',
    isValid: true,
  },
  {
    move: 'shortened until its meal is outside',
    row: 1,
    to: { row: 1, start: '01T22:00', end: '02T01:00' },
    times: '7 22:00 – 1 01:00',
    mealTimes: '1 02:00 – 1 02:30',
    isValid: false,
  },
])(
  'Dragging a night shift in a template updates its days and times: $move',
  ({ row, to, times, mealTimes, isValid }) => {
    const month = rowDay.slice(0, 8);
    const piece = piecesOf([night], template).find(({ day }) => day === row)!;
    const newPlace = { day: to.row, start: `${month}${to.start}:00`, end: `${month}${to.end}:00` };
    const moved = withPieceMoved(piece, newPlace, template);
    expect(shiftTimes(moved)).toBe(times);
    expect(moved.ShiftDetails.map(detailTimes)).toEqual([mealTimes]);
    expect(hasValidTemplateSegments(moved, template)).toBe(isValid);
  },
);

test('A moved template shift keeps the meal that a colleague has added', () => {
  const current = shift('6 22:00', '7 06:00', meal('6 23:00', '6 23:30'));
  const moved = withDayAndTimesOf(current, shift('7 23:00', '1 07:00'), template);
  expect(shiftTimes(moved)).toBe('7 23:00 – 1 07:00');
  expect(moved.ShiftDetails.map(detailTimes)).toEqual(['1 00:00 – 1 00:30']);
});

test.each<{
  what: string;
  end: string;
  lastDay: number;
  meal: { start: string; end: string };
  hours: number;
  /** The times after moving the shift by an hour. */
  movedTimes: string;
}>([
  {
    what: 'until midnight, by the number of its own day',
    end: '00:00',
    lastDay: 1,
    meal: { start: '21:00', end: '21:30' },
    hours: 5.5,
    movedTimes: '1 19:00 – 2 01:00',
  },
  {
    what: 'until midnight, by the number of the next day',
    end: '00:00',
    lastDay: 2,
    meal: { start: '21:00', end: '21:30' },
    hours: 5.5,
    movedTimes: '1 19:00 – 2 01:00',
  },
  {
    what: 'until midnight, with a meal at its end',
    end: '00:00',
    lastDay: 1,
    meal: { start: '23:30', end: '00:00' },
    hours: 5.5,
    movedTimes: '1 19:00 – 2 01:00',
  },
  {
    what: 'over midnight, by the number of its own day',
    end: '02:00',
    lastDay: 1,
    meal: { start: '23:30', end: '00:30' },
    hours: 7,
    movedTimes: '1 19:00 – 2 03:00',
  },
  {
    what: 'by day',
    end: '20:00',
    lastDay: 1,
    meal: { start: '19:00', end: '19:30' },
    hours: 1.5,
    movedTimes: '1 19:00 – 1 21:00',
  },
])(
  'Reads and moves a template shift from 18:00 $what',
  async ({ end, lastDay, meal: { start: mealStart, end: mealEnd }, hours, movedTimes }) => {
    const { company, alter } = signIn('admin');
    const lunch = { ...home, ShiftDetailID: 2, PayType: 'Meal', DayIndexIn: 1, DayIndexOut: 1 };
    const transfer = {
      ShiftDetailID: 3,
      PayType: 'Transfer',
      DayIndexIn: 1,
      ShiftDetailStartDate: at('18:45'),
    };
    const ShiftDetails = [
      { ...lunch, ShiftDetailStartDate: at(mealStart), ShiftDetailEndDate: at(mealEnd) },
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
    const weeklyTemplate = templates.find(({ NoOfDays }) => NoOfDays === 7)!;
    const shifts = await readTemplateShifts(account, weeklyTemplate);
    const [piece] = piecesOf(shifts, weeklyTemplate);
    const newPlace = {
      day: 1,
      start: laterBy(3600, piece!.start),
      end: laterBy(3600, piece!.end),
    };
    const moved = withPieceMoved(piece!, newPlace, weeklyTemplate);
    expect(paidSecondsIn(shifts, weeklyTemplate) / 3600).toEqual(hours);
    expect(shiftTimes(moved)).toEqual(movedTimes);
    expect(piece!.transfers).toHaveLength(1);
  },
);

import { expect, test } from 'vitest';
import { CalendarDate } from './calendar-date';

test.each([
  new Date(2024, 1, 29, 23, 59),
  new Date(2024, 0, 1),
  CalendarDate.getEOT().getDate(),
  new CalendarDate(33, 4, 3).getDate(),
])('%s is the same day both ways', (date) => {
  const day = CalendarDate.from(date);
  expect(day.getDate().toDateString()).toBe(date.toDateString());
  expect(JSON.parse(JSON.stringify(day))).toEqual({
    ns: 'com.vandrel.framework.dto.CalendarDate',
    year: date.getFullYear(),
    month: date.getMonth() + 1,
    date: date.getDate(),
  });
});

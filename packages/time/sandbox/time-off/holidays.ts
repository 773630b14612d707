import { addDays, type Day, weekdayOf, yearOf } from '@vandrel/core/day';
import type { Localized } from '../handlers';

const monday = 1;
const thursday = 4;

/** The first day with this weekday, on this day or later. */
const firstWeekdayFrom = (day: Day, weekday: number): Day =>
  addDays(day, (weekday - weekdayOf(day) + 7) % 7);
const thanksgivingOf = (year: number): Day =>
  addDays(firstWeekdayFrom(`${year}-11-01`, thursday), 21);
const holidaysOf = (year: number): { day: Day; name: Localized }[] => [
  { day: `${year}-01-01`, name: { en: 'New Year’s Day', es: 'Año Nuevo' } },
  {
    day: addDays(firstWeekdayFrom(`${year}-06-01`, monday), -7),
    name: { en: 'Memorial Day', es: 'Día de los Caídos' },
  },
  { day: `${year}-07-04`, name: { en: 'Independence Day', es: 'Día de la Independencia' } },
  {
    day: firstWeekdayFrom(`${year}-09-01`, monday),
    name: { en: 'Labor Day', es: 'Día del Trabajo' },
  },
  { day: thanksgivingOf(year), name: { en: 'Thanksgiving', es: 'Día de Acción de Gracias' } },
  { day: `${year}-12-25`, name: { en: 'Christmas Day', es: 'Navidad' } },
];
/** The days on which the bakery needs all employees. */
const blackoutDaysOf = (year: number): Day[] => [
  `${year}-02-13`,
  `${year}-02-14`,
  addDays(thanksgivingOf(year), -1),
  `${year}-12-23`,
  `${year}-12-24`,
];

const yearsOf = (from: Day, to: Day) => {
  const firstYear = yearOf(from);
  return Array.from({ length: yearOf(to) - firstYear + 1 }, (_, index) => firstYear + index);
};

export const blackoutDaysBetween = (from: Day, to: Day): Day[] =>
  yearsOf(from, to)
    .flatMap(blackoutDaysOf)
    .filter((day) => from <= day && day <= to);
export const holidaysBetween = (from: Day, to: Day): { day: Day; name: Localized }[] =>
  yearsOf(from, to)
    .flatMap(holidaysOf)
    .filter(({ day }) => from <= day && day <= to);

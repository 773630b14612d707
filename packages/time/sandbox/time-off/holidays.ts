import { addDays, type Day, weekdayOf, yearOf } from '@vandrel/core/day';
import type { Localized } from '../handlers';

/** Returns a day such as the fourth Thursday of a month. November is 11. */
const nth = (year: number, month: number, weekday: number, count: number): Day => {
  const first = `${year}-${`${month}`.padStart(2, '0')}-01`;
  return addDays(first, ((weekday - weekdayOf(first) + 7) % 7) + 7 * (count - 1));
};
const holidaysOf = (year: number): { day: Day; name: Localized }[] => [
  { day: `${year}-01-01`, name: { en: 'New Year’s Day', es: 'Año Nuevo' } },
  { day: addDays(nth(year, 6, 1, 1), -7), name: { en: 'Memorial Day', es: 'Día de los Caídos' } },
  { day: `${year}-07-04`, name: { en: 'Independence Day', es: 'Día de la Independencia' } },
  { day: nth(year, 9, 1, 1), name: { en: 'Labor Day', es: 'Día del Trabajo' } },
  { day: nth(year, 11, 4, 4), name: { en: 'Thanksgiving', es: 'Día de Acción de Gracias' } },
  { day: `${year}-12-25`, name: { en: 'Christmas Day', es: 'Navidad' } },
];
/** The days on which the bakery needs all employees. */
const blackoutOf = (year: number): Day[] => [
  `${year}-02-13`,
  `${year}-02-14`,
  addDays(nth(year, 11, 4, 4), -1),
  `${year}-12-23`,
  `${year}-12-24`,
];

const yearsOf = (from: Day, to: Day) => {
  const first = yearOf(from);
  return Array.from({ length: yearOf(to) - first + 1 }, (_, index) => first + index);
};

export const blackoutDays = (from: Day, to: Day): Day[] =>
  yearsOf(from, to)
    .flatMap(blackoutOf)
    .filter((day) => from <= day && day <= to);
export const holidays = (from: Day, to: Day): { day: Day; name: Localized }[] =>
  yearsOf(from, to)
    .flatMap(holidaysOf)
    .filter(({ day }) => from <= day && day <= to);

import type { LocaleService } from '@vandrel/framework/locale';
import { upperFirst } from 'es-toolkit';
import { dateTypes } from '../shared/codes';
import { shownDay } from '../shared/days';
import type { UpcomingDate } from '../shared/records';
import type { Key } from './texts/en';

const closings: Readonly<Record<string, Key>> = {
  'true true': 'taxes.dates.bothClosed',
  'true false': 'taxes.dates.banksClosed',
  'false true': 'taxes.dates.vandrelClosed',
};
const deadlines: Readonly<Record<string, Key>> = {
  [dateTypes.quarter]: 'taxes.dates.quarterDeadline',
  [dateTypes.otl]: 'taxes.dates.otlDeadline',
};

/**
 * Returns the text for a date. For names that aren't known, it describes only the type of the date.
 */
export function describeUpcomingDate(
  date: UpcomingDate,
  { has, text }: Pick<LocaleService, 'has' | 'text'>,
): string {
  const { name, dateType = '', actualDate, isBankHoliday = false, isVandrelHoliday = false } = date;
  const key = `taxes.date.${name}`;
  const label = has(key) ? text(key) : '';
  const deadline = deadlines[dateType];
  if (deadline) return upperFirst(`${label} ${text(deadline)}`.trim());
  const closed = dateType === dateTypes.holiday && closings[`${isBankHoliday} ${isVandrelHoliday}`];
  if (!closed) return label;
  return upperFirst(
    `${label}${shownDay(date) === actualDate ? '' : text('taxes.dates.observed')}${text(closed)}`.replace(
      /^[ :]+/,
      '',
    ),
  );
}

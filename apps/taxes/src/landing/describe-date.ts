import type { LocaleService } from '@vandrel/framework/locale';
import { upperFirst } from 'es-toolkit';
import { dateTypes } from '../shared/codes';
import { shownDay } from '../shared/days';
import type { UpcomingDate } from '../shared/records';
import type { Key } from './texts/en';

/** Returns the text that says whether banks and the firm's offices are closed on that day. */
function closedKeyOf({ isBankHoliday, isVandrelHoliday }: UpcomingDate): Key | undefined {
  if (isBankHoliday) return isVandrelHoliday ? 'taxes.dates.bothClosed' : 'taxes.dates.banksClosed';
  return isVandrelHoliday ? 'taxes.dates.vandrelClosed' : undefined;
}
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
  const { name, dateType = '', actualDate } = date;
  const key = `taxes.date.${name}`;
  const label = has(key) ? text(key) : '';
  const deadline = deadlines[dateType];
  if (deadline) return upperFirst(`${label} ${text(deadline)}`.trim());
  const closedKey = dateType === dateTypes.holiday ? closedKeyOf(date) : undefined;
  if (!closedKey) return label;
  const observed = shownDay(date) === actualDate ? '' : text('taxes.dates.observed');
  const description = `${label}${observed}${text(closedKey)}`;
  // Without a label, the text begins with the separator.
  return upperFirst(description.replace(/^[ :]+/, ''));
}

import type { LocaleService } from '@vandrel/framework/locale';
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

/** What a day is for. Of one that the service has added since nothing is known but the day. */
export function describeUpcomingDate(date: UpcomingDate, { has, text }: Pick<LocaleService, 'has' | 'text'>): string {
  const { name, dateType = '', actualDate, isBankHoliday = false, isVandrelHoliday = false } = date;
  const label = `taxes.date.${name}`;
  if (!has(label)) return '';
  if (dateType === dateTypes.holiday) {
    const closed = closings[`${isBankHoliday} ${isVandrelHoliday}`];
    if (!closed) return text(label);
    return `${text(label)}${shownDay(date) === actualDate ? '' : text('taxes.dates.observed')}${text(closed)}`;
  }
  const deadline = deadlines[dateType];
  return deadline ? `${text(label)} ${text(deadline)}` : text(label);
}

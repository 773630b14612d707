import { type Day, isDay } from '@vandrel/core/day';
import { dateFormat, dates } from '@vandrel/framework/kit/dates';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import type { TaxIdentification } from '@vandrel/people/records';
import { differenceInYears, parseISO } from 'date-fns';
import { noValueText } from '../person/no-value-text';

/**
 * Shows a value that not everybody may see. `null` is drawn as a hidden value, and `undefined` as a
 * missing one. An empty text means that the user may not know whether there is a value.
 */
export const TextOrDots = ({ text }: { text: string | null | undefined }) =>
  text === null ? <HiddenValue /> : (text ?? noValueText);

/** Formats a tax number. The service may have replaced some digits by asterisks. */
export function taxIdText({ type, id }: TaxIdentification): string | null {
  if (!id) return id;
  const signs = id.replace(/[^\d*]/g, '').replaceAll('*', '•');
  if (signs.length !== 9) return id;
  return isCompanyTaxIdType(type)
    ? `${signs.slice(0, 2)}-${signs.slice(2)}`
    : `${signs.slice(0, 3)}-${signs.slice(3, 5)}-${signs.slice(5)}`;
}
export const isCompanyTaxIdType = (type: string | undefined) => type?.toUpperCase() === 'FEIN';

/** Returns the birthday, without the year if the service hides it. */
export const birthdayText = (day: Day) =>
  isDay(day) ? dates.day(day) : (yearlessText(day) ?? day.replaceAll('*', '•'));
function yearlessText(day: Day): string | undefined {
  const [, monthAndDay] = /-(\d\d-\d\d)$/.exec(day) ?? [];
  if (!monthAndDay) return undefined;
  const format = dateFormat({ month: 'long', day: 'numeric', timeZone: 'UTC' });
  return format.format(new Date(`2000-${monthAndDay}T00:00Z`));
}
export function ageText(birthday: Day | null | undefined): string {
  if (!birthday || !isDay(birthday)) return noValueText;
  return `${differenceInYears(new Date(), parseISO(birthday))}`;
}

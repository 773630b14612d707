import { type Day, isDay } from '@vandrel/core/day';
import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { dateFormat, dates } from '@vandrel/framework/kit/dates';
import { Secret } from '@vandrel/framework/kit/secret';
import type { TaxIdentification } from '@vandrel/people/records';
import { differenceInYears, parseISO } from 'date-fns';
import { NOTHING } from '../person/nothing';

interface GuardedProps {
  text: string | undefined;
  access: ComponentPermissions;
  /** For those who may see a part of it. */
  part?: string;
}

/** What only some may see. That there is nothing is no secret, unless they may not know of it at all. */
export const Guarded = ({ text, access, part }: GuardedProps) =>
  !text && access.visible ? NOTHING : <Secret text={text} access={access} part={part} />;

/** The service may have put asterisks in place of some digits. */
export function taxIdText({ type, id }: TaxIdentification): string {
  const signs = id.replace(/[^\d*]/g, '').replaceAll('*', '•');
  if (signs.length !== 9) return id;
  return isFederal(type) ? `${signs.slice(0, 2)}-${signs.slice(2)}` : `${signs.slice(0, 3)}-${signs.slice(3, 5)}-${signs.slice(5)}`;
}
export const isFederal = (type: string | undefined) => type?.toUpperCase() === 'FEIN';
export const lastDigitsOf = (id: string) => id.replace(/\d(?=(\D*\d){4})/g, '•');

/** As much of it as the service says. */
export const birthdayText = (day: Day) => (isDay(day) ? dates.day(day) : (yearlessText(day) ?? day.replaceAll('*', '•')));
/** For those who may not see how old somebody is. */
export function yearlessText(day: Day): string | undefined {
  const [, monthAndDay] = /-(\d\d-\d\d)$/.exec(day) ?? [];
  return monthAndDay && dateFormat({ month: 'long', day: 'numeric', timeZone: 'UTC' }).format(new Date(`2000-${monthAndDay}T00:00Z`));
}
export const ageText = (birthday: Day | undefined): string =>
  birthday && isDay(birthday) ? `${differenceInYears(new Date(), parseISO(birthday))}` : NOTHING;

import { standardFormatName } from '@vandrel/core/person-name';
import { compact, upperFirst } from 'es-toolkit';
import type { Beneficiary, EmployeeOverview } from '../../shared/account-records';

export const levels = ['primary', 'secondary'] as const;
export type Level = (typeof levels)[number];

export const nothing = '--';

const allocationAt = ({ allocations = [] }: Beneficiary, level: Level) => allocations.find((allocation) => allocation.level === level);

/** Whoever gets a share. */
export const beneficiariesIn = ({ beneficiaries = [] }: EmployeeOverview): Beneficiary[] =>
  Object.values(beneficiaries).filter((one) => levels.some((level) => allocationAt(one, level)));
/** Whoever is named at both levels is in both lists. */
export const ofLevel = (all: readonly Beneficiary[], level: Level) => all.filter((one) => allocationAt(one, level));
export const shareText = (one: Beneficiary, level: Level): string => `${allocationAt(one, level)?.percentageAllocation ?? 0}%`;
export const nameOf = ({ givenName, surname }: Beneficiary): string => standardFormatName(givenName, surname);
export const relationshipOf = ({ relationshipToEmployee }: Beneficiary): string =>
  relationshipToEmployee ? upperFirst(relationshipToEmployee) : nothing;

/** Nothing of a number that isn’t whole. */
export function lastFourDigits({ ssn = '' }: Beneficiary): string | undefined {
  const digits = `${ssn}`;
  return digits.length === 9 ? digits.slice(-4) : undefined;
}

/** The street, then the town; nothing of an address that nobody could write to. */
export function addressLines({ street, secondaryStreet, city, stateAbbrv, zipCode }: Beneficiary['address'] = {}): string[] {
  if (!street || !city || !stateAbbrv || !zipCode) return [nothing];
  return [compact([street, secondaryStreet]).join(', '), [city, stateAbbrv, `${zipCode}`.replace(/^(\d{5})(\d{4})$/, '$1-$2')].join(', ')];
}

import { standardFormatName } from '@vandrel/core/person-name';
import { compact, upperFirst } from 'es-toolkit';
import type { Beneficiary, EmployeeOverview } from '../../shared/account-records';

const levels = ['primary', 'secondary'] as const;
/** Undefined if the service sends no share, or an unknown level. */
export type Level = (typeof levels)[number] | undefined;

export const emptyText = '--';

const allocationAt = ({ allocations = [] }: Beneficiary, level: Level) =>
  allocations.find((allocation) => allocation.level === level);

export const beneficiariesIn = ({ beneficiaries = [] }: EmployeeOverview): Beneficiary[] =>
  Object.values(beneficiaries);

export interface BeneficiaryGroup {
  level: Level;
  beneficiaries: readonly Beneficiary[];
}
/**
 * Groups the beneficiaries by level, without empty groups. A beneficiary with two levels is in both
 * groups.
 */
export function groupByLevel(beneficiaries: readonly Beneficiary[]): BeneficiaryGroup[] {
  const groups = [...levels, undefined].map((level) => ({
    level,
    beneficiaries: beneficiaries.filter((beneficiary) => isAt(beneficiary, level)),
  }));
  return groups.filter((group) => group.beneficiaries.length > 0);
}
function isAt(beneficiary: Beneficiary, level: Level): boolean {
  if (level) return allocationAt(beneficiary, level) !== undefined;
  return !levels.some((knownLevel) => allocationAt(beneficiary, knownLevel));
}

export const shareText = (beneficiary: Beneficiary, level: Level): string =>
  level ? `${allocationAt(beneficiary, level)?.percentageAllocation ?? 0}%` : emptyText;
export const nameOf = ({ givenName, surname }: Beneficiary): string =>
  standardFormatName(givenName, surname);
export const relationshipOf = ({ relationshipToEmployee }: Beneficiary): string =>
  relationshipToEmployee ? upperFirst(relationshipToEmployee) : emptyText;

/** Returns undefined if the number is incomplete. */
export function lastFourDigits({ ssn = '' }: Beneficiary): string | undefined {
  const digits = `${ssn}`;
  return digits.length === 9 ? digits.slice(-4) : undefined;
}

/** Returns the street, then the city. An incomplete address isn't shown. */
export function addressLines({
  street,
  secondaryStreet,
  city,
  stateAbbrv,
  zipCode,
}: Beneficiary['address'] = {}): string[] {
  if (!street || !city || !stateAbbrv || !zipCode) return [emptyText];
  const formattedZipCode = `${zipCode}`.replace(/^(\d{5})(\d{4})$/, '$1-$2');
  return [
    compact([street, secondaryStreet]).join(', '),
    [city, stateAbbrv, formattedZipCode].join(', '),
  ];
}

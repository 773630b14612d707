/*
 * Makes up the beneficiaries of an account from fixed sample rows. Rows written for one particular
 * employee come first; otherwise the employee number picks a list, so that the same employee gets
 * the same people each time. Each row is then completed with default values, and sensitive fields
 * are removed at the end if asked.
 */
import { addDays } from '@vandrel/core/day';
import { omit } from 'es-toolkit';
import type { Beneficiary } from '../../src/shared/account-records';
import type { Account } from './account';

/**
 * A field that is left out gets its default, if there is one. A field set to undefined stays
 * empty.
 */
interface Row extends Partial<Omit<Beneficiary, 'allocations'>> {
  /** The percentages that the beneficiary gets. */
  levels: Partial<Record<'primary' | 'secondary', number>>;
}

const home = {
  street: '418 Orchard Avenue',
  secondaryStreet: 'Apt 3',
  city: 'Columbus',
  stateAbbrv: 'OH',
  zipCode: '43215',
};
/**
 * The beneficiaries of Marisol Alvarez. One is both primary and contingent, and one has hardly any
 * data.
 */
const rowsByWeid: Readonly<Record<string, readonly Row[]>> = {
  W1000: [
    {
      givenName: 'Rafael',
      relationshipToEmployee: 'spouse',
      levels: { primary: 60 },
      ssn: '987653301',
      email: 'rafael.alvarez@example.com',
      telephone: '6145550171',
      address: home,
    },
    {
      givenName: 'Lucía',
      relationshipToEmployee: 'child',
      levels: { primary: 40, secondary: 50 },
      ssn: '987653302',
      dateOfBirth: '2004-02-29',
      address: home,
    },
    {
      givenName: 'Teodoro',
      relationshipToEmployee: 'child',
      levels: { secondary: 25 },
      ssn: 98765330,
      dateOfBirth: '2009-11-30',
      address: { ...home, zipCode: undefined },
    },
    { givenName: 'Pilar', surname: undefined, levels: { secondary: 25 } },
  ],
};
/**
 * The position matters: employee 1004 gets the list at index 2, as 1004 % 3 is 2. Adding or moving
 * a list changes the beneficiaries of other employees.
 */
const usualRowLists: readonly (readonly Row[])[] = [
  [],
  [
    {
      givenName: 'Robin',
      relationshipToEmployee: 'spouse',
      levels: { primary: 100 },
      ssn: '987654401',
      address: home,
    },
  ],
  [
    {
      givenName: 'Sam',
      relationshipToEmployee: 'parent',
      levels: { primary: 50 },
      telephone: '6145550119',
    },
    { givenName: 'Alex', relationshipToEmployee: 'sibling', levels: { primary: 50 } },
  ],
];

/**
 * Returns the beneficiaries. With `isHidden`, birth dates and tax numbers are left out, as for
 * users who may only view them.
 */
export function beneficiariesOf(
  { standing, employeeNumber, isOpen }: Account,
  isHidden: boolean,
): Beneficiary[] {
  // An account that isn't open gets none of these, but rows written for its employee still apply.
  const usualRows = isOpen ? usualRowLists[employeeNumber % usualRowLists.length]! : [];
  const rows = rowsByWeid[standing.weid ?? ''] ?? usualRows;
  return rows.map(({ levels, ...row }, index) => {
    // The row is spread last so that it overrides the defaults. The default birth dates are 400
    // days apart, so the second beneficiary gets 1976-07-18.
    const beneficiary: Beneficiary = {
      beneficiaryId: `${employeeNumber}-${index + 1}`,
      surname: standing.details.lastName,
      allocations: Object.entries(levels).map(([level, percentageAllocation]) => ({
        level: level as 'primary' | 'secondary',
        percentageAllocation,
      })),
      dateOfBirth: addDays('1975-06-14', index * 400),
      ...row,
    };
    // Removing fields after the merge also takes out the default birth date.
    return isHidden ? omit(beneficiary, ['ssn', 'dateOfBirth']) : beneficiary;
  });
}

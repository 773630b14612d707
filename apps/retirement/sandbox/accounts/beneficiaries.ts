import { addDays } from '@vandrel/core/day';
import { omit } from 'es-toolkit';
import type { Beneficiary } from '../../src/shared/account-records';
import type { Account } from './account';

type Row = [
  givenName: string,
  relationship: string | undefined,
  levels: Partial<Record<'primary' | 'secondary', number>>,
  more?: Partial<Beneficiary>,
];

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
const known: Readonly<Record<string, readonly Row[]>> = {
  W1000: [
    [
      'Rafael',
      'spouse',
      { primary: 60 },
      {
        ssn: '987653301',
        email: 'rafael.alvarez@example.com',
        telephone: '6145550171',
        address: home,
      },
    ],
    [
      'Lucía',
      'child',
      { primary: 40, secondary: 50 },
      { ssn: '987653302', dateOfBirth: '2004-02-29', address: home },
    ],
    [
      'Teodoro',
      'child',
      { secondary: 25 },
      { ssn: 98765330, dateOfBirth: '2009-11-30', address: { ...home, zipCode: undefined } },
    ],
    ['Pilar', undefined, { secondary: 25 }, { surname: undefined }],
  ],
};
const usual: readonly (readonly Row[])[] = [
  [],
  [['Robin', 'spouse', { primary: 100 }, { ssn: '987654401', address: home }]],
  [
    ['Sam', 'parent', { primary: 50 }, { telephone: '6145550119' }],
    ['Alex', 'sibling', { primary: 50 }, {}],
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
  const rows = known[standing.weid ?? ''] ?? (isOpen ? usual[employeeNumber % usual.length]! : []);
  return rows.map(([givenName, relationshipToEmployee, levels, more], index) => {
    const beneficiary: Beneficiary = {
      beneficiaryId: `${employeeNumber}-${index + 1}`,
      givenName,
      surname: standing.details.lastName,
      relationshipToEmployee,
      allocations: Object.entries(levels).map(([level, percentageAllocation]) => ({
        level: level as 'primary' | 'secondary',
        percentageAllocation,
      })),
      dateOfBirth: addDays('1975-06-14', index * 400),
      ...more,
    };
    return isHidden ? omit(beneficiary, ['ssn', 'dateOfBirth']) : beneficiary;
  });
}

import { expect, test } from 'vitest';
import type { Beneficiary } from '../../shared/account-records';
import {
  addressLines,
  beneficiariesIn,
  groupByLevel,
  lastFourDigits,
  relationshipOf,
  shareText,
} from './beneficiaries';

const ana: Beneficiary = {
  beneficiaryId: 'ana',
  relationshipToEmployee: 'sister',
  allocations: [
    { level: 'primary', percentageAllocation: 60 },
    { level: 'secondary', percentageAllocation: 25 },
  ],
};
const eva: Beneficiary = { beneficiaryId: 'eva', allocations: [{ level: 'secondary' }] };

test('A beneficiary who is named at both levels has a share at each', () => {
  const listed = groupByLevel([ana, eva]).map(({ level, beneficiaries }) =>
    beneficiaries.map((one) => `${relationshipOf(one)} ${shareText(one, level)}`),
  );
  expect(listed).toEqual([['Sister 60%'], ['Sister 25%', '-- 0%']]);
});

test('Every beneficiary is listed, even with an unknown level or without a share', () => {
  const others = [
    { beneficiaryId: 'noShare' },
    { beneficiaryId: 'otherLevel', allocations: [{ level: 'CONTINGENT' as never }] },
  ];
  expect(groupByLevel([...others, ana])).toEqual([
    { level: 'primary', beneficiaries: [ana] },
    { level: 'secondary', beneficiaries: [ana] },
    { level: undefined, beneficiaries: others },
  ]);
  expect(groupByLevel([])).toEqual([]);
});

test('Beneficiaries can be read from a list or from an object', () => {
  expect(beneficiariesIn({ beneficiaries: { first: ana, second: eva } })).toEqual([ana, eva]);
  expect(beneficiariesIn({ beneficiaries: [ana] })).toEqual([ana]);
  expect(beneficiariesIn({})).toEqual([]);
});

test.each([
  ['123456789', '6789'],
  [123456789, '6789'],
  // The number started with a zero, which was lost.
  [12345678, undefined],
  [undefined, undefined],
])('Of the tax ID %s, only the last digits are shown: %s', (ssn, shown) => {
  expect(lastFourDigits({ beneficiaryId: 'ana', ssn })).toBe(shown);
});

const home = { street: '4 Elm St', city: 'Dayton', stateAbbrv: 'OH', zipCode: '45402' };
test.each([
  [home, ['4 Elm St', 'Dayton, OH, 45402']],
  [
    { ...home, secondaryStreet: 'Apt 2', zipCode: '454021234' },
    ['4 Elm St, Apt 2', 'Dayton, OH, 45402-1234'],
  ],
  [{ ...home, zipCode: '' }, ['--']],
  [undefined, ['--']],
])('An address is shown only if it is complete: %o', (address, lines) => {
  expect(addressLines(address)).toEqual(lines);
});

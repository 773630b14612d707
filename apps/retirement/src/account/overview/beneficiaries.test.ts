import { expect, test } from 'vitest';
import type { Beneficiary } from '../../shared/account-records';
import { addressLines, beneficiariesIn, byLevel, lastFourDigits, relationshipOf, shareText } from './beneficiaries';

const ana: Beneficiary = {
  beneficiaryId: 'ana',
  relationshipToEmployee: 'sister',
  allocations: [
    { level: 'primary', percentageAllocation: 60 },
    { level: 'secondary', percentageAllocation: 25 },
  ],
};
const eva: Beneficiary = { beneficiaryId: 'eva', allocations: [{ level: 'secondary' }] };

test('whoever is named at both levels has the share of each', () => {
  const listed = byLevel([ana, eva]).map(([level, named]) => named.map((one) => `${relationshipOf(one)} ${shareText(one, level)}`));
  expect(listed).toEqual([['Sister 60%'], ['Sister 25%', '-- 0%']]);
});

test('nobody who is named is left out, though the service has other words for shares and levels', () => {
  const others = [{ beneficiaryId: 'noShare' }, { beneficiaryId: 'otherLevel', allocations: [{ level: 'CONTINGENT' as never }] }];
  expect(byLevel([...others, ana])).toEqual([
    ['primary', [ana]],
    ['secondary', [ana]],
    [undefined, others],
  ]);
  expect(byLevel([])).toEqual([]);
});

test('beneficiaries come in a list, or each under a name of its own', () => {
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
])('of the identification number %s no more than %s shows', (ssn, shown) => {
  expect(lastFourDigits({ beneficiaryId: 'ana', ssn })).toBe(shown);
});

const home = { street: '4 Elm St', city: 'Dayton', stateAbbrv: 'OH', zipCode: '45402' };
test.each([
  [home, ['4 Elm St', 'Dayton, OH, 45402']],
  [{ ...home, secondaryStreet: 'Apt 2', zipCode: '454021234' }, ['4 Elm St, Apt 2', 'Dayton, OH, 45402-1234']],
  [{ ...home, zipCode: '' }, ['--']],
  [undefined, ['--']],
])('an address is whole or not shown: %o', (address, lines) => {
  expect(addressLines(address)).toEqual(lines);
});

import { expect, test } from 'vitest';
import { type BankRow, bankPatch, bankRow, sitePatch } from './bank-row';

const site = (id: string, more = {}) => ({
  id,
  locationCode: 'Z',
  streetAddress: '1 Main Street',
  city: 'Dayton',
  state: 'OH',
  zipCode: '45402',
  ...more,
});
const loadedBank = bankRow({
  id: 'B1',
  bankName: 'Two Rivers',
  routingNumber: '042000013',
  // The service chooses these keys, and may skip numbers.
  bankSitesMap: {
    0: site('S1'),
    7: site('S2', { streetAddress: '2 High Street', zipCode: '454021234' }),
  },
});
const withSites = (...address: BankRow['address']): BankRow => ({ ...loadedBank, address });
const [first, second] = loadedBank.address as [BankRow['address'][0], BankRow['address'][0]];

test.each([
  ['ABCDEFGHIJKL', 'ABCD'],
  ['56-1/410', ''],
  ['1/410', ''],
  ['MA 53-1/110', 'MA '],
  ['TX 32-2/1110', 'TX '],
])(
  'Reads the text before the numbers of the routing fraction "%s" as "%s"',
  (fractionFormNumber, prefix) => {
    expect(bankRow({ id: 'B', fractionFormNumber }).cityStatePrefix).toBe(prefix);
  },
);

test.each<[what: string, edited: BankRow, patch: object[]]>([
  ['nothing changes', withSites(first, { ...second, zipCode: '45402-1234' }), []],
  [
    'one field changes',
    withSites(first, { ...second, city: 'Troy' }),
    [{ op: 'add', path: '/bankSitesMap/S2/city', value: 'Troy' }],
  ],
  [
    'a field is emptied',
    withSites({ ...first, city: '' }),
    [{ op: 'add', path: '/bankSitesMap/S1/city', value: '' }],
  ],
  [
    'a site is new',
    withSites(first, {
      ...site('', { streetAddress: '3 Low Street', zipCode: '45402 1234' }),
      correlationId: 'C1',
    }),
    [
      {
        op: 'add',
        path: '/bankSitesMap/C1',
        value: expect.objectContaining({ correlationId: 'C1', zipCode: '45402-1234' }),
      },
    ],
  ],
])('Saving a bank sends only the changes when %s', (_, edited, patch) => {
  expect(sitePatch(loadedBank, edited)).toEqual(patch);
});

test('Saving a bank keeps a colleague’s changes, adds no address twice, and fails if an address is gone', () => {
  const added = { ...site('', { streetAddress: '3 Low Street' }), correlationId: 'C1' };
  const present = {
    ...loadedBank,
    bankName: 'Three Rivers',
    address: [{ ...first, city: 'Troy' }, second, { ...added, id: 'S3' }],
  };
  const edited = {
    ...withSites(first, { ...second, city: 'Lima' }, added),
    bankName: 'Three Rivers',
  };
  expect(bankPatch(present, loadedBank, edited)).toEqual([
    { op: 'add', path: '/bankSitesMap/S2/city', value: 'Lima' },
  ]);
  expect(() => bankPatch({ ...present, address: [first] }, loadedBank, edited)).toThrow();
});

import type { AdjustmentSnapshot } from '@vandrel/time/person-adjustments';
import { expect, test } from 'vitest';
import { differencesOf } from './history';

const shop = {
  OrdinalPosition: 2,
  LLID: 2,
  LLDetailID: 21,
  DetailCode: '21',
  DetailName: 'Shop',
  IsUnassigned: false,
};
const miles: AdjustmentSnapshot = {
  PayAdjustment: { UseFormula: true },
  Unit: 10,
  PayPerUnit: 0.725,
  Amount: 7.25,
  LaborLevels: [shop],
};
const bonus: AdjustmentSnapshot = {
  PayAdjustment: { UseFormula: false },
  Unit: 50,
  PayPerUnit: null,
  Amount: 50,
  LaborLevels: [shop],
};
const none: AdjustmentSnapshot = {
  PayAdjustment: null,
  Unit: null,
  PayPerUnit: null,
  Amount: null,
  LaborLevels: [],
};
const options = { canSeeRates: true, unassigned: 'Unassigned', dayOf: (day: string) => day };
const hidden = { PayPerUnit: null, Amount: null };

test.each<[what: string, before: AdjustmentSnapshot, after: AdjustmentSnapshot, shown: string[]]>([
  [
    'units entered',
    none,
    miles,
    ['unit – 10.00', 'rate – $0.725', 'total – $7.25', 'organization – Shop'],
  ],
  ['an amount entered', none, bonus, ['total – $50.00', 'organization – Shop']],
  ['an amount deleted', bonus, none, ['total $50.00 –', 'organization Shop –']],
  [
    'more units',
    miles,
    { ...miles, Unit: 12, Amount: 8.7 },
    ['unit 10.00 12.00', 'total $7.25 $8.70'],
  ],
  [
    'more units, with hidden amounts',
    { ...miles, ...hidden },
    { ...miles, ...hidden, Unit: 12 },
    ['unit 10.00 12.00'],
  ],
  [
    'an adjustment entered, with hidden amounts',
    none,
    { ...bonus, Amount: null, Unit: null },
    ['total – null', 'organization – Shop'],
  ],
  ['another type', miles, bonus, ['unit 10.00 –', 'rate $0.725 –', 'total $7.25 $50.00']],
  [
    'no department any more',
    bonus,
    { ...bonus, LaborLevels: [{ ...shop, IsUnassigned: true }] },
    ['organization Shop Unassigned'],
  ],
])('The history of a change shows %s', (_, before, after, shown) => {
  const differences = differencesOf(before, after, options);
  expect(differences.map((one) => `${one.field} ${one.before} ${one.after}`)).toEqual(shown);
});

test('The history hides rates and calculated totals from a user who can’t see rates', () => {
  const rates = (before: AdjustmentSnapshot, after: AdjustmentSnapshot) =>
    differencesOf(before, after, { ...options, canSeeRates: false }).filter(
      ({ field }) => field === 'rate' || field === 'total',
    );
  expect(rates(none, miles)).toEqual([
    { field: 'rate', before: '–', after: null },
    { field: 'total', before: '–', after: null },
  ]);
  expect(rates(miles, { ...miles, PayPerUnit: 0.7 })).toEqual([]);
});

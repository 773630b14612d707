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
const noAdjustment: AdjustmentSnapshot = {
  PayAdjustment: null,
  Unit: null,
  PayPerUnit: null,
  Amount: null,
  LaborLevels: [],
};
const options = { canSeeRates: true, unassigned: 'Unassigned', dayOf: (day: string) => day };
const hiddenAmounts = { PayPerUnit: null, Amount: null };

test.each<{
  what: string;
  before: AdjustmentSnapshot;
  after: AdjustmentSnapshot;
  differences: string[];
}>([
  {
    what: 'units entered',
    before: noAdjustment,
    after: miles,
    differences: ['unit – 10.00', 'rate – $0.725', 'total – $7.25', 'organization – Shop'],
  },
  {
    what: 'an amount entered',
    before: noAdjustment,
    after: bonus,
    differences: ['total – $50.00', 'organization – Shop'],
  },
  {
    what: 'an amount deleted',
    before: bonus,
    after: noAdjustment,
    differences: ['total $50.00 –', 'organization Shop –'],
  },
  {
    what: 'more units',
    before: miles,
    after: { ...miles, Unit: 12, Amount: 8.7 },
    differences: ['unit 10.00 12.00', 'total $7.25 $8.70'],
  },
  {
    what: 'more units, with hidden amounts',
    before: { ...miles, ...hiddenAmounts },
    after: { ...miles, ...hiddenAmounts, Unit: 12 },
    differences: ['unit 10.00 12.00'],
  },
  {
    what: 'an adjustment entered, with hidden amounts',
    before: noAdjustment,
    after: { ...bonus, Amount: null, Unit: null },
    differences: ['total – null', 'organization – Shop'],
  },
  {
    what: 'another type',
    before: miles,
    after: bonus,
    differences: ['unit 10.00 –', 'rate $0.725 –', 'total $7.25 $50.00'],
  },
  {
    what: 'no department any more',
    before: bonus,
    after: { ...bonus, LaborLevels: [{ ...shop, IsUnassigned: true }] },
    differences: ['organization Shop Unassigned'],
  },
])('The history of a change shows $what', ({ before, after, differences: expected }) => {
  const differences = differencesOf(before, after, options);
  expect(differences.map((one) => `${one.field} ${one.before} ${one.after}`)).toEqual(expected);
});

test('The history hides rates and calculated totals from a user who can’t see rates', () => {
  const rates = (before: AdjustmentSnapshot, after: AdjustmentSnapshot) =>
    differencesOf(before, after, { ...options, canSeeRates: false }).filter(
      ({ field }) => field === 'rate' || field === 'total',
    );
  expect(rates(noAdjustment, miles)).toEqual([
    { field: 'rate', before: '–', after: null },
    { field: 'total', before: '–', after: null },
  ]);
  expect(rates(miles, { ...miles, PayPerUnit: 0.7 })).toEqual([]);
});

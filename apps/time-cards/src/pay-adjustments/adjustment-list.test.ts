import type { PersonAdjustment } from '@vandrel/time/person-adjustments';
import { expect, test } from 'vitest';
import { type AdjustmentRights, asSeenBy } from './adjustment-list';

test('A user who can’t see rates sees no rates or calculated totals, but still sees fixed amounts', () => {
  const onCall = { PayAdjustmentID: 3, UseFormula: true, Unit: 4, Rate: 24.5, Total: 98 };
  const bonus = { PayAdjustmentID: 5, UseFormula: false, Unit: 50, Total: 50 };
  const onCallTotal = { PayAdjustmentID: 3, Total: 98 };
  const bonusTotal = { PayAdjustmentID: 5, Total: 50 };
  const list = {
    rows: [onCall, bonus] as PersonAdjustment[],
    totals: [onCallTotal, bonusTotal],
    isReadOnly: false,
    isClosed: false,
    closedThrough: '',
  };
  expect(asSeenBy({ canSeeRates: true } as AdjustmentRights, list)).toEqual(list);
  expect(asSeenBy({ canSeeRates: false } as AdjustmentRights, list)).toEqual({
    ...list,
    rows: [{ ...onCall, Rate: null, Total: null }, bonus],
    totals: [{ ...onCallTotal, Total: null }, bonusTotal],
  });
});

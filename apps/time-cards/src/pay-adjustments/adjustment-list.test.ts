import type { PersonAdjustment } from '@vandrel/time/person-adjustments';
import { expect, test } from 'vitest';
import { type AdjustmentRights, asSeenBy } from './adjustment-list';

test('A user who can’t see rates sees no rates or calculated totals, but still sees fixed amounts', () => {
  const [onCall, bonus] = [
    { PayAdjustmentID: 3, UseFormula: true, Unit: 4, Rate: 24.5, Total: 98 },
    { PayAdjustmentID: 5, UseFormula: false, Unit: 50, Total: 50 },
  ] as PersonAdjustment[];
  const totals = [onCall!, bonus!].map(({ PayAdjustmentID, Total }) => ({
    PayAdjustmentID,
    Total,
  }));
  const list = {
    rows: [onCall!, bonus!],
    totals,
    isReadOnly: false,
    isClosed: false,
    closedThrough: '',
  };
  const seen = (canSeeRates: boolean) => asSeenBy({ canSeeRates } as AdjustmentRights, list);
  expect(seen(true)).toEqual(list);
  expect(seen(false)).toEqual({
    ...list,
    rows: [{ ...onCall, Rate: null, Total: null }, bonus],
    totals: [{ ...totals[0], Total: null }, totals[1]],
  });
});

import { BigDecimal } from '@vandrel/framework/big-decimal';
import { amountOf } from '@vandrel/time/pay-adjustments';
import { expect, test } from 'vitest';
import { formulaOf } from './day-options';

test('units count as the company has set it: mostly times the rate, but some are added to it, or it is taken off', () => {
  const type = { PayAdjustmentID: 1, UseFormula: true, PayPerUnit: 12, IsBuyout: false, IsDeduction: false };
  const amounts = [{}, { OperatorType: 1 }, { OperatorType: 2 }] as const;
  expect(amounts.map((operator) => `${amountOf(formulaOf({ ...type, ...operator }), new BigDecimal(2.5))}`)).toEqual([
    '30',
    '14.5',
    '-9.5',
  ]);
});

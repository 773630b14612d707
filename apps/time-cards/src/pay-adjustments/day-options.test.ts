import { BigDecimal } from '@vandrel/framework/big-decimal';
import { amountOf } from '@vandrel/time/pay-adjustments';
import { expect, test } from 'vitest';
import { formulaOf } from './day-options';

test('Units are multiplied by the rate, added to it or subtracted, as the company has set it', () => {
  const type = {
    PayAdjustmentID: 1,
    UseFormula: true,
    PayPerUnit: 12,
    IsBuyout: false,
    IsDeduction: false,
  };
  const amounts = [{}, { OperatorType: 1 }, { OperatorType: 2 }] as const;
  expect(
    amounts.map(
      (operator) => `${amountOf(formulaOf({ ...type, ...operator }), new BigDecimal(2.5))}`,
    ),
  ).toEqual(['30', '14.5', '-9.5']);
});

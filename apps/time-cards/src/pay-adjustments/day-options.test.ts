import { BigDecimal } from '@vandrel/framework/big-decimal';
import { dollarAmountOf } from '@vandrel/time/pay-adjustments';
import type { DatedAdjustmentType } from '@vandrel/time/person-adjustments';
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
  const amountWith = (operator: Pick<DatedAdjustmentType, 'OperatorType'>) =>
    `${dollarAmountOf(formulaOf({ ...type, ...operator }), new BigDecimal(2.5))}`;
  expect(amountWith({})).toBe('30');
  expect(amountWith({ OperatorType: 1 })).toBe('14.5');
  expect(amountWith({ OperatorType: 2 })).toBe('-9.5');
});

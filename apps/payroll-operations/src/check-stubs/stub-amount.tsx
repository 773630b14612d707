import { HiddenValue } from '@vandrel/framework/kit/secret';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type { Figure } from '@vandrel/payroll/records';

/** Null for a user who may not see it. One that the service has left out is not zero. */
export const StubAmount = ({ amount }: { amount: Figure | null | undefined }) =>
  amount === null ? <HiddenValue /> : qelBigDecimalToCurrency(bigDecimalOf(amount)) || '–';

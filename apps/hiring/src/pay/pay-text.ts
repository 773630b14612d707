import { BigDecimal } from '@vandrel/framework/big-decimal';
import { codeText, textBy } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { Salary } from '../records';
import type { Key } from '../texts/en';

const textOf = textBy<Key>();
const dollars = (amount: string) => qelBigDecimalToCurrency(new BigDecimal(amount));

/** "$18.50 to $21.00 an hour" */
export function payText({ minimumPay, maximumPay, payPeriod }: Salary): string {
  const range = maximumPay ? textOf('hiring.pay.range', dollars(minimumPay), dollars(maximumPay)) : dollars(minimumPay);
  return textOf('hiring.pay.per', range, codeText('hiring.per.', payPeriod));
}

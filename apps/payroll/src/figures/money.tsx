import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { inject } from '@vandrel/framework/injector';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { PayrollState } from '../state/payroll-state';
import { Secret } from './secret';

/** "$1,960.00", of one payee or of many; dots where the user may not see it, or the service has kept it back. */
export const Money = observer(function Money({ amount, isTotal }: { amount: BigDecimal | undefined; isTotal?: boolean }) {
  const { areTotalsMasked, isPayMasked } = inject(PayrollState);
  const isHidden = amount === undefined || (isTotal ? areTotalsMasked : isPayMasked);
  return isHidden ? <Secret /> : qelBigDecimalToCurrency(amount);
});

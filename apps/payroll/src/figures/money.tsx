import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { inject } from '@vandrel/framework/injector';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { PayrollState } from '../state/payroll-state';
import { Secret } from './secret';

/** "$1,960.00", or dots where the user may not see it. `isTotal`: of more than one payee, for which there is a right of its own. */
export const Money = observer(function Money({ amount, isTotal }: { amount: BigDecimal | undefined; isTotal?: boolean }) {
  const { areTotalsMasked, isPayMasked } = inject(PayrollState);
  const isHidden = amount === undefined || (isTotal ? areTotalsMasked : isPayMasked);
  return isHidden ? <Secret /> : qelBigDecimalToCurrency(amount);
});

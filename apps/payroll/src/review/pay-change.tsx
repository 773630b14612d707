import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';

/** Tells the user that the pay has changed since they reviewed it, before they submit it. */
export const PayChange = observer(function PayChange({
  page,
}: {
  page: ReviewPayrollViewController;
}) {
  const text = useText<Key>();
  if (!page.payChange) return null;
  const [before, now] = page.payChange.map(({ totalEarningsAmount }) =>
    qelBigDecimalToCurrency(totalEarningsAmount),
  );
  const isSum = before && now && before !== now;
  return (
    <strong>
      {isSum ? text('payroll.review.payChangedTo', before, now) : text('payroll.review.payChanged')}
    </strong>
  );
});

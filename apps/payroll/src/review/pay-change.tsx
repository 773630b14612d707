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
  const before = qelBigDecimalToCurrency(page.payChange.before.totalEarningsAmount);
  const now = qelBigDecimalToCurrency(page.payChange.now.totalEarningsAmount);
  const isTotalChanged = before && now && before !== now;
  return (
    <strong>
      {isTotalChanged
        ? text('payroll.review.payChangedTo', before, now)
        : text('payroll.review.payChanged')}
    </strong>
  );
});

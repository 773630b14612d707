import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useDates } from '../dates';
import { KeyFigure, KeyFigures } from '../figures/key-figures';
import { Money } from '../figures/money';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';

/** The payroll in a few figures. */
export const ReviewSummary = observer(function ReviewSummary({ page }: { page: ReviewPayrollViewController }) {
  const text = useText<Key>();
  const dates = useDates();
  const { totals, deadlines, alerts, isTotalSectionMasked, isSubmitted } = page;
  const { value } = totals;
  const days = deadlines.businessDaysToCheckDate;
  const distance = () => {
    if (days === undefined || days < 0) return undefined;
    if (days === 0) return text('payroll.review.summary.today');
    return text(days === 1 ? 'payroll.review.summary.businessDay' : 'payroll.review.summary.businessDays', days);
  };
  return (
    <KeyFigures>
      <KeyFigure label="payroll.review.summary.total">
        {value && <Money amount={isTotalSectionMasked ? undefined : value.totalEarningsAmount} isTotal />}
      </KeyFigure>
      <KeyFigure label="payroll.review.summary.checks">{value?.totalCheckCount}</KeyFigure>
      <KeyFigure label="payroll.review.summary.checkDate">
        {dates.shortDay(page.payroll.checkDate)} <small>{distance()}</small>
      </KeyFigure>
      {!isSubmitted && (
        <KeyFigure label="payroll.review.summary.attention" isUrgent={alerts.count > 0}>
          {alerts.isLoading ? undefined : alerts.count}
        </KeyFigure>
      )}
    </KeyFigures>
  );
});

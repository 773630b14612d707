import { today } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { businessDaysUntil } from './review-deadlines';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';

export const ReviewSummary = observer(function ReviewSummary({
  page,
}: {
  page: ReviewPayrollViewController;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { totals, deadlines, alerts, isSubmitted } = page;
  const { checkDay } = page.payroll;
  const { value } = totals;
  const { value: holidays } = deadlines.holidays;
  const days = checkDay && holidays ? businessDaysUntil(checkDay, today(), holidays) : undefined;
  const remainingTime = () => {
    if (days === undefined || days < 0) return undefined;
    if (days === 0) return text('payroll.review.summary.today');
    return text(
      days === 1 ? 'payroll.review.summary.businessDay' : 'payroll.review.summary.businessDays',
      days,
    );
  };
  return (
    <KeyFigures>
      <KeyFigure label="payroll.review.summary.total">
        {value && <Money amount={value.totalEarningsAmount} />}
      </KeyFigure>
      <KeyFigure label="payroll.review.summary.checks">
        {value && countText(value.totalCheckCount)}
      </KeyFigure>
      <KeyFigure label="payroll.review.summary.checkDate">
        {dates.day(checkDay, 'shortWeekday') || '–'} <small>{remainingTime()}</small>
      </KeyFigure>
      {!isSubmitted && (
        <KeyFigure label="payroll.review.alerts.title" isUrgent={alerts.count > 0}>
          {alerts.isLoading ? undefined : alerts.count}
        </KeyFigure>
      )}
    </KeyFigures>
  );
});

import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelReusableErrorInline } from '@vandrel/framework/kit/reusable-error';
import { useText } from '@vandrel/framework/locale';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import type { ReviewPayrollViewController } from '../review-payroll-view-controller';
import type { Key } from '../texts/en';
import { PaymentChoice } from './payment-choice';

interface PageProps {
  page: ReviewPayrollViewController;
}

export const PaymentCard = observer(function PaymentCard({ page }: PageProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { payment, deadlines, isDone, isSubmitted, review } = page;
  const { submitDateTime } = review.payrollState.selectedPayPeriod ?? {};
  const compareButton = payment.hasChoice && !isDone && (
    <QelButton
      kind="tertiary"
      size="small"
      text={isSubmitted ? 'payroll.review.payment.change' : 'payroll.review.payment.learnMore'}
      onClick={payment.openQuickPaymentOptionsDrawer}
    />
  );
  return (
    <QelCard header="payroll.review.payment.title" headerActions={compareButton}>
      <PaymentMethods page={page} />
      {!isSubmitted && submitDateTime && deadlines.shouldShowPremiumProcessingDeadlines && (
        <p className="payroll-review-note">
          {text('payroll.review.payment.premium', dates.deadline(submitDateTime))}
        </p>
      )}
    </QelCard>
  );
});

const PaymentMethods = observer(function PaymentMethods({
  page: { payment, isSubmitted },
}: PageProps) {
  const text = useText<Key>();
  if (payment.errorLoadingPayrollOverrides && !payment.isChoiceMissing) {
    const failureText = isSubmitted
      ? 'payroll.review.payment.failedLater'
      : 'payroll.review.payment.failedText';
    return (
      <QelReusableErrorInline
        header="payroll.review.payment.failed"
        text={failureText}
        onRetry={payment.load}
      />
    );
  }
  if (payment.errorLoadingPayrollOverrides) return <p>{text('payroll.review.payment.usual')}</p>;
  if (payment.qpoLoadingState) return <ZrtSkeletalLoader />;
  if (payment.isDirectDepositBlocked) return <p>{text('payroll.review.payment.blocked')}</p>;
  if (payment.isAsUsual) return <p>{text('payroll.review.payment.usual')}</p>;
  if (isSubmitted) return <p>{text(`payroll.review.payment.${payment.selection}`)}</p>;
  return (
    <>
      {payment.errorLoadingRtporSda && (
        <QelAlert status="WARNING" text="payroll.review.payment.fastFailed">
          <QelButton size="small" text="payroll.review.retry" onClick={() => void payment.load()} />
        </QelAlert>
      )}
      <PaymentChoice
        value={payment.selection}
        isUnavailable={payment.isUnavailable}
        onChange={payment.choose}
        hidesUnavailable
      />
    </>
  );
});

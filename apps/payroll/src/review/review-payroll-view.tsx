import './review.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { narrowQuery } from '@vandrel/zarnet/widths';
import { observer } from 'mobx-react-lite';
import { PayrollStage } from '../steps/payroll-stage';
import { StageActions } from '../steps/stage-actions';
import { AlertsCard } from './alerts-card';
import { DeliveryCard } from './delivery-card';
import { PaymentCard } from './payment/payment-card';
import { ReportsCard } from './reports/reports-card';
import { ReviewPayrollViewController } from './review-payroll-view-controller';
import { ReviewSummary } from './review-summary';
import { SubmissionStatus } from './submission-status';
import { TotalsCard } from './totals-card';

/**
 * The review page. It shows what is paid, how and when, what is still missing, and after the
 * submission its result.
 */
export const ReviewPayrollView = observer(function ReviewPayrollView() {
  const page = useController(() => new ReviewPayrollViewController());
  // On narrow screens, the alerts come first in the document, so that screen readers and the
  // keyboard reach them first as well.
  const isNarrow = useMedia(narrowQuery);
  const payCards = (
    <div key="paid">
      <TotalsCard page={page} />
      {page.reports.isOffered && <ReportsCard reports={page.reports} />}
    </div>
  );
  const taskCards = (
    <div key="toDo">
      {!page.isSubmitted && <AlertsCard page={page} />}
      <PaymentCard page={page} />
      <DeliveryCard page={page} />
    </div>
  );
  return (
    <div className="payroll-review-page">
      <Actions page={page} />
      <SubmissionStatus page={page} />
      {page.isNobodyPaid ? (
        <QelEmptyStateMessage
          icon="quon-g-app-glyph-payroll"
          title="payroll.review.nobodyPaid"
          description="payroll.review.nobodyPaidText"
        />
      ) : (
        <>
          <ReviewSummary page={page} />
          <div className="payroll-review">
            {isNarrow ? [taskCards, payCards] : [payCards, taskCards]}
          </div>
        </>
      )}
    </div>
  );
});

const Actions = observer(function Actions({ page }: { page: ReviewPayrollViewController }) {
  const stage = inject(PayrollStage);
  const { isSubmitted, isSubmissionOffered, isPayOpen } = page;
  return (
    <StageActions>
      {(isPayOpen || isSubmitted) && (
        <QelButton
          text={isPayOpen ? 'payroll.review.back' : 'payroll.review.viewPay'}
          onClick={() => void stage.back()}
        />
      )}
      {isSubmissionOffered && (
        <QelButton
          kind="primary"
          text={isSubmitted ? 'payroll.review.submitAgain' : 'payroll.review.submit'}
          disabled={page.isSubmitPayrollBlocked}
          onClick={() => void page.submit()}
        />
      )}
    </StageActions>
  );
});

import { isUnderWay } from '@vandrel/framework/idempotent-requests';
import { Notice, QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { Failure } from '@vandrel/framework/kit/failure';
import { useText } from '@vandrel/framework/locale';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { MULTI_PAYROLL_HOLD, SINGLE_PAYROLL_HOLD, TIME_HOLD, WIRE_TRANSFER } from './banner-cases';
import { PayChange } from './pay-change';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';
import { UnpaidInvoice } from './unpaid-invoice';

interface PageProps {
  page: ReviewPayrollViewController;
}

/**
 * The state of the submission, at the top of the page. It gets the focus when the payroll is
 * submitted. The element is always rendered, so that screen readers announce its changes.
 */
export const SubmissionStatus = observer(function SubmissionStatus({ page }: PageProps) {
  const element = useRef<HTMLDivElement>(null);
  const { phase = page.isSubmitted ? 'submitted' : 'open' } = page;
  const previousPhase = useRef<string>(phase);
  useLayoutEffect(() => {
    if (previousPhase.current === phase) return;
    previousPhase.current = phase;
    // The pressed button may have been removed, which loses the focus.
    if (phase === 'sending' || document.activeElement === document.body) element.current?.focus();
  }, [phase]);
  return (
    <div ref={element} tabIndex={-1} role="status" className="payroll-review-status">
      <SubmissionNotices page={page} />
    </div>
  );
});

const SubmissionNotices = observer(function Standing({ page }: PageProps) {
  const { phase, submissionLoad, isSubmitted, refusal } = page;
  if (isUnderWay(phase)) {
    return (
      <Notice
        status="INFORMATION"
        header={`payroll.review.${phase}` satisfies Key}
        text={`payroll.review.${phase}Text` satisfies Key}
      >
        <ZrtBusyIndicator busy />
      </Notice>
    );
  }
  if (phase === 'unknown') {
    return (
      <Notice status="WARNING" header="payroll.review.unknown" text="payroll.review.unknownText">
        <QelButton
          text="payroll.review.checkAgain"
          onClick={() => void submissionLoad.clearAndLoad()}
        />
      </Notice>
    );
  }
  if (submissionLoad.state === 'failed') {
    return (
      <Failure
        header="payroll.review.standingFailed"
        text="payroll.review.standingFailedText"
        error={submissionLoad.error}
        action={{ text: 'qel.core.label.retry', run: submissionLoad.clearAndLoad }}
      />
    );
  }
  return (
    <>
      {refusal !== undefined && !isSubmitted && (
        <QelAlert status="ERROR" header="payroll.review.refused" text={refusal}>
          <PayChange page={page} />
        </QelAlert>
      )}
      {refusal !== undefined && isSubmitted && <Notice status="WARNING" text={refusal} />}
      {phase === 'notArrived' && (
        <Notice
          status="WARNING"
          header="payroll.review.notArrived"
          text="payroll.review.notArrivedText"
        />
      )}
      {isSubmitted && <Submitted page={page} />}
      <HoldBanner page={page} />
      {isSubmitted && page.attentionCount > 0 && <Attention page={page} />}
      {!isSubmitted && !page.canSubmit && (
        <Notice status="INFORMATION" text="payroll.review.notAllowed" />
      )}
    </>
  );
});

const Submitted = observer(function Submitted({ page }: PageProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { review, isDone, isPaid, attentionCount, payment, banner, submissionLoad } = page;
  const { submittedBy, submittedAt } = review.submitPayrollResponse ?? {};
  const checkDate = dates.day(page.payroll.checkDay, 'weekday');
  // What delays the payroll, such as a wire transfer, is known only after the service has
  // responded.
  const isKnown = isDone || submissionLoad.state === 'loaded';
  const mayBeHeld = !isKnown || (!isDone && banner.isHeld);
  const isNothingLeftToDo =
    !mayBeHeld && !isPaid && attentionCount === 0 && !payment.isChangedSinceSubmission;
  const paidText = isPaid ? 'payroll.review.doneText' : 'payroll.review.submittedPaid';
  const sentences = [
    submittedBy &&
      submittedAt &&
      text('payroll.review.submittedBy', submittedBy, dates.moment(submittedAt)),
    !mayBeHeld && checkDate && text(paidText, checkDate),
    isNothingLeftToDo && text('payroll.review.submittedNothing'),
  ];
  return (
    <>
      <Notice
        status="SUCCESS"
        header={isDone ? 'payroll.review.done' : 'payroll.review.submitted'}
        text={sentences.filter(Boolean).join(' ')}
      />
      {payment.isChangedSinceSubmission && !isDone && (
        <Notice status="WARNING" text="payroll.review.payment.changed" />
      )}
    </>
  );
});

const Attention = observer(function Attention({
  page: { attentionCount, review, alerts },
}: PageProps) {
  const text = useText<Key>();
  const dates = useDates();
  const header = text(
    attentionCount === 1
      ? 'payroll.review.payrollSubmitHighlightSingular'
      : 'payroll.review.payrollSubmitHighlightPlural',
    attentionCount,
  );
  return (
    <Notice status="INFORMATION" header={header} text="">
      <ul>
        {review.messages.map(({ messageText }) => (
          <li key={messageText}>{messageText}</li>
        ))}
        {alerts.showUnprintedChecksAlert && (
          <li>
            {text(
              'payroll.review.alerts.unprinted',
              alerts.unPrintedOnsitePayperiods.map(dates.period).join(', '),
            )}
          </li>
        )}
      </ul>
    </Notice>
  );
});

/** Shows what has to happen before the payroll is paid. */
const HoldBanner = observer(function HoldBanner({ page: { banner, isDone } }: PageProps) {
  const name = banner.getSubmitBannerCase;
  if (!name || isDone) return null;
  return (
    <Notice
      status={name === TIME_HOLD ? 'INFORMATION' : 'WARNING'}
      header={banner.getPayrollSubmitSuccessHeader}
      text={banner.getPayrollSubmitSuccessBody1}
    >
      {name === WIRE_TRANSFER && (
        <QelButton
          text="payroll.review.wireInstructions"
          onClick={() => void banner.openWireThresholdDrawer()}
        />
      )}
      {(name === SINGLE_PAYROLL_HOLD || name === MULTI_PAYROLL_HOLD) && (
        <>
          <UnpaidInvoice />
          <QelButton
            text="payroll.review.viewPayrollDetails"
            onClick={() => void banner.onViewPayrollDetails()}
          />
        </>
      )}
    </Notice>
  );
});

import { useController } from '@vandrel/framework/controller';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { isUnderWay } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { useClock, useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { type Place, usePlace } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type { NumberOrText } from '@vandrel/payroll/records';
import { canOpenReports } from '@vandrel/reporting/open-report';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { isNotNil } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { IssueListController } from '../health/issue-list-controller';
import { UnpaidInvoiceText } from '../invoice/unpaid-invoice';
import { appIds } from '../shared/app-ids';
import { confirmPayment } from '../shared/confirm-payment';
import { type CallToAction, type CardActionName, callToAction, holdOf } from './call-to-action';
import { BottomGraphic, HeaderGraphic } from './graphics';
import {
  beginsWithInsights,
  openInvoice,
  openPayrollCenter,
  openPayrollReports,
  openPayrollReview,
  startPayroll,
} from './open-payroll';
import { PayrollRelease } from './release';
import { payrollTileRightCodes } from './rights';
import type { Key } from './texts/en';
import type { PayrollTileController } from './tile-controller';
import type { TilePayPeriod } from './tile-service';
import { isOpen, isPastDeadline, lateKey, statusKey, timingTextOf, variantOf } from './wording';

const testId = 'vandrel.payroll.dashboard.currentPayroll';
/**
 * Each company has its own message area: the user may have changed to another company before the
 * response arrives.
 */
const releaseMessageAreaOf = (company: Place['company']) =>
  `vandrel.payroll.dashboard.release ${company?.caid}`;

export function CurrentPayrollCard({ tile }: { tile: PayrollTileController }) {
  return (
    <QelLoad
      autoId={`${testId}.loading`}
      load={tile.current}
      header="payrollCard.failed"
      maxRetries={3}
      skeleton={<Skeleton />}
    >
      {(payPeriod) => <PayrollCard payPeriod={payPeriod} />}
    </QelLoad>
  );
}

const Skeleton = () => (
  <div className="payroll-card-skeleton">
    <ZrtSkeletalBone data-size="l" data-shape="circle" />
    <div>
      <ZrtSkeletalBone data-size="s" />
      <ZrtSkeletalBone data-size="s" />
      <ZrtSkeletalBone data-size="s" />
    </div>
  </div>
);

function PayrollCard({ payPeriod }: { payPeriod: TilePayPeriod | null }) {
  const { submission } = useRights(payrollTileRightCodes);
  const { company } = usePlace();
  // The clock redraws the card, as a payroll becomes late when its deadline passes.
  const variant = useClock(() => variantOf(payPeriod));
  const hold = holdOf(payPeriod);
  const canShowHoldCta =
    hold?.cta === 'invoice' ? isAppAvailable(appIds.INVOICE) : submission.isEnabled;
  const button = callToAction({ payPeriod, canShowHoldCta, hasReports: canOpenReports() });
  return (
    <div className="payroll-card" data-variant={variant.toLowerCase()} data-testid={testId}>
      <HeaderGraphic variant={variant} />
      {payPeriod ? <PayrollFacts payPeriod={payPeriod} /> : <NoPayroll />}
      <QelMessages key={company?.caid} id={releaseMessageAreaOf(company)} />
      {button && <CardButton button={button} payPeriod={payPeriod} />}
      {!hold?.isWireHold && <BottomGraphic variant={variant} testId={testId} />}
    </div>
  );
}

const NoPayroll = () => (
  <QelEmptyStateMessage title="payrollCard.emptyTitle" description="payrollCard.emptyText" />
);

const statusVariants = {
  Monitor: undefined,
  Action: undefined,
  Submitted: 'informational',
  Processed: 'affirmative',
  Danger: 'danger',
};

function PayrollFacts({ payPeriod }: { payPeriod: TilePayPeriod }) {
  const text = useText<Key>();
  const dates = useDates();
  const status = statusKey(payPeriod);
  const variant = variantOf(payPeriod);
  const { checkDate } = payPeriod;
  const timingText = timingTextOf(payPeriod);
  const [timingKey] = timingText ?? [];
  const isLate = isPastDeadline(payPeriod);
  return (
    <div className="payroll-card-words">
      <p className="payroll-card-period">
        <strong>{dates.period(payPeriod)}</strong>{' '}
        {status && <ZrtStatus data-variant={statusVariants[variant]}>{text(status)}</ZrtStatus>}
      </p>
      <p className="payroll-card-description">{payPeriod.description}</p>
      {isOpen(payPeriod) && checkDate && timingKey !== 'payrollCard.checkDate' && (
        <p>{text('payrollCard.checkDate', dates.day(checkDate, 'weekday'))}</p>
      )}
      {timingText && (
        <p className="payroll-card-next" data-late={isLate || undefined}>
          {text(...timingText)}
        </p>
      )}
      {isLate && <p>{text(lateKey(payPeriod))}</p>}
      {isNotNil(payPeriod.totalCashRequired) && <TotalCash amount={payPeriod.totalCashRequired} />}
      {payPeriod.holds?.map(({ type, message }, index) => (
        <p
          key={message ?? index}
          className="payroll-card-hold"
          data-blocking={variant === 'Danger' || undefined}
        >
          <QelIcon
            name={
              type === 'INVOICE'
                ? 'notification-exclamation-circle'
                : 'notification-exclamation-triangle'
            }
          />
          <span>
            {message ?? text('payrollCard.status.HELD')}{' '}
            {type === 'INVOICE' && <UnpaidInvoiceText />}
          </span>
        </p>
      ))}
      {beginsWithInsights(payPeriod) && <Insights />}
    </div>
  );
}

/**
 * Lists the issues to settle before the payroll. While they load, it only says that there are some.
 */
const Insights = observer(function Insights() {
  const text = useText();
  const { issues } = useController(() => new IssueListController());
  const titles = issues.value?.map(({ title, args }) => text(title, ...args)) ?? [];
  return (
    <p className="payroll-card-hold">
      <QelIcon name="notification-exclamation-triangle" />
      {titles.length > 0
        ? text('payrollCard.settleFirst', titles.join(' · '))
        : text('payrollCard.hasInsights')}
    </p>
  );
});

/** The amount is hidden until the user asks for it, as others may see the screen. */
function TotalCash({ amount }: { amount: NumberOrText }) {
  const text = useText<Key>();
  const [isShown, setIsShown] = useState(false);
  return (
    <p className="payroll-card-cash">
      {text('payrollCard.cash')}{' '}
      <strong>{isShown ? `$${qelCurrency(amount)}` : <HiddenValue />}</strong>
      <IconButton
        icon="eye-open"
        label={text(isShown ? 'payrollCard.cash.hide' : 'payrollCard.cash.show')}
        data-testid={`${testId}.totalCash`}
        onClick={() => setIsShown(!isShown)}
      />
    </p>
  );
}

interface CardButtonProps {
  button: CallToAction;
  payPeriod: TilePayPeriod | null;
}

const CardButton = observer(function CardButton({ button, payPeriod }: CardButtonProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { company } = usePlace();
  const releases = inject(PayrollRelease);
  const key = { clientId: company?.displayId ?? '', payPeriodId: `${payPeriod?.payPeriodId}` };
  const phase = button.run === 'release' ? releases.phaseOf(key) : undefined;

  const sendRelease = async (send: () => Promise<void>) => {
    const messages = inject(ServerMessageService);
    const messageArea = releaseMessageAreaOf(company);
    messages.areas.clear(messageArea);
    try {
      await send();
    } catch (error) {
      messages.reportFailure(messageArea, error, company?.displayName);
    }
  };
  const release = async (releasedPayPeriod: TilePayPeriod) => {
    // The first try may have worked, so this looks at the payroll before the user can release it
    // again.
    if (phase === 'unknown') return sendRelease(() => releases.findOut(key));
    const isConfirmed = await confirmPayment({
      title: text('payrollCard.release.title'),
      text: text('payrollCard.release.text', dates.period(releasedPayPeriod)),
      action: text('payrollCard.release'),
    });
    if (isConfirmed) await sendRelease(() => releases.release(key));
  };
  const actions: Readonly<Record<CardActionName, () => unknown>> = {
    payrollCenter: openPayrollCenter,
    start: () => payPeriod && startPayroll(payPeriod, company?.caid ?? ''),
    details: () => payPeriod && openPayrollReview(payPeriod),
    reports: openPayrollReports,
    invoice: openInvoice,
    release: () => payPeriod && release(payPeriod),
  };
  return (
    <div className="payroll-card-action">
      {/* Screen readers announce a text only if this element was there before it. */}
      <p role="status">
        {phase === 'unknown' && text('payrollCard.releaseUnknown')}
        {phase === 'notArrived' && text('payrollCard.releaseLost')}
      </p>
      <ZrtButton
        data-variant={button.kind}
        data-testid={`${testId}.${button.testId}`}
        aria-busy={isUnderWay(phase) || undefined}
        onClick={() => void actions[button.run]()}
      >
        {text(phase === 'unknown' ? 'payrollCard.checkAgain' : button.text)}
      </ZrtButton>
    </div>
  );
});

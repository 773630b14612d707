import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import type { WorkerRecord } from '@vandrel/payroll/records';
import type { ZrtButton as ZrtButtonElement } from '@vandrel/zarnet/button';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef, useState } from 'react';
import { workerName } from '../model/payroll-payee';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { PayrollState } from '../state/payroll-state';
import { PayrollStage } from '../steps/payroll-stage';
import type { Key as SharedKey } from '../texts/en';
import type { PersonWithMissingPay } from './review-alerts';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';

/** Shows what the user may have forgotten. The most expensive mistakes come first. */
export const AlertsCard = observer(function AlertsCard({
  page,
}: {
  page: ReviewPayrollViewController;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { alerts } = page;
  const { workersWithPendingDDApprovals: approvals, hiddenChecksCount: hidden } = alerts;
  const [unprinted] = alerts.unPrintedOnsitePayperiods;
  return (
    <QelCard header="payroll.review.alerts.title">
      <ul className="payroll-review-alerts">
        <People
          texts={['payroll.review.alerts.withoutCheck', 'payroll.review.alerts.withoutChecks']}
          people={alerts.peopleWithoutCheck}
          count={alerts.withoutCheckCount}
          page={page}
          isFine={!alerts.isAnybodyLeftOut}
        />
        <People
          texts={['payroll.review.alerts.doubtful', 'payroll.review.alerts.doubtfulMany']}
          people={alerts.peopleWithDoubtfulCheck}
          page={page}
        />
        {approvals > 0 && (
          <Alert text={text(alerts.dynamicPersonText, countText(approvals))}>
            {isAppAvailable(BANK_CHANGES) && (
              <QelButton
                kind="tertiary"
                size="small"
                text="payroll.review.alerts.bankChanges"
                onClick={openBankChanges}
              />
            )}
          </Alert>
        )}
        {alerts.showUnprintedChecksAlert && (
          <Alert
            text={text(
              'payroll.review.alerts.unprinted',
              alerts.unPrintedOnsitePayperiods.map(dates.period).join(', '),
            )}
          >
            <QelButton
              kind="tertiary"
              size="small"
              text="payroll.printList.open"
              onClick={() =>
                void inject(PayrollDrawerHelper).openPrintListDrawer({
                  processedPayPeriodId: unprinted?.primaryId.entityKey,
                })
              }
            />
          </Alert>
        )}
        {alerts.failed.length > 0 && (
          <Alert text={text('payroll.review.alerts.failed')}>
            <QelButton
              kind="tertiary"
              size="small"
              text="payroll.review.retry"
              onClick={alerts.retry}
            />
          </Alert>
        )}
        {!alerts.isLoading && alerts.count === 0 && alerts.failed.length === 0 && (
          <li data-fine>{text(alerts.allClear)}</li>
        )}
        {hidden > 0 && (
          <Alert
            isFine
            text={text(
              hidden === 1
                ? 'payroll.review.alerts.hiddenCheck'
                : 'payroll.review.alerts.hiddenChecks',
              countText(hidden),
            )}
          />
        )}
      </ul>
      {alerts.isLoading && <ZrtSkeletalLoader />}
    </QelCard>
  );
});

const BANK_CHANGES = 'OutstandingApprovalsRemediationApp';
/** Opens the bank changes, with a link back to this payroll. */
const openBankChanges = () => {
  const { payPeriodId } = inject(PayrollState).key;
  const context = {
    isFromPayrollTileView: true,
    payPeriod: { payPeriodId },
    destination: 'Review Payroll',
  };
  openApp(BANK_CHANGES, context);
};

/** How many names are shown at first. */
const FEW = 5;
/** How many names are shown at most. */
const MANY = 50;

interface PeopleProps {
  texts: readonly [one: Key, several: Key];
  people: readonly PersonWithMissingPay[];
  /** The total number, if there are more people than names. */
  count?: number;
  page: ReviewPayrollViewController;
  isFine?: boolean;
}

/** Lists people by name, with the reason if it is known. Pressing a name opens their pay. */
const People = observer(function People({
  texts: [one, several],
  people,
  count = people.length,
  page,
  isFine,
}: PeopleProps) {
  const text = useText<Key | SharedKey>();
  const [isUnfolded, setIsUnfolded] = useState(false);
  const next = useRef<ZrtButtonElement>(null);
  // Moves the focus to the first new name. The pressed button is gone, or behind all the names.
  useLayoutEffect(() => {
    if (isUnfolded) next.current?.focus();
  }, [isUnfolded]);
  // A single hidden name is shown, because the button for it would take as much room.
  const shown = people.slice(0, isUnfolded || count <= FEW + 1 ? MANY : FEW);
  if (count === 0) return null;
  const toPay = (worker?: WorkerRecord) => {
    inject(PayrollState).toPay = { workerId: worker?.workerID?.entityKey };
    void inject(PayrollStage).back();
  };
  return (
    <Alert text={text(count === 1 ? one : several, countText(count))} isFine={isFine}>
      <ul className="payroll-review-names">
        {shown.map(({ worker, reason }, index) => (
          <li key={worker.workerID?.entityKey ?? index}>
            <QelButton
              ref={index === FEW ? next : undefined}
              kind="tertiary"
              size="small"
              disabled={!page.isPayOpen}
              onClick={() => toPay(worker)}
            >
              {workerName(worker)}
            </QelButton>{' '}
            <small>
              {compact([worker.employmentId, reason && text(`payroll.why.${reason}`)]).join(' · ')}
            </small>
          </li>
        ))}
        {shown.length < count && (
          <li>
            <QelButton
              kind="tertiary"
              size="small"
              text={text('payroll.review.alerts.more', countText(count - shown.length))}
              disabled={isUnfolded && !page.isPayOpen}
              onClick={() => (isUnfolded ? toPay() : setIsUnfolded(true))}
            />
          </li>
        )}
      </ul>
    </Alert>
  );
});

function Alert({
  text,
  children,
  isFine,
}: {
  text: string;
  children?: React.ReactNode;
  isFine?: boolean;
}) {
  return (
    <li data-fine={isFine || undefined}>
      {!isFine && <QelIcon name="notification-exclamation-triangle" />}
      <span>{text}</span>
      {children}
    </li>
  );
}

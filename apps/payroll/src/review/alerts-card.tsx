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
  const unprintedPayPeriods = alerts.unPrintedOnsitePayperiods;
  const openPrintList = () => {
    const processedPayPeriodId = unprintedPayPeriods[0]?.primaryId.entityKey;
    void inject(PayrollDrawerHelper).openPrintListDrawer({ processedPayPeriodId });
  };
  const hiddenChecksText =
    hidden === 1 ? 'payroll.review.alerts.hiddenCheck' : 'payroll.review.alerts.hiddenChecks';
  return (
    <QelCard header="payroll.review.alerts.title">
      <ul className="payroll-review-alerts">
        <People
          texts={{
            one: 'payroll.review.alerts.withoutCheck',
            several: 'payroll.review.alerts.withoutChecks',
          }}
          people={alerts.peopleWithoutCheck}
          count={alerts.withoutCheckCount}
          page={page}
          isFine={!alerts.isAnybodyLeftOut}
        />
        <People
          texts={{
            one: 'payroll.review.alerts.doubtful',
            several: 'payroll.review.alerts.doubtfulMany',
          }}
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
              unprintedPayPeriods.map(dates.period).join(', '),
            )}
          >
            <QelButton
              kind="tertiary"
              size="small"
              text="payroll.printList.open"
              onClick={openPrintList}
            />
          </Alert>
        )}
        {alerts.failedLoads.length > 0 && (
          <Alert text={text('payroll.review.alerts.failed')}>
            <QelButton
              kind="tertiary"
              size="small"
              text="payroll.review.retry"
              onClick={alerts.retry}
            />
          </Alert>
        )}
        {!alerts.isLoading && alerts.count === 0 && alerts.failedLoads.length === 0 && (
          <li data-fine>{text(alerts.allClear)}</li>
        )}
        {hidden > 0 && <Alert isFine text={text(hiddenChecksText, countText(hidden))} />}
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

const SHOWN_AT_FIRST = 5;
const SHOWN_AT_MOST = 50;

interface PeopleProps {
  texts: { one: Key; several: Key };
  people: readonly PersonWithMissingPay[];
  /** The total number, if there are more people than names. */
  count?: number;
  page: ReviewPayrollViewController;
  isFine?: boolean;
}

/** Lists people by name, with the reason if it is known. Pressing a name opens their pay. */
const People = observer(function People({
  texts,
  people,
  count = people.length,
  page,
  isFine,
}: PeopleProps) {
  const text = useText<Key | SharedKey>();
  const [isExpanded, setIsExpanded] = useState(false);
  const firstNewName = useRef<ZrtButtonElement>(null);
  // The pressed button is gone, or behind all the names.
  useLayoutEffect(() => {
    if (isExpanded) firstNewName.current?.focus();
  }, [isExpanded]);
  // A single hidden name is shown, because the button for it would take as much room.
  const showsMost = isExpanded || count <= SHOWN_AT_FIRST + 1;
  const shownPeople = people.slice(0, showsMost ? SHOWN_AT_MOST : SHOWN_AT_FIRST);
  if (count === 0) return null;
  const openPay = (worker?: WorkerRecord) => {
    inject(PayrollState).payeeToFocus = { workerId: worker?.workerID?.entityKey };
    void inject(PayrollStage).back();
  };
  const alertText = text(count === 1 ? texts.one : texts.several, countText(count));
  return (
    <Alert text={alertText} isFine={isFine}>
      <ul className="payroll-review-names">
        {shownPeople.map(({ worker, reason }, index) => (
          <li key={worker.workerID?.entityKey ?? index}>
            <QelButton
              ref={index === SHOWN_AT_FIRST ? firstNewName : undefined}
              kind="tertiary"
              size="small"
              disabled={!page.isPayOpen}
              onClick={() => openPay(worker)}
            >
              {workerName(worker)}
            </QelButton>{' '}
            <small>
              {compact([worker.employmentId, reason && text(`payroll.why.${reason}`)]).join(' · ')}
            </small>
          </li>
        ))}
        {shownPeople.length < count && (
          <li>
            <QelButton
              kind="tertiary"
              size="small"
              text={text('payroll.review.alerts.more', countText(count - shownPeople.length))}
              disabled={isExpanded && !page.isPayOpen}
              onClick={() => (isExpanded ? openPay() : setIsExpanded(true))}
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

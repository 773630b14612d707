import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { WorkerRecord } from '@vandrel/payroll/records';
import { quon } from '@vandrel/quon/quon';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { workerName } from '../model/checks-item';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { PayrollState } from '../state/payroll-state';
import { PayrollStage } from '../steps/payroll-stage';
import type { Key as SharedKey } from '../texts/en';
import { TimeCardsButton } from '../time-cards/time-cards-button';
import type { WithoutChecks } from './review-alerts';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';

/** What may have been forgotten. */
export const AlertsCard = observer(function AlertsCard({ page }: { page: ReviewPayrollViewController }) {
  const text = useText<Key>();
  const dates = useDates();
  const { alerts } = page;
  const without = alerts.workersWithoutChecks.value;
  const { workersWithPendingDDApprovals: approvals, hiddenChecksCount: hidden, paidUnapproved: unapproved } = alerts;
  const [unprinted] = alerts.unPrintedOnsitePayperiods;
  return (
    <QelCard header={text('payroll.review.alerts.title')}>
      <ul className="payroll-review-alerts">
        {alerts.openUntil && <Alert text={text('payroll.review.alerts.early', dates.day(alerts.openUntil, 'weekday'))} />}
        {without && without.count > 0 && <WithoutCheck {...without} page={page} />}
        {unapproved.length > 0 && (
          <Alert
            text={text(
              unapproved.length === 1 ? 'payroll.review.alerts.unapproved' : 'payroll.review.alerts.unapprovedMany',
              unapproved.length,
            )}
          >
            <ul className="payroll-review-names">
              {unapproved.slice(0, FEW).map((payee) => (
                <li key={payee.id}>{payee.getFullNameV2()}</li>
              ))}
              {unapproved.length > FEW && <li>{text('payroll.review.alerts.more', unapproved.length - FEW)}</li>}
            </ul>
            <TimeCardsButton />
          </Alert>
        )}
        {alerts.beginners.length > 0 && <Beginners names={alerts.beginners.map((item) => item.getFullNameV2(true))} />}
        {approvals > 0 && (
          <Alert text={text(alerts.dynamicPersonText, approvals)}>
            {inject(GlobalStateService).isAppAvailable(BANK_CHANGES) && (
              <QelButton kind="tertiary" size="small" text="payroll.review.alerts.bankChanges" onClick={openBankChanges} />
            )}
          </Alert>
        )}
        {alerts.showUnprintedChecksAlert && (
          <Alert text={text('payroll.review.alerts.unprinted', alerts.unPrintedOnsitePayperiods.map(dates.period).join(', '))}>
            <QelButton
              kind="tertiary"
              size="small"
              text="payroll.printList.open"
              onClick={() => void inject(PayrollDrawerHelper).openPrintListDrawer({ processedPayPeriodId: unprinted?.primaryId.entityKey })}
            />
          </Alert>
        )}
        {hidden > 0 && (
          <Alert text={text(hidden === 1 ? 'payroll.review.alerts.hiddenCheck' : 'payroll.review.alerts.hiddenChecks', hidden)} />
        )}
        {alerts.failed.length > 0 && (
          <Alert text={text('payroll.review.alerts.failed')}>
            <QelButton kind="tertiary" size="small" text="payroll.review.retry" onClick={alerts.retry} />
          </Alert>
        )}
        {!alerts.isLoading && alerts.count === 0 && alerts.failed.length === 0 && <li data-fine>{text(alerts.allClear)}</li>}
      </ul>
      {alerts.isLoading && <ZrtSkeletalLoader />}
    </QelCard>
  );
});

const BANK_CHANGES = 'OutstandingApprovalsRemediationApp';
/** From there the way leads back to this payroll. The page says itself why it stays as it is. */
const openBankChanges = () => {
  const { payPeriodId } = inject(PayrollState).key;
  const context = { isFromPayrollTileView: true, payPeriod: { payPeriodId }, destination: 'Review Payroll' };
  void quon.api.loadApplication(BANK_CHANGES, context).catch(logAndSwallow('The user stays at the review.'));
};

/** So many names show at first. */
const FEW = 5;

/** By name, and why, as far as that is known: whoever has been forgotten is one press away. */
const WithoutCheck = observer(function WithoutCheck({ count, workers, page }: WithoutChecks & { page: ReviewPayrollViewController }) {
  const text = useText<Key | SharedKey>();
  const [isWhole, setIsWhole] = useState(count <= FEW + 1);
  const reasons = workers.map((worker) => page.alerts.whyWithoutCheck(worker));
  const open = (worker: WorkerRecord) => {
    runInAction(() => {
      inject(PayrollState).toPay = { workerId: worker.workerID?.entityKey };
    });
    void inject(PayrollStage).back();
  };
  return (
    <Alert text={text(count === 1 ? 'payroll.review.alerts.withoutCheck' : 'payroll.review.alerts.withoutChecks', count)}>
      <ul className="payroll-review-names">
        {(isWhole ? workers : workers.slice(0, FEW)).map((worker, at) => (
          <li key={worker.workerID?.entityKey ?? at}>
            <QelButton kind="tertiary" size="small" disabled={!page.isPayOpen} onClick={() => open(worker)}>
              {workerName(worker)}
            </QelButton>{' '}
            {reasons[at] && <small>{text(`payroll.unpaid.${reasons[at]}`)}</small>}
          </li>
        ))}
        {!isWhole && (
          <li>
            <QelButton
              kind="tertiary"
              size="small"
              text={text('payroll.review.alerts.more', count - FEW)}
              onClick={() => setIsWhole(true)}
            />
          </li>
        )}
        {isWhole && workers.length < count && <li>{text('payroll.review.alerts.more', count - workers.length)}</li>}
      </ul>
      {reasons.includes('openTimeCard') && <TimeCardsButton />}
    </Alert>
  );
});

function Beginners({ names }: { names: readonly string[] }) {
  const text = useText<Key>();
  const more = names.length > FEW + 1 && text('payroll.review.alerts.more', names.length - FEW);
  const named = more ? `${names.slice(0, FEW).join(', ')} ${more}` : names.join(', ');
  return <Alert text={text('payroll.review.alerts.begun', named)} />;
}

function Alert({ text, children }: { text: string; children?: React.ReactNode }) {
  return (
    <li>
      <QelIcon name="notification-exclamation-triangle" />
      <span>{text}</span>
      {children}
    </li>
  );
}

import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { PayrollStage } from '../stage/payroll-stage';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';

/** What may have been forgotten. */
export const AlertsCard = observer(function AlertsCard({ page }: { page: ReviewPayrollViewController }) {
  const text = useText<Key>();
  const dates = useDates();
  const { alerts } = page;
  const without = alerts.workersWithoutChecks.value ?? 0;
  const { workersWithPendingDDApprovals: approvals, hiddenChecksCount: hidden } = alerts;
  return (
    <QelCard header={text('payroll.review.alerts.title')}>
      <ul className="payroll-review-alerts">
        {without > 0 && (
          <Alert text={text(without === 1 ? 'payroll.review.alerts.withoutCheck' : 'payroll.review.alerts.withoutChecks', without)}>
            {page.isPayOpen && (
              <QelButton kind="tertiary" size="small" text="payroll.review.back" onClick={() => void inject(PayrollStage).back()} />
            )}
          </Alert>
        )}
        {approvals > 0 && <Alert text={text(alerts.dynamicPersonText, approvals)} />}
        {alerts.showUnprintedChecksAlert && (
          <Alert text={text('payroll.review.alerts.unprinted', alerts.unPrintedOnsitePayperiods.map(dates.period).join(', '))}>
            <QelButton
              kind="tertiary"
              size="small"
              text="payroll.printList.open"
              onClick={() => void inject(PayrollDrawerHelper).openPrintListDrawer()}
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
        {!alerts.isLoading && alerts.count === 0 && alerts.failed.length === 0 && (
          <li data-fine>{text('payroll.review.alerts.nothing')}</li>
        )}
      </ul>
      {alerts.isLoading && <ZrtSkeletalLoader />}
    </QelCard>
  );
});

function Alert({ text, children }: { text: string; children?: React.ReactNode }) {
  return (
    <li>
      <QelIcon name="notification-exclamation-triangle" />
      <span>{text}</span>
      {children}
    </li>
  );
}

import './payroll-center.css';
import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { observer } from 'mobx-react-lite';
import { isLate, useDates } from '../dates';
import type { PayPeriod, PayPeriodStatus } from '../remote';
import { NoAccess } from '../stage/no-access';
import type { PayrollClient } from '../state/payroll-state';
import type { Key } from '../texts/en';
import { centerDisplay, PayrollCenterController } from './payroll-center-controller';

export const PayrollCenter = observer(function PayrollCenter({ client }: { client: PayrollClient }) {
  const center = useController(() => new PayrollCenterController(client));
  const { payPeriods, sections, isRefused } = center;
  if (isRefused) return <NoAccess />;
  return (
    <>
      <QelUnifiedHeader titleKey="payroll.center.title" />
      <QelReusableError id={centerDisplay} onRetry={center.load}>
        <div className="payroll-center">
          {!payPeriods && <ZrtSkeletalLoader />}
          {payPeriods && sections.toDo.length === 0 && (
            <QelEmptyStateMessage
              icon="quon-g-app-glyph-payroll"
              title="payroll.center.emptyTitle"
              description="payroll.center.emptyText"
            />
          )}
          <PayPeriodList heading="payroll.center.toDo" payPeriods={sections.toDo} center={center} />
          <PayPeriodList heading="payroll.center.done" payPeriods={sections.done} center={center} />
        </div>
      </QelReusableError>
    </>
  );
});

interface PayPeriodListProps {
  heading: Key;
  payPeriods: readonly PayPeriod[];
  center: PayrollCenterController;
}

function PayPeriodList({ heading, payPeriods, center }: PayPeriodListProps) {
  const text = useText<Key>();
  if (payPeriods.length === 0) return null;
  return (
    <section>
      <h2>{text(heading)}</h2>
      <ul className="zrt-container payroll-pay-periods">
        {payPeriods.map((payPeriod, at) => (
          <PayPeriodRow key={payPeriod.primaryId.entityKey} payPeriod={payPeriod} isNext={at === 0} open={center.open} />
        ))}
      </ul>
    </section>
  );
}

const looks: Record<PayPeriodStatus, { variant?: string; step: Key }> = {
  INITIAL: { step: 'payroll.center.start' },
  ENTRY: { variant: 'informational', step: 'payroll.center.continue' },
  SUBMITTED: { variant: 'affirmative', step: 'payroll.center.view' },
  RELEASED: { variant: 'affirmative', step: 'payroll.center.view' },
};

function PayPeriodRow({ payPeriod, isNext, open }: { payPeriod: PayPeriod; isNext: boolean; open(payPeriod: PayPeriod): void }) {
  const text = useText<Key>();
  const dates = useDates();
  const { id } = payPeriod.payPeriodStatusType;
  const isToDo = id === 'INITIAL' || id === 'ENTRY';
  const period = dates.period(payPeriod);
  return (
    <li>
      <span className="payroll-pay-period">
        <strong>{period}</strong>
        <small>{payPeriod.description}</small>
      </span>
      <span className="payroll-pay-period-dates">
        {text('payroll.checkDate', dates.checkDate(payPeriod))}
        {isToDo && <small data-late={isLate(payPeriod) || undefined}>{dates.deadline(payPeriod)}</small>}
      </span>
      <ZrtStatus data-variant={looks[id].variant}>{text(`payroll.status.${id}`)}</ZrtStatus>
      <ZrtButton
        data-variant={isToDo && isNext ? 'primary' : 'secondary'}
        aria-label={`${text(looks[id].step)}, ${period}`}
        onClick={() => open(payPeriod)}
      >
        {text(looks[id].step)}
      </ZrtButton>
    </li>
  );
}

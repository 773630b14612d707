import './payroll-center.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { QelButton } from '@vandrel/framework/kit/button';
import { useClock, useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { codeText, useText } from '@vandrel/framework/locale';
import type { PayPeriod, PayPeriodStatus } from '@vandrel/payroll/records';
import { payPeriodStatusOf } from '@vandrel/payroll/service';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PayrollApplicationConstants } from '../constants';
import { deadlineKey, isHeld, isOpenForEntry, isPaid, isPastDeadline } from '../model/pay-period';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import type { PayrollClient } from '../state/payroll-state';
import { PayrollStage } from '../steps/payroll-stage';
import type { Key } from '../texts/en';
import { NoAccess } from './no-access';
import { PayrollCenterController } from './payroll-center-controller';

export const PayrollCenter = observer(function PayrollCenter({
  client,
}: {
  client: PayrollClient;
}) {
  const { payPeriods, isForbidden } = useController(() => new PayrollCenterController(client));
  const openOptions = () => {
    const { PAYROLL_CENTER } = PayrollApplicationConstants;
    void inject(PayrollDrawerHelper).openPayrollOptionsDrawer(PAYROLL_CENTER);
  };
  if (isForbidden) return <NoAccess />;
  return (
    <>
      <QelUnifiedHeader
        titleKey="payroll.center.title"
        breadcrumb={<QelBackLink />}
        actions={
          <>
            <LinkedApp app="CHECK_STUBS_ADM" text="payroll.center.checkStubs" />
            <LinkedApp app="VoidCheckStubApp" text="payroll.center.voidCheck" />
            <QelButton
              text="payroll.arrange.automatic"
              autoId="vandrel.app.payroll.center.options"
              onClick={openOptions}
            />
          </>
        }
      />
      <QelLoad
        load={payPeriods}
        className="payroll-center"
        skeleton={<QelSkeleton rows={4} className="zrt-container" />}
      >
        {({ toDo, done }) => (
          <>
            {toDo.length === 0 && (
              <QelEmptyStateMessage
                icon="quon-g-app-glyph-payroll"
                title="payroll.center.emptyTitle"
                description="payroll.center.emptyText"
              />
            )}
            <PayPeriodList heading="payroll.center.toDo" payPeriods={toDo} />
            <PayPeriodList heading="payroll.center.done" payPeriods={done} />
          </>
        )}
      </QelLoad>
    </>
  );
});

/** A link to another application that works with finished payrolls. */
const LinkedApp = ({ app, text }: { app: string; text: Key }) => (
  <QelAppButton
    app={app}
    from="payroll.center.title"
    context={{ source: PayrollApplicationConstants.PAYROLL_CENTER }}
    text={text}
    autoId={`vandrel.app.payroll.center.${app}`}
  />
);

/** How many finished payrolls are shown at first. There may be years of them. */
const shownAtFirst = 10;

function PayPeriodList({
  heading,
  payPeriods,
}: {
  heading: Key;
  payPeriods: readonly PayPeriod[];
}) {
  const text = useText<Key>();
  const [showsAll, setShowsAll] = useState(false);
  if (payPeriods.length === 0) return null;
  const shownPayPeriods = showsAll ? payPeriods : payPeriods.slice(0, shownAtFirst);
  return (
    <section>
      <h2>{text(heading)}</h2>
      <div className="zrt-container payroll-pay-periods">
        <QelCardList>
          {shownPayPeriods.map((payPeriod, index) => (
            <PayPeriodRow
              key={payPeriod.primaryId?.entityKey ?? index}
              payPeriod={payPeriod}
              isNext={index === 0}
            />
          ))}
        </QelCardList>
        {shownPayPeriods.length < payPeriods.length && (
          <QelButton
            kind="tertiary"
            text={text('payroll.center.showAll', payPeriods.length)}
            onClick={() => setShowsAll(true)}
          />
        )}
      </div>
    </section>
  );
}

type ShownStatus = PayPeriodStatus | 'HELD' | 'PAID';

const variants: Record<ShownStatus, string | undefined> = {
  INITIAL: undefined,
  ENTRY: 'informational',
  SUBMITTED: 'affirmative',
  HELD: 'warning',
  RELEASED: 'affirmative',
  PAID: 'affirmative',
};

function shownStatusOf(payPeriod: PayPeriod): ShownStatus | undefined {
  if (isHeld(payPeriod)) return 'HELD';
  return isPaid(payPeriod) ? 'PAID' : payPeriodStatusOf(payPeriod);
}

/** Returns the text of the button that opens the payroll: start, continue or view. */
function openTextOf(payPeriod: PayPeriod): Key {
  if (!isOpenForEntry(payPeriod)) return 'payroll.open.RELEASED';
  const isStarted = payPeriodStatusOf(payPeriod) !== 'INITIAL';
  return isStarted ? 'payroll.open.ENTRY' : 'payroll.open.INITIAL';
}

function PayPeriodRow({ payPeriod, isNext }: { payPeriod: PayPeriod; isNext: boolean }) {
  const text = useText<Key>();
  const dates = useDates();
  const hasPassed = useClock(() => isPastDeadline(payPeriod));
  const status = shownStatusOf(payPeriod);
  const id = payPeriod.primaryId?.entityKey;
  const isToDo = isOpenForEntry(payPeriod);
  const period = dates.period(payPeriod);
  const openText = text(openTextOf(payPeriod));
  return (
    <li>
      <span>
        <strong>{period || '–'}</strong>
        <small>{payPeriod.description}</small>
      </span>
      <span className="payroll-pay-period-dates">
        {payPeriod.checkDate &&
          text('payroll.checkDate', dates.day(payPeriod.checkDate, 'weekday'))}
        {isToDo && payPeriod.submitDateTime && (
          <small data-late={hasPassed || undefined}>
            {text(deadlineKey(hasPassed), dates.deadline(payPeriod.submitDateTime))}
          </small>
        )}
      </span>
      <ZrtStatus data-variant={status && variants[status]}>
        {status ? codeText('payroll.status.', status) : payPeriod.payPeriodStatusType?.name}
      </ZrtStatus>
      {id && (
        <ZrtButton
          data-variant={isToDo && isNext ? 'primary' : 'secondary'}
          aria-label={[openText, period, payPeriod.description].filter(Boolean).join(', ')}
          onClick={() => void inject(PayrollStage).open(id)}
        >
          {openText}
        </ZrtButton>
      )}
    </li>
  );
}

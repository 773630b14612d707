import './payroll-tile.css';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import type { PayPeriod } from '@vandrel/payroll/records';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { PayrollDataService } from '../data/payroll-data-service';
import { noneIfForbidden } from '../data/payroll-rest-service';
import { deadlineKey, isLate, isOpenForEntry } from '../model/pay-period';
import { applicationId, type LaunchContext } from '../stage/launch';
import { payrollEvents } from '../state/payroll-events';
import type { Key } from '../texts/en';

function open(appContext: LaunchContext) {
  inject(GlobalStateService)
    .setState({ app: applicationId }, { appContext })
    .catch(() => undefined);
}

/** Where a company's payrolls stand: the one that was submitted last, and the one to do next. */
export function PayrollTile() {
  const text = useText<Key>();
  const payPeriods = useTile({
    title: 'payroll.center.title',
    // Whoever may not run payroll has no use for the tile.
    load: ({ displayId }) => inject(PayrollDataService).getPayPeriods(displayId).catch(noneIfForbidden),
    onChange: (changed) => payrollEvents.PAYROLL_SUBMITTED.subscribe(changed).dispose,
  });
  if (!payPeriods) return null;
  const shown = [payPeriods.findLast((one) => !isOpenForEntry(one)), payPeriods.find(isOpenForEntry)].filter((one) => one !== undefined);
  const all = <QelButton kind="tertiary" text="payroll.stage.toCenter" onClick={() => open({ destination: 'Payroll Center' })} />;
  return (
    <QelCard header={text('payroll.center.title')} actions={all}>
      {shown.length === 0 && text('payroll.center.emptyTitle')}
      <QelRows className="payroll-tile">
        {shown.map((payPeriod) => (
          <PayrollLine key={payPeriod.primaryId.entityKey} payPeriod={payPeriod} />
        ))}
      </QelRows>
    </QelCard>
  );
}

function PayrollLine({ payPeriod }: { payPeriod: PayPeriod }) {
  const text = useText<Key>();
  const dates = useDates();
  const { id } = payPeriod.payPeriodStatusType;
  const isToDo = isOpenForEntry(payPeriod);
  return (
    <li>
      <span>
        <strong>{dates.period(payPeriod)}</strong>{' '}
        <ZrtStatus data-variant={isToDo ? undefined : 'affirmative'}>{text(`payroll.status.${id}`)}</ZrtStatus>
        <small data-late={(isToDo && isLate(payPeriod)) || undefined}>
          {isToDo
            ? text(deadlineKey(payPeriod), dates.deadline(payPeriod.submitDateTime))
            : text('payroll.checkDate', dates.day(payPeriod.checkDate, 'weekday'))}
        </small>
      </span>
      <QelButton kind="tertiary" size="small" onClick={() => open({ payPeriod, source: 'PAYROLL_TILE' })}>
        {text(`payroll.open.${id}`)}
        <span className="sr-only">, {dates.period(payPeriod)}</span>
      </QelButton>
    </li>
  );
}

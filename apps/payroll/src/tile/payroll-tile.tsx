import './payroll-tile.css';
import { useController } from '@vandrel/framework/controller';
import { type CustomDashboard, useCustomDashboard } from '@vandrel/framework/dashboard-tiles';
import { UserCancellationError } from '@vandrel/framework/errors';
import { GlobalStateService, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { makeAutoObservable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { PayrollDataService } from '../data/payroll-data-service';
import { noneIfForbidden } from '../data/payroll-rest-service';
import { useDates } from '../dates';
import { isLate, isOpenForEntry } from '../model/pay-period';
import type { PayPeriod } from '../remote';
import { applicationId, type LaunchContext } from '../stage/place';
import { payrollEvents } from '../state/payroll-events';
import type { Key } from '../texts/en';

/** Where a company's payrolls stand: the one that was submitted last, and the one to do next. */
export class PayrollTileController {
  payPeriods: readonly PayPeriod[] = [];

  constructor(
    private readonly dashboard: CustomDashboard | undefined,
    private readonly data = inject(PayrollDataService),
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect() {
    return [
      this.dashboard?.attachTileController(this, { id: 'PAYROLL_TILE', title: 'payroll.center.title', load: this.load }),
      // What it showed before is better than nothing.
      payrollEvents.PAYROLL_SUBMITTED.subscribe(() => void this.load().catch(() => undefined)).dispose,
    ];
  }

  get shown(): readonly PayPeriod[] {
    const last = this.payPeriods.findLast((one) => !isOpenForEntry(one));
    const next = this.payPeriods.find(isOpenForEntry);
    return [last, next].filter((one) => one !== undefined);
  }

  async load() {
    const payPeriods = await this.data.getPayPeriods(workingCompany()?.displayId ?? '').catch(noneIfForbidden);
    // Whoever runs no payroll has no use for the tile.
    if (!payPeriods) throw new UserCancellationError('No payroll.');
    runInAction(() => {
      this.payPeriods = payPeriods;
    });
  }

  open(payPeriod?: PayPeriod) {
    const appContext: LaunchContext = payPeriod ? { payPeriod, source: 'PAYROLL_TILE' } : { destination: 'Payroll Center' };
    inject(GlobalStateService)
      .setState({ app: applicationId }, { appContext })
      .catch(() => undefined);
  }
}

export const PayrollTile = observer(function PayrollTile() {
  const text = useText<Key>();
  const dashboard = useCustomDashboard();
  const tile = useController(() => new PayrollTileController(dashboard));
  const { shown } = tile;
  const all = <QelButton kind="tertiary" text="payroll.stage.toCenter" onClick={() => tile.open()} />;
  return (
    <QelCard header={text('payroll.center.title')} actions={all}>
      {shown.length === 0 && text('payroll.center.emptyTitle')}
      <ul className="payroll-tile">
        {shown.map((payPeriod) => (
          <PayrollLine key={payPeriod.primaryId.entityKey} payPeriod={payPeriod} tile={tile} />
        ))}
      </ul>
    </QelCard>
  );
});

function PayrollLine({ payPeriod, tile }: { payPeriod: PayPeriod; tile: PayrollTileController }) {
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
          {isToDo ? dates.deadline(payPeriod) : text('payroll.checkDate', dates.checkDate(payPeriod))}
        </small>
      </span>
      <QelButton kind="tertiary" size="small" onClick={() => tile.open(payPeriod)}>
        {text(`payroll.open.${id}`)}
        <span className="sr-only">, {dates.period(payPeriod)}</span>
      </QelButton>
    </li>
  );
}

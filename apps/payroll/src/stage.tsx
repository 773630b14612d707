import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { useController } from '@vandrel/framework/controller';
import { RemoteOperationError } from '@vandrel/framework/errors';
import { type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { SubappManager } from '@vandrel/framework/subapps';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { makeAutoObservable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { PayrollDataService } from './data/payroll-data-service';
import type { PayPeriod } from './remote';
import type { Key } from './texts/en';

/** The payroll center: a company's pay periods, from which one is entered. */
export class PayrollStageController {
  payPeriods: readonly PayPeriod[] = [];
  state: 'loading' | 'ready' | 'failed' | 'refused' = 'loading';
  private clientId = '';
  private readonly loads = latest();

  constructor(private readonly data = inject(PayrollDataService)) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect() {
    const unregister = inject(SubappManager).registerSubapp(this, {
      id: 'PAYROLL_HTML',
      load: ({ proposed }: StateChange) => {
        this.clientId = workingCompany(proposed)?.displayId ?? '';
        return this.load();
      },
    });
    return () => {
      this.loads.end();
      unregister();
    };
  }

  async load() {
    this.state = 'loading';
    this.payPeriods = [];
    try {
      const payPeriods = await this.loads.take(this.data.getPayPeriods(this.clientId));
      if (payPeriods === OVERTAKEN) return;
      runInAction(() => {
        this.payPeriods = payPeriods;
        this.state = 'ready';
      });
    } catch (error) {
      runInAction(() => {
        this.state = error instanceof RemoteOperationError && error.causedBy?.status === 403 ? 'refused' : 'failed';
      });
    }
  }
}

export const PayrollStage = observer(function PayrollStage() {
  const text = useText<Key>();
  const stage = useController(() => new PayrollStageController());
  return (
    <>
      <h1>{text('payroll.center.title')}</h1>
      {stage.state === 'refused' && <p>{text('payroll.center.noAccess')}</p>}
      {stage.state === 'failed' && (
        <p role="alert">
          {text('payroll.center.failed')} <ZrtButton onClick={stage.load}>{text('payroll.center.retry')}</ZrtButton>
        </p>
      )}
      {stage.state === 'ready' && stage.payPeriods.length === 0 && <p>{text('payroll.center.empty')}</p>}
      <ul aria-busy={stage.state === 'loading'}>
        {stage.payPeriods.map((payPeriod) => (
          <PayPeriodItem key={payPeriod.primaryId.entityKey} payPeriod={payPeriod} />
        ))}
      </ul>
    </>
  );
});

function PayPeriodItem({ payPeriod }: { payPeriod: PayPeriod }) {
  const text = useText<Key>();
  const locale = inject(LocaleService).getLocaleId();
  const day = new Intl.DateTimeFormat(locale, { dateStyle: 'medium' });
  const moment = new Intl.DateTimeFormat(locale, { dateStyle: 'medium', timeStyle: 'short' });
  const { description, startDate, endDate, checkDate, submitDateTime, payPeriodStatusType } = payPeriod;
  return (
    <li>
      {text('payroll.center.checkDate', day.format(checkDate.getDate()))}{' '}
      <small>
        {[
          description,
          text('payroll.center.period', day.format(startDate.getDate()), day.format(endDate.getDate())),
          text(`payroll.status.${payPeriodStatusType.id}`),
          ...(payPeriodStatusType.id === 'INITIAL' || payPeriodStatusType.id === 'ENTRY'
            ? [text('payroll.center.submitBy', moment.format(new Date(submitDateTime)))]
            : []),
        ].join(' · ')}
      </small>
    </li>
  );
}

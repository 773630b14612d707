import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { RemoteOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { partition } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import { PayrollDataService } from '../data/payroll-data-service';
import type { PayPeriod } from '../remote';
import { PayrollStage } from '../stage/payroll-stage';
import { payrollEvents } from '../state/payroll-events';
import type { PayrollClient } from '../state/payroll-state';

export const centerDisplay = 'vandrel.app.payroll.center';

const isOpen = ({ payPeriodStatusType: { id } }: PayPeriod) => id === 'INITIAL' || id === 'ENTRY';

/** The payrolls of a company: what is to be done next, and what has been done. */
export class PayrollCenterController {
  payPeriods: readonly PayPeriod[] | undefined = undefined;
  isRefused = false;
  private readonly loads = latest();

  constructor(
    private readonly client: PayrollClient,
    private readonly data = inject(PayrollDataService),
    private readonly stage = inject(PayrollStage),
  ) {
    makeAutoObservable<this, 'loads'>(this, { loads: false }, { autoBind: true, deep: false });
  }

  connect() {
    void this.load();
    const submissions = payrollEvents.PAYROLL_SUBMITTED.subscribe(() => void this.load());
    return () => {
      submissions.dispose();
      this.loads.end();
    };
  }

  /** What is due first stands first, and what was done last. */
  get sections(): { toDo: readonly PayPeriod[]; done: readonly PayPeriod[] } {
    const [toDo, done] = partition(this.payPeriods ?? [], isOpen);
    return { toDo, done: done.toReversed() };
  }

  async load() {
    try {
      const payPeriods = await this.loads.take(this.data.getPayPeriods(this.client.displayId));
      if (payPeriods === OVERTAKEN) return;
      runInAction(() => {
        this.payPeriods = payPeriods;
      });
    } catch (error) {
      if (error instanceof RemoteOperationError && error.causedBy?.status === 403) this.refuse();
      else inject(ErrorHandler).createErrorHandler(centerDisplay)(error);
    }
  }

  open(payPeriod: PayPeriod) {
    void this.stage.openPayroll(payPeriod.primaryId.entityKey);
  }

  private refuse() {
    this.isRefused = true;
  }
}

import { onChanges } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { PAY_PERIODS_CHANGED, undefinedIfForbidden } from '@vandrel/payroll/service';
import { partition } from 'es-toolkit';
import { isOpenForEntry } from '../model/pay-period';
import { PayrollDataService } from '../state/payroll-data-service';
import type { PayrollClient } from '../state/payroll-state';

/** The payrolls of a company: what is to be done next, and what has been done. */
export class PayrollCenterController {
  private readonly data = inject(PayrollDataService);
  /** What is due first stands first, and what was done last. */
  readonly payPeriods = new Load(async () => {
    const payPeriods = await this.data.getPayPeriods(this.client.displayId).catch(undefinedIfForbidden);
    if (!payPeriods) return undefined;
    const [toDo, done] = partition(payPeriods, isOpenForEntry);
    return { toDo, done: done.toReversed() };
  });

  constructor(private readonly client: PayrollClient) {}

  connect() {
    // What was to be done may be done.
    return [this.payPeriods.start(), onChanges(['PAYROLL_SUBMITTED', PAY_PERIODS_CHANGED], () => void this.payPeriods.replace())];
  }

  /** The user may not run this company's payroll. */
  get isForbidden(): boolean {
    return this.payPeriods.state === 'loaded' && this.payPeriods.value === undefined;
  }
}

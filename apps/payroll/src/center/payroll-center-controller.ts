import { onChanges } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { PAY_PERIODS_CHANGED, undefinedIfForbidden } from '@vandrel/payroll/service';
import { partition } from 'es-toolkit';
import { isOpenForEntry } from '../model/pay-period';
import { PayrollDataService } from '../state/payroll-data-service';
import type { PayrollClient } from '../state/payroll-state';

export class PayrollCenterController {
  private readonly data = inject(PayrollDataService);
  /** Open payrolls start with the next one due. Finished payrolls start with the latest. */
  readonly payPeriods = new Load(async () => {
    const payPeriods = await this.data
      .getPayPeriods(this.client.displayId)
      .catch(undefinedIfForbidden);
    if (!payPeriods) return undefined;
    const [toDo, done] = partition(payPeriods, isOpenForEntry);
    return { toDo, done: done.toReversed() };
  });

  constructor(private readonly client: PayrollClient) {}

  connect() {
    // After a submission, an open payroll may have become a finished one.
    return [
      this.payPeriods.start(),
      onChanges(
        ['PAYROLL_SUBMITTED', PAY_PERIODS_CHANGED],
        () => void this.payPeriods.keepAndLoad(),
      ),
    ];
  }

  get isForbidden(): boolean {
    return this.payPeriods.state === 'loaded' && this.payPeriods.value === undefined;
  }
}

import { inject } from '@vandrel/framework/injector';
import { makeAutoObservable, runInAction } from 'mobx';
import { PayrollDataService } from '../data/payroll-data-service';
import type { PayrollCheck } from '../model/payroll-check';
import type { CheckWithholdings } from '../model/withholding';
import { PayEntryStateManager } from './pay-entry-state-manager';
import { PayrollState } from './payroll-state';

/** The check that is open, and what its drawer has under way. */
export class CheckDetailStateManager {
  static readonly registeredName = 'CheckDetailStateManager';
  /** Its drawer is about to open. */
  gridLoadingByInitializingDrawer = false;

  constructor(
    readonly payrollState = inject(PayrollState),
    private readonly entry = inject(PayEntryStateManager),
    private readonly data: Pick<PayrollDataService, 'getWithholdings'> = inject(PayrollDataService),
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  selectCheck(check: PayrollCheck | undefined): void {
    this.payrollState.selectedCheck = check;
    this.payrollState.selectedChecksItem = check?.item;
  }

  /** All checks of the payee whose check is open. The open one stays the same object. */
  async reloadChecks(): Promise<void> {
    const { selectedChecksItem } = this.payrollState;
    if (selectedChecksItem) await this.entry.reloadPayeesChecks([selectedChecksItem]);
  }

  /** Loads the taxes of a check into it. */
  async getWithholdingsData(check = this.payrollState.selectedCheck): Promise<CheckWithholdings | undefined> {
    const { client, selectedPayPeriod } = this.payrollState;
    if (!check || !client || !selectedPayPeriod) return undefined;
    const key = { clientId: client.displayId, payPeriodId: selectedPayPeriod.primaryId.entityKey };
    const record = await this.data.getWithholdings(key, check.item.id, check.id.correlationId ?? '');
    runInAction(() => check.receiveWithholdings(record));
    return check.checkWithholdings;
  }
}

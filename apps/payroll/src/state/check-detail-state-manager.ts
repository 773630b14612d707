import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { runInAction } from 'mobx';
import type { PayrollCheck } from '../model/payroll-check';
import type { CheckWithholdings } from '../model/withholding';
import { PayEntryStateManager } from './pay-entry-state-manager';
import { PayrollDataService } from './payroll-data-service';
import { PayrollState } from './payroll-state';

export class CheckDetailStateManager {
  static readonly registeredName = 'CheckDetailStateManager';
  readonly payrollState = inject(PayrollState);
  private readonly entry = inject(PayEntryStateManager);
  private readonly data = inject(PayrollDataService);
  /** True while its drawer is about to open. */
  gridLoadingByInitializingDrawer = false;

  constructor() {
    observed(this);
  }

  selectCheck(check: PayrollCheck | undefined): void {
    this.payrollState.selectedCheck = check;
    this.payrollState.selectedChecksItem = check?.payee;
  }

  /** Loads all checks of the selected payee again. The selected check stays the same object. */
  async reloadChecks(): Promise<void> {
    const { selectedChecksItem } = this.payrollState;
    if (selectedChecksItem) await this.entry.reloadPayeesChecks([selectedChecksItem]);
  }

  /** Loads the taxes of a check, and stores them on it. */
  async getWithholdingsData(
    check = this.payrollState.selectedCheck,
  ): Promise<CheckWithholdings | undefined> {
    const { key, selectedPayPeriod } = this.payrollState;
    if (!check || !selectedPayPeriod) return undefined;
    const ask = () =>
      this.data.getWithholdings(
        key,
        check.payee.id,
        check.id.correlationId ?? '',
        check.getIsPrecalc(),
      );
    const record = await this.payrollState.loadUntilCurrent(ask);
    runInAction(() => check.receiveWithholdings(record));
    return check.checkWithholdings;
  }
}

import { type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { PayPeriod } from '@vandrel/payroll/records';
import { sortBy } from 'es-toolkit';
import { PayrollApplicationConstants } from '../constants';
import { ClientHelper } from '../state/client-helper';
import { PayrollDataService } from '../state/payroll-data-service';
import { PayrollState } from '../state/payroll-state';

const { PAYROLL_CENTER, PAYROLL_ENTRY_VIEW, QUICK_PAYROLL } = PayrollApplicationConstants;

export interface PayrollOptionsContext {
  previousView: string;
}

/** What the options apply to: one payroll, or all selected companies. */
interface OptionsContext {
  openedFrom: typeof QUICK_PAYROLL | typeof PAYROLL_CENTER;
  selectedCaids: readonly string[];
  /** The next payroll due comes first. */
  payPeriods?: readonly PayPeriod[];
  payPeriod?: PayPeriod & { _companyName: string };
}

/** Tells the options drawer from where it was opened, and for which companies. */
export class PayrollOptionsViewController {
  private readonly state = inject(PayrollState);
  private readonly clients = inject(ClientHelper);
  private readonly data = inject(PayrollDataService);

  constructor(private readonly previousView: string) {}

  async loadArguments(): Promise<[GlobalState, OptionsContext]> {
    return [inject(GlobalStateService).getState(), await this.loadContext()];
  }

  private async loadContext(): Promise<OptionsContext> {
    const { client, selectedPayPeriod } = this.state;
    if (this.previousView === PAYROLL_ENTRY_VIEW && client && selectedPayPeriod) {
      const payPeriod = { ...selectedPayPeriod, _companyName: client.displayName };
      return { openedFrom: QUICK_PAYROLL, selectedCaids: [client.caid], payPeriod };
    }
    const clients = this.clients.getSelectedClients();
    const payPeriods = await Promise.all(
      clients.map(({ displayId }) => this.data.getPayPeriods(displayId, ['INITIAL', 'ENTRY'])),
    );
    return {
      openedFrom: PAYROLL_CENTER,
      selectedCaids: clients.map(({ caid }) => caid),
      payPeriods: sortBy(payPeriods.flat(), [({ checkDate }) => checkDate?.day]),
    };
  }
}

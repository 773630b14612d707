import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { inject } from '@vandrel/framework/injector';
import { loadPayrollSecurity } from '@vandrel/payroll/security';
import { undefinedIfForbidden } from '@vandrel/payroll/service';
import { runInAction } from 'mobx';
import { firstValueFrom, type Subscription } from 'rxjs';
import { EarningLayouts } from './earning-layouts';
import { PayEntryStateManager } from './pay-entry-state-manager';
import { PayrollDataService } from './payroll-data-service';
import { PayrollPreferencesService } from './payroll-preferences-service';
import { type PayrollClient, PayrollState } from './payroll-state';

/** Opens a payroll, with all data that its screens need. If anything fails, nothing is opened. */
export class SinglePayrollInitializeManager {
  static readonly registeredName = 'SinglePayrollInitializeManager';
  readonly payrollState = inject(PayrollState);
  readonly payEntryStateManager = inject(PayEntryStateManager);
  private readonly data = inject(PayrollDataService);
  private readonly preferencesService = inject(PayrollPreferencesService);
  private readonly layouts = inject(EarningLayouts);
  private readonly opens = latestCallGuard();
  private preferences?: Subscription;
  /** Set by `lookupPayrollAccess`. */
  userHasPayroll = false;

  /**
   * Opens a payroll. Ask about unsaved changes first. Nothing is displayed until this resolves, so
   * no figure is shown that the user may not see. If they may not open the company's payroll,
   * `invalidClient` is set. Other failures reject.
   */
  async open(client: PayrollClient, payPeriodId: string): Promise<void> {
    const { payrollState: state } = this;
    this.close();
    state.client = client;
    const preferences = this.preferencesService.getPayrollPreferences(client.displayId);
    const key = { clientId: client.displayId, payPeriodId };
    const work = Promise.all([
      loadPayrollSecurity(client.caid),
      this.data.getPayPeriod(key),
      this.data.getClientPayrollData(client.displayId),
      this.data.getPayees(key),
      firstValueFrom(preferences),
    ]);
    const answers = await this.opens.take(work.catch(undefinedIfForbidden));
    if (answers === OVERTAKEN) return;
    runInAction(() => {
      if (answers) {
        const [payrollSecurity, selectedPayPeriod, clientPayrollData, payees, payrollPreferences] =
          answers;
        Object.assign(state, {
          payrollSecurity,
          selectedPayPeriod,
          clientPayrollData,
          payrollPreferences,
        });
        this.payEntryStateManager.receivePayees(payees);
      }
      state.invalidClient = !answers;
      state.initialized = true;
    });
    this.preferences = preferences.subscribe((payrollPreferences) =>
      Object.assign(state, { payrollPreferences }),
    );
  }

  /**
   * Loads whether the user may run the company's payroll, and sets `userHasPayroll`. No payroll has
   * to be open.
   */
  async lookupPayrollAccess(): Promise<void> {
    const { client, clientHelper } = this.payrollState;
    const security = await loadPayrollSecurity(
      (client ?? clientHelper.selectedClients)?.caid ?? '',
    );
    this.userHasPayroll = security.hasAccessToPayrollAdmin();
  }

  /** Closes the payroll. Called when the application closes, or another company is selected. */
  close(): void {
    this.opens.end();
    this.preferences?.unsubscribe();
    this.payrollState.close();
    this.layouts.setSelectedLayout(undefined);
  }
}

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

/** Opens a payroll: everything that its screens need to know, at once or not at all. */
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
   * Whoever calls has asked about unsaved work before. Until this resolves there is nothing to show, and so no figure that the
   * user may not see. A company whose payroll is closed to the user is marked `invalidClient`; other failures reject.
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
        const [payrollSecurity, selectedPayPeriod, clientPayrollData, payees, payrollPreferences] = answers;
        Object.assign(state, { payrollSecurity, selectedPayPeriod, clientPayrollData, payrollPreferences });
        this.payEntryStateManager.receivePayees(payees);
      }
      state.invalidClient = !answers;
      state.initialized = true;
    });
    this.preferences = preferences.subscribe((payrollPreferences) => Object.assign(state, { payrollPreferences }));
  }

  /** Whether the user may run payroll for the company, also while none is open: sets `userHasPayroll`. */
  async lookupPayrollAccess(): Promise<void> {
    const { client, clientHelper } = this.payrollState;
    const security = await loadPayrollSecurity((client ?? clientHelper.selectedClients)?.caid ?? '');
    this.userHasPayroll = security.hasAccessToPayrollAdmin();
  }

  /** Ends with the application, or when another company is chosen. */
  close(): void {
    this.opens.end();
    this.preferences?.unsubscribe();
    this.payrollState.close();
    this.layouts.setSelectedLayout(undefined);
  }
}

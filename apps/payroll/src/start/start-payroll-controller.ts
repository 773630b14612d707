import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { analytics } from '@vandrel/framework/analytics';
import { matchesMedia } from '@vandrel/framework/device';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { isSwitchedOn } from '@vandrel/framework/switches';
import type { PayEntryPreferences } from '@vandrel/payroll/records';
import type { PaidPayees } from '@vandrel/payroll/saving';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { loadBetaFlag, shouldShowAIBanner } from '../services/import-offer';
import { LoadStartPayrollDataService, QuickPayService } from '../services/pay-entry-services';
import { payrollDimensions } from '../services/payroll-analytics';
import { PayrollClientService } from '../services/payroll-client-service';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { PayrollStage } from '../steps/payroll-stage';
import type { Key } from '../texts/en';
import {
  type AutoCheckSummary,
  type AutoCheckTexts,
  autoCheckSummaryOf,
  autoCheckTextNames,
} from './auto-checks';

const textOf = translator<Key>();

export const startPayrollDisplayArea = 'vandrel.app.payroll.start';

export type StartPayrollOption = 'autoCreateChecks' | 'aiImport' | 'enterChecksMyself';

const startPayrollAnalytics = analytics(payrollDimensions, {
  start: (autoCreate: boolean) => ({
    action: 'Start Payroll: Continue',
    controlText: autoCreate ? 'Automatic checks' : 'Checks entered by hand',
  }),
});

/**
 * The first step of a payroll. The user starts with automatic checks, with imported hours, or with
 * empty checks.
 */
export class StartPayrollViewController {
  private readonly state = inject(PayrollState);
  private readonly entry = inject(PayEntryStateManager);
  private readonly stage = inject(PayrollStage);
  private readonly preferences = inject(LoadStartPayrollDataService);
  private readonly quickPay = inject(QuickPayService);
  payEntryPreferences: PayEntryPreferences | undefined = undefined;
  selectedStartPayrollOption: StartPayrollOption = 'autoCreateChecks';
  hasBetaFlag = false;
  private readonly work = latestCallGuard();

  constructor() {
    observed(this);
  }

  connect() {
    void this.load();
    return this.work.end;
  }

  get isPEOClient(): boolean {
    return this.state.clientHelper.isPEO();
  }
  get autoChecks(): AutoCheckSummary | undefined {
    if (!this.payEntryPreferences) return undefined;
    const { text } = inject(LocaleService);
    const texts = Object.fromEntries(
      autoCheckTextNames.map((name) => [name, text(`payroll.start.${name}`)]),
    ) as AutoCheckTexts;
    return autoCheckSummaryOf(this.payEntryPreferences, this.isPEOClient, texts);
  }
  /**
   * False for payrolls outside the schedule, such as bonuses. Workers have already got their usual
   * pay, so automatic checks would pay them twice.
   */
  private get isScheduled(): boolean {
    return Boolean(this.state.selectedPayPeriod?.frequencyType);
  }
  /** True if the automatic checks contain hours from approved time cards. */
  get hasTimeCards(): boolean {
    return this.hasAutoChecks && inject(PayrollClientService).hasQuonTime(this.state.key.clientId);
  }
  private get hasAutoChecks(): boolean {
    return this.isScheduled && this.autoChecks?.somethingIsChecked === true;
  }
  get checksText(): string | undefined {
    const { generatedPreferencesLabel } = this.autoChecks ?? {};
    return this.hasTimeCards
      ? `${generatedPreferencesLabel} ${textOf('payroll.start.timeCards')}`
      : generatedPreferencesLabel;
  }
  get shouldShowAIBanner(): boolean {
    return shouldShowAIBanner(this.state, this.hasBetaFlag);
  }
  /** The choices for the start. Without the feature switch, the import has a banner instead. */
  get startPayrollOptions(): readonly StartPayrollOption[] {
    const hasImport = this.shouldShowAIBanner && isSwitchedOn('PAYROLL_ITT_START_PAYROLL_UPDATES');
    return ['autoCreateChecks', ...(hasImport ? (['aiImport'] as const) : []), 'enterChecksMyself'];
  }

  async load() {
    const { client, key, clientHelper } = this.state;
    const branch = clientHelper.selectedClients?.getClientPlatformGroup().branch;
    try {
      const answers = await this.work.take(
        Promise.all([
          this.preferences.fetch(branch, key.clientId),
          loadBetaFlag(client?.caid ?? ''),
        ]),
      );
      if (answers === OVERTAKEN) return;
      runInAction(() => {
        [this.payEntryPreferences, this.hasBetaFlag] = answers;
        const previousOption = this.startPayrollOptions.find(
          (option) => option === this.state.selectedStartPayrollOption,
        );
        const defaultOption = this.hasAutoChecks ? 'autoCreateChecks' : 'enterChecksMyself';
        this.selectedStartPayrollOption = previousOption ?? defaultOption;
      });
    } catch (error) {
      inject(ErrorHandler).createErrorHandler(startPayrollDisplayArea)(error);
    }
  }

  select(option: StartPayrollOption) {
    this.selectedStartPayrollOption = option;
  }

  async continueToPayroll() {
    if (this.stage.isBusy) return;
    const autoCreate =
      this.selectedStartPayrollOption === 'autoCreateChecks' &&
      this.autoChecks?.somethingIsChecked === true;
    startPayrollAnalytics.start(autoCreate);
    this.state.selectedStartPayrollOption = this.selectedStartPayrollOption;
    if (this.selectedStartPayrollOption === 'aiImport') {
      await this.importTime();
      return;
    }
    // On touch devices no field gets the focus, because the keyboard would cover half of the screen.
    if (!matchesMedia('pointer: coarse')) this.state.payeeToFocus = {};
    if (autoCreate) await this.stage.next(this.createChecks, this.receiveChecks);
    else await this.stage.next();
  }

  importTime(): Promise<void> {
    return this.stage.show(PayrollApplicationConstants.PAYROLL_ITT_VIEW);
  }

  private createChecks() {
    return this.quickPay.getQuickPayData({ payPeriod: this.state.selectedPayPeriod! });
  }
  private async receiveChecks(answer: PaidPayees) {
    await this.entry.receivePaidPayees(answer);
  }
}

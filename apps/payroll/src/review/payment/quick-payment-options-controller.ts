import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { sendEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import type { PaymentMethod } from '@vandrel/payroll/records';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../../constants';
import { PayrollState } from '../../state/payroll-state';
import { SinglePayrollInitializeManager } from '../../state/single-payroll-initialize-manager';
import type { QuickPaymentOptionsContext } from '../drawer-contexts';
import { reviewAnalytics } from '../review-analytics';
import { ACH, isAllowed, optionsOf, RTP } from './payment-methods';

export const quickPaymentMessageArea = 'quick-paymentOption-drawer-error';
/** After this number of failures in a row, no retry is offered. */
const maxFailures = 3;

/**
 * The drawer that compares payment methods: which are available, and how many workers' banks accept
 * the fastest.
 */
export class QuickPaymentOptionsController {
  private readonly state = inject(PayrollState);
  private readonly payrollAccess = inject(SinglePayrollInitializeManager);
  context: Partial<QuickPaymentOptionsContext> = {};
  isRtpEligible = true;
  isSdaEligible = true;
  isEligibilityDataLoading = true;
  fpaRtpEligibleWorkerCount: number | null = null;
  fpaTotalWorkerCount: number | null = null;
  isRtpWorkerEligibilityDataLoading = false;
  /** The number of failures in a row. */
  rtpEligibilityCallFailCount = 0;
  readonly edit = new EditDrawer({
    open: (context: Partial<QuickPaymentOptionsContext>) => {
      this.context = context;
      void this.load();
      return { method: this.currentMethod };
    },
    save: ({ method }) => this.applyQuickPaymentOptions(method),
  });
  private readonly eligibilityLoads = latestCallGuard();
  private readonly countLoads = latestCallGuard();

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    return [this.eligibilityLoads.end, this.countLoads.end];
  }

  /**
   * True if the dashboard opened the drawer. It then gets the company and pay period with its
   * context.
   */
  get isIntelligentPayrollTileActive(): boolean {
    return this.context.payPeriodId !== undefined;
  }
  get isChanged(): boolean {
    return this.edit.value?.method !== this.currentMethod;
  }
  isUnavailable(method: PaymentMethod): boolean {
    const { isRtpDisabled, isSdachDisabled } = this.context;
    if (method === ACH) return false;
    if (method === RTP) return Boolean(isRtpDisabled) || !this.isRtpEligible;
    return Boolean(isSdachDisabled) || !this.isSdaEligible;
  }
  get displayRTPEligibilityData(): boolean {
    return (this.fpaTotalWorkerCount ?? 0) > 0;
  }
  get canRetryCount(): boolean {
    return this.rtpEligibilityCallFailCount < maxFailures;
  }

  /**
   * Loads which faster methods are available. For users without access to payroll there are none,
   * and no request is sent.
   */
  async load(): Promise<void> {
    void this.getFPAWorkersEligibilityCount();
    this.isEligibilityDataLoading = true;
    try {
      const answers = await this.eligibilityLoads.take(
        Promise.all([this.checkRtpEligibility(), this.checkSdaEligibility()]),
      );
      if (answers === OVERTAKEN) return;
      runInAction(() => {
        [this.isRtpEligible, this.isSdaEligible] = answers;
      });
    } catch (error) {
      inject(ErrorHandler).createErrorHandler(quickPaymentMessageArea)(error);
    }
    this.isEligibilityDataLoading = false;
  }

  async checkRtpEligibility(): Promise<boolean> {
    const key = await this.keyIfPermitted();
    if (!key) return false;
    const eligibility = await payrollService.rtpEligibility({
      ...key,
      fastpaymentawareness: true,
      total: 0,
    });
    return isAllowed(eligibility);
  }
  async checkSdaEligibility(): Promise<boolean> {
    const key = await this.keyIfPermitted();
    if (!key) return false;
    const eligibility = await payrollService.sdachEligibility({
      ...key,
      fastpaymentawareness: true,
    });
    return isAllowed(eligibility);
  }

  async getFPAWorkersEligibilityCount(): Promise<void> {
    const { guid: userGuid } = userInfo();
    this.setCounts(null, null);
    this.isRtpWorkerEligibilityDataLoading = true;
    const usePayPeriodChecks = !this.isIntelligentPayrollTileActive;
    const loading = payrollService
      .workerEligibility({ ...this.key, userGuid, usePayPeriodChecks })
      .catch(() => undefined);
    const counts = await this.countLoads.take(loading);
    if (counts === OVERTAKEN) return;
    runInAction(() => {
      this.isRtpWorkerEligibilityDataLoading = false;
      this.rtpEligibilityCallFailCount = counts ? 0 : this.rtpEligibilityCallFailCount + 1;
    });
    if (counts) this.setCounts(counts.rtpEligibleWorkerCount, counts.totalWorkerCount);
  }

  private applyQuickPaymentOptions(method: PaymentMethod) {
    const { PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE } = PayrollApplicationConstants;
    sendEvent(
      'Passing from QuickPaymentOptionsDrawer',
      PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE,
      optionsOf(method),
    );
    const {
      isRtpDisabled = false,
      isSdachDisabled = false,
      defaultPaymentOptionForGA,
    } = this.context;
    reviewAnalytics.choosePayment(
      'Drawer',
      { isRtpDisabled, isSdachDisabled, defaultPaymentOptionForGA },
      method,
    );
    reviewAnalytics.updatePayment(
      `Eligible: ${this.fpaRtpEligibleWorkerCount} of ${this.fpaTotalWorkerCount}`,
    );
  }

  private get currentMethod(): PaymentMethod {
    return this.context.quickpaymentSelection ?? ACH;
  }
  private get key(): PayrollKey {
    const { clientId = this.state.key.clientId, payPeriodId = this.state.key.payPeriodId } =
      this.context;
    return { clientId, payPeriodId };
  }
  private async keyIfPermitted(): Promise<PayrollKey | undefined> {
    await this.payrollAccess.lookupPayrollAccess();
    return this.payrollAccess.userHasPayroll ? this.key : undefined;
  }
  private setCounts(eligible: number | null, total: number | null) {
    this.fpaRtpEligibleWorkerCount = eligible;
    this.fpaTotalWorkerCount = total;
  }
}

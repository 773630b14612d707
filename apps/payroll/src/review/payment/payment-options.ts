import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isMissing } from '@vandrel/framework/errors';
import { onEvent, sendEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { ClientPayrollProduct, PaymentMethod } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../../constants';
import { PayrollDrawerHelper } from '../../services/payroll-drawer-helper';
import type { QuickPaymentOptions, QuickPaymentOptionsContext } from '../drawer-contexts';
import { reviewAnalytics } from '../review-analytics';
import { ReviewPayrollStateManager } from '../review-payroll-state-manager';
import type { ReviewedPayroll } from '../reviewed-payroll';
import {
  ACH,
  allowedPayment,
  isAllowed,
  methodOf,
  paymentAfter,
  RTP,
  SDACH,
  usualPayment,
} from './payment-methods';

const { PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE, EVENTING_SERVICE_QUICK_PAYMENT_DIRTY } =
  PayrollApplicationConstants;
const logger = Logger.get('vandrel.app.payroll.review.payment');

/**
 * The payment method of the payroll: the company's usual one, unless the user chooses another here.
 */
export class PaymentOptions {
  private readonly review = inject(ReviewPayrollStateManager);
  quickPaymentSelection: PaymentMethod = ACH;
  defaultPaymentOptionForGA: PaymentMethod | undefined = undefined;
  /** The method that the user has chosen on this page. */
  paymentOverrideSelected: PaymentMethod | undefined = undefined;
  isDirectDepositBlocked = false;
  isRtpDisabled = false;
  isSdachDisabled = false;
  errorLoadingPayrollOverrides = false;
  /** True if the firm has no service for other payment methods. */
  isChoiceMissing = false;
  errorLoadingRtporSda = false;
  qpoLoadingState = true;
  private isQpoWarningShownBefore = false;
  private readonly loads = latestCallGuard();

  constructor(
    private readonly payroll: ReviewedPayroll,
    private readonly regenerateReports: () => void,
  ) {
    observed(this);
  }

  connect() {
    void this.load();
    return [
      onEvent<QuickPaymentOptions>(
        PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE,
        this.quickPaymentDrawerOutput,
      ),
      this.loads.end,
    ];
  }

  /**
   * The displayed method: the user's choice, or else that of the submission, or else the usual one.
   */
  get selection(): PaymentMethod {
    return (
      this.paymentOverrideSelected ??
      this.review.submitPayrollResponse?.paymentMethod ??
      this.quickPaymentSelection
    );
  }
  /** True if the payment method was changed after the payroll was submitted. */
  get isChangedSinceSubmission(): boolean {
    const { paymentOverrideSelected: chosenMethod, review } = this;
    return (
      chosenMethod !== undefined &&
      review.submitPayrollResponse !== undefined &&
      chosenMethod !== review.submitPayrollResponse.paymentMethod
    );
  }
  /**
   * The payment method to submit. Undefined keeps the company's arrangement, such as checks. That
   * is also the case if the available methods couldn't be loaded.
   */
  get submittedQpoSelection(): PaymentMethod | undefined {
    if (this.isDirectDepositBlocked) return undefined;
    if (this.paymentOverrideSelected) return this.paymentOverrideSelected;
    const isUnknown = this.errorLoadingPayrollOverrides || this.errorLoadingRtporSda;
    const isUsualArrangement = this.selection === ACH && !this.defaultPaymentOptionForGA;
    return isUnknown || isUsualArrangement ? undefined : this.selection;
  }
  /**
   * True if the company's products include direct deposit. False doesn't prove the opposite,
   * because the firm may use other product numbers.
   */
  get directDepositProductExists(): boolean {
    return usualPayment(this.products).hasDirectDeposit;
  }
  /** True if the usual method applies, but it isn't known which one that is. */
  get isAsUsual(): boolean {
    const isKnown = this.directDepositProductExists && !this.errorLoadingPayrollOverrides;
    return this.paymentOverrideSelected === undefined && !isKnown;
  }
  isUnavailable(method: PaymentMethod): boolean {
    return (method === RTP && this.isRtpDisabled) || (method === SDACH && this.isSdachDisabled);
  }
  /**
   * True if the user can choose a method, because a faster one is available. This depends only on
   * the service, not on the company's products.
   */
  get hasChoice(): boolean {
    const hasFasterMethod = !this.isUnavailable(RTP) || !this.isUnavailable(SDACH);
    return (
      !this.qpoLoadingState && !this.isDirectDepositBlocked && (hasFasterMethod || !this.isAsUsual)
    );
  }

  async load(): Promise<void> {
    this.qpoLoadingState = true;
    this.errorLoadingPayrollOverrides = false;
    this.errorLoadingRtporSda = false;
    this.getRestPayrollDefaults();
    try {
      const answer = await this.loads.take(payrollService.payrollOverrides(this.payroll.key));
      if (answer === OVERTAKEN) return;
      const { isDirectDepositBlocked, method } = paymentAfter(
        answer.payrollOverrides ?? [],
        this.quickPaymentSelection,
      );
      // During a retry, the user may already have chosen a method.
      const quickPaymentSelection = this.paymentOverrideSelected ?? method;
      runInAction(() => {
        this.isDirectDepositBlocked = isDirectDepositBlocked;
        this.quickPaymentSelection = quickPaymentSelection;
      });
      if (isDirectDepositBlocked) this.finish();
      else await this.initRtpSdach();
    } catch (error) {
      logger.error('payroll overrides load stopped because:', error);
      runInAction(() => {
        this.errorLoadingPayrollOverrides = true;
        this.isChoiceMissing = isMissing(error);
      });
    }
  }

  choose(method: PaymentMethod): void {
    if (method === this.selection) return;
    this.quickPaymentSelection = method;
    this.makePayPeriodDirty({ isFromDrawer: false });
  }

  /** Handles the choice that the drawer sends. */
  quickPaymentDrawerOutput(options: QuickPaymentOptions): void {
    const chosenMethod = methodOf(options);
    if (chosenMethod === this.selection) return;
    this.quickPaymentSelection = chosenMethod;
    this.makePayPeriodDirty({ isFromDrawer: true });
  }

  openQuickPaymentOptionsDrawer(): void {
    const { errorLoadingRtporSda, isRtpDisabled, isSdachDisabled, defaultPaymentOptionForGA } =
      this;
    const context: QuickPaymentOptionsContext = {
      quickpaymentSelection: this.selection,
      isOpenQuickPaymentOptionsTile: true,
      errorLoadingRtporSda,
      isRtpDisabled,
      isSdachDisabled,
      defaultPaymentOptionForGA,
    };
    reviewAnalytics.comparePayment(this);
    void inject(PayrollDrawerHelper).openQuickPaymentOptionsDrawer(context);
  }

  private get products(): readonly ClientPayrollProduct[] {
    return this.review.payrollState.clientPayrollData?.clientPayrollProducts ?? [];
  }
  private getRestPayrollDefaults() {
    const { method } = usualPayment(this.products);
    this.defaultPaymentOptionForGA = method;
    this.quickPaymentSelection = method ?? ACH;
  }

  private async initRtpSdach() {
    const { key } = this.payroll;
    const loading = Promise.allSettled([
      payrollService.sdachEligibility(key),
      payrollService.rtpEligibility(key),
    ]);
    const answers = await this.loads.take(loading);
    if (answers === OVERTAKEN) return;
    runInAction(() => {
      const [sameDay, realTime] = answers;
      /** Undefined if the request failed, so that nobody knows. */
      const isDisabledBy = (answer: (typeof answers)[number]): boolean | undefined => {
        if (answer.status === 'fulfilled') return !isAllowed(answer.value);
        // If the firm has no service for a method, the method isn't available.
        return isMissing(answer.reason) ? true : undefined;
      };
      this.isSdachDisabled = isDisabledBy(sameDay) ?? this.isSdachDisabled;
      this.isRtpDisabled = isDisabledBy(realTime) ?? this.isRtpDisabled;
      this.errorLoadingRtporSda = answers.some((answer) => isDisabledBy(answer) === undefined);
      if (!this.review.payrollState.isSelectedPayPeriodReleased()) {
        this.quickPaymentSelection = allowedPayment(this.quickPaymentSelection, this);
      }
      if (this.paymentOverrideSelected) this.paymentOverrideSelected = this.quickPaymentSelection;
    });
    this.finish();
    if (!this.errorLoadingRtporSda) reviewAnalytics.showPayment(this.payroll.checkDay, this);
  }

  private finish() {
    this.qpoLoadingState = false;
    reviewAnalytics.endPayment(this.payroll.checkDay);
  }

  /**
   * After a change of the method, the reports are outdated. So is the submission, if there was one.
   */
  private makePayPeriodDirty({ isFromDrawer }: { isFromDrawer: boolean }) {
    const method = this.quickPaymentSelection;
    this.paymentOverrideSelected = method;
    if (this.review.payrollState.isSelectedPayPeriodReleased()) {
      if (!this.isQpoWarningShownBefore) {
        const message = new VandrelMessage(
          undefined,
          'payroll.review.payment.releasedWarning',
          'WARNING',
        );
        void showMessage(message);
      }
      this.isQpoWarningShownBefore = true;
      sendEvent('Passing from ReviewPayrollViewController', EVENTING_SERVICE_QUICK_PAYMENT_DIRTY);
    }
    if (!isFromDrawer) reviewAnalytics.choosePayment('Review', this, method);
    this.regenerateReports();
  }
}

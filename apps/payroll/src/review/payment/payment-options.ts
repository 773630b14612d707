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
import { ACH, allowedPayment, isAllowed, methodOf, paymentAfter, RTP, SDACH, usualPayment } from './payment-methods';

const { PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE, EVENTING_SERVICE_QUICK_PAYMENT_DIRTY } = PayrollApplicationConstants;
const logger = Logger.get('vandrel.app.payroll.review.payment');

/** How the payroll is paid: in the company's usual way, unless somebody chooses another here. */
export class PaymentOptions {
  private readonly review = inject(ReviewPayrollStateManager);
  quickPaymentSelection: PaymentMethod = ACH;
  defaultPaymentOptionForGA: PaymentMethod | undefined = undefined;
  /** What somebody has chosen on this page. */
  paymentOverrideSelected: PaymentMethod | undefined = undefined;
  isDirectDepositBlocked = false;
  isRtpDisabled = false;
  isSdachDisabled = false;
  errorLoadingPayrollOverrides = false;
  /** The firm has no service for other ways than the usual one. */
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
    return [onEvent<QuickPaymentOptions>(PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE, this.quickPaymentDrawerOutput), this.loads.end];
  }

  /** What shows: the choice made here, else the method of the submission, else the usual one. */
  get selection(): PaymentMethod {
    return this.paymentOverrideSelected ?? this.review.submitPayrollResponse?.paymentMethod ?? this.quickPaymentSelection;
  }
  /** The payroll has been submitted, and is to be paid another way now. */
  get isChangedSinceSubmission(): boolean {
    const { paymentOverrideSelected: chosen, review } = this;
    return chosen !== undefined && review.submitPayrollResponse !== undefined && chosen !== review.submitPayrollResponse.paymentMethod;
  }
  /** Sent with the submission. Undefined has the payroll paid as arranged, such as by check, also when the possible ways could not be loaded. */
  get submittedQpoSelection(): PaymentMethod | undefined {
    if (this.isDirectDepositBlocked) return undefined;
    const isUnknown = this.errorLoadingPayrollOverrides || this.errorLoadingRtporSda;
    const isArranged = this.selection === ACH && !this.defaultPaymentOptionForGA;
    return this.paymentOverrideSelected ?? (isUnknown || isArranged ? undefined : this.selection);
  }
  /** Of a product that isn’t among them nobody knows whether the company has it: the firm may number it otherwise. */
  get directDepositProductExists(): boolean {
    return usualPayment(this.products).hasDirectDeposit;
  }
  /** Nobody has chosen another way, and which one that is isn’t known. */
  get isAsUsual(): boolean {
    const isKnown = this.directDepositProductExists && !this.errorLoadingPayrollOverrides;
    return this.paymentOverrideSelected === undefined && !isKnown;
  }
  isClosed(method: PaymentMethod): boolean {
    return (method === RTP && this.isRtpDisabled) || (method === SDACH && this.isSdachDisabled);
  }
  /** A faster way is possible: the service says so, whatever it calls the company’s products. */
  get isChoice(): boolean {
    const isFaster = !this.isClosed(RTP) || !this.isClosed(SDACH);
    return !this.qpoLoadingState && !this.isDirectDepositBlocked && (isFaster || !this.isAsUsual);
  }

  async load(): Promise<void> {
    this.qpoLoadingState = true;
    this.errorLoadingPayrollOverrides = false;
    this.errorLoadingRtporSda = false;
    this.getRestPayrollDefaults();
    try {
      const answer = await this.loads.take(payrollService.payrollOverrides(this.payroll.key));
      if (answer === OVERTAKEN) return;
      const { isDirectDepositBlocked, method } = paymentAfter(answer.payrollOverrides ?? [], this.quickPaymentSelection);
      // When this is another try, somebody may have chosen already.
      const quickPaymentSelection = this.paymentOverrideSelected ?? method;
      runInAction(() => Object.assign(this, { isDirectDepositBlocked, quickPaymentSelection }));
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
    this.makePayPeriodDirty(false);
  }

  /** What the drawer has announced. */
  quickPaymentDrawerOutput(options: QuickPaymentOptions): void {
    const chosen = methodOf(options);
    if (chosen === this.selection) return;
    this.quickPaymentSelection = chosen;
    this.makePayPeriodDirty(true);
  }

  openQuickPaymentOptionsDrawer(): void {
    const { errorLoadingRtporSda, isRtpDisabled, isSdachDisabled, defaultPaymentOptionForGA } = this;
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
    const checks = Promise.allSettled([payrollService.sdachEligibility(key), payrollService.rtpEligibility(key)]);
    const answers = await this.loads.take(checks);
    if (answers === OVERTAKEN) return;
    runInAction(() => {
      const [sameDay, realTime] = answers;
      // What the firm has no service for isn’t possible with it.
      const isClosed = (answer: (typeof answers)[number]) =>
        answer.status === 'fulfilled' ? !isAllowed(answer.value) : isMissing(answer.reason) || undefined;
      this.isSdachDisabled = isClosed(sameDay) ?? this.isSdachDisabled;
      this.isRtpDisabled = isClosed(realTime) ?? this.isRtpDisabled;
      this.errorLoadingRtporSda = answers.some((answer) => isClosed(answer) === undefined);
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

  /** After a choice the reports are out of date and, once the payroll has been submitted, so is the submission. */
  private makePayPeriodDirty(isFromDrawer: boolean) {
    const method = this.quickPaymentSelection;
    this.paymentOverrideSelected = method;
    if (this.review.payrollState.isSelectedPayPeriodReleased()) {
      if (!this.isQpoWarningShownBefore) {
        const message = new VandrelMessage(undefined, 'payroll.review.payment.releasedWarning', 'WARNING');
        void showMessage(message);
      }
      this.isQpoWarningShownBefore = true;
      sendEvent('Passing from ReviewPayrollViewController', EVENTING_SERVICE_QUICK_PAYMENT_DIRTY);
    }
    if (!isFromDrawer) reviewAnalytics.choosePayment('Review', this, method);
    this.regenerateReports();
  }
}

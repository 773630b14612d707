import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { makeAutoObservable, runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../../constants';
import { RestPayrollsService, RestQuickPaymentsEligibilityService } from '../../data/review-services';
import type { Eligibility, PaymentMethod } from '../../remote';
import { PayrollAnalytics } from '../../services/payroll-analytics';
import { PayrollDrawerHelper } from '../../services/payroll-drawer-helper';
import { ReviewPayrollStateManager } from '../../state/review-payroll-state-manager';
import type { QuickPaymentOptions, QuickPaymentOptionsContext } from '../drawer-contexts';
import type { ReviewedPayroll } from '../reviewed-payroll';
import { ACH, allowedPayment, paymentAfter, RTP, SDACH, usualPayment } from './payment-methods';

const { PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE, EVENTING_SERVICE_QUICK_PAYMENT_DIRTY } = PayrollApplicationConstants;
const logger = Logger.get('vandrel.app.payroll.review.payment');

export const isAllowed = ({ validationErrors = [] }: Eligibility): boolean => validationErrors.length === 0;
export const methodOf = ({ rtpFlag, sdachFlag }: QuickPaymentOptions): PaymentMethod => (rtpFlag ? RTP : sdachFlag ? SDACH : ACH);

/** How the direct deposits of a payroll reach their people: as is usual for the company, unless somebody chooses otherwise. */
export class PaymentOptions {
  quickPaymentSelection: PaymentMethod = ACH;
  defaultPaymentOptionForGA: PaymentMethod | undefined = undefined;
  /** Sent with the reports, once the way has been changed here. */
  paymentOverrideSelected: PaymentMethod | undefined = undefined;
  directDepositProductExists = false;
  isDirectDepositBlocked = false;
  isRtpDisabled = false;
  isSdachDisabled = false;
  errorLoadingPayrollOverrides = false;
  errorLoadingRtporSda = false;
  qpoLoadingState = true;
  private isQpoWarningShownBefore = false;
  private readonly loads = latest();

  constructor(
    private readonly payroll: ReviewedPayroll,
    private readonly regenerateReports: () => void,
    private readonly review = inject(ReviewPayrollStateManager),
    private readonly payrolls: Pick<RestPayrollsService, 'getPayrollOverrides'> = inject(RestPayrollsService),
    private readonly eligibility: Pick<RestQuickPaymentsEligibilityService, 'getRtpEligibility' | 'getSdachEligibility'> = inject(
      RestQuickPaymentsEligibilityService,
    ),
    private readonly analytics = inject(PayrollAnalytics),
  ) {
    makeAutoObservable<this, 'loads'>(this, { loads: false }, { autoBind: true, deep: false });
  }

  connect() {
    const subscription = inject(EventingService).subscribe<QuickPaymentOptions>(PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE, ({ payload }) =>
      this.quickPaymentDrawerOutput(payload),
    );
    void this.load();
    return () => {
      subscription.unregister();
      this.loads.end();
    };
  }

  /** What has been submitted, as long as nobody has changed it since. */
  get selection(): PaymentMethod {
    return this.paymentOverrideSelected ?? this.review.submitPayrollResponse?.paymentMethod ?? this.quickPaymentSelection;
  }
  /** The payroll has been submitted, and is to be paid another way now. */
  get isChangedSinceSubmission(): boolean {
    const { submitPayrollResponse } = this.review;
    return submitPayrollResponse !== undefined && this.selection !== submitPayrollResponse.paymentMethod;
  }
  /** Sent with the submission: what shows. Without it the payroll is paid as arranged, as it is when nobody knows what is possible. */
  get submittedQpoSelection(): PaymentMethod | undefined {
    const isUnknown = this.errorLoadingPayrollOverrides || this.errorLoadingRtporSda;
    const isArranged = this.selection === ACH && !this.defaultPaymentOptionForGA;
    return this.paymentOverrideSelected ?? (isUnknown || isArranged ? undefined : this.selection);
  }
  get isByCheck(): boolean {
    return !this.directDepositProductExists || this.isDirectDepositBlocked;
  }
  isClosed(method: PaymentMethod): boolean {
    return (method === RTP && this.isRtpDisabled) || (method === SDACH && this.isSdachDisabled);
  }

  async load(): Promise<void> {
    this.qpoLoadingState = true;
    this.errorLoadingPayrollOverrides = false;
    this.errorLoadingRtporSda = false;
    this.getRestPayrollDefaults();
    const { clientId, payPeriodId } = this.payroll.key;
    try {
      const answer = await this.loads.take(this.payrolls.getPayrollOverrides(clientId, payPeriodId));
      if (answer === OVERTAKEN) return;
      const { isDirectDepositBlocked, method } = paymentAfter(answer.data.data.payrollOverrides, this.quickPaymentSelection);
      // Somebody may have chosen already, when this is another try.
      const quickPaymentSelection = this.paymentOverrideSelected ?? method;
      runInAction(() => Object.assign(this, { isDirectDepositBlocked, quickPaymentSelection }));
      if (isDirectDepositBlocked) this.finish();
      else await this.initRtpSdach();
    } catch (error) {
      logger.error('payroll overrides load stopped because:', error);
      runInAction(() => {
        this.errorLoadingPayrollOverrides = true;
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
    this.analytics.quickPaymentOptionsLearnMore(this);
    void inject(PayrollDrawerHelper).openQuickPaymentOptionsDrawer(context);
  }

  private getRestPayrollDefaults() {
    const { hasDirectDeposit, method } = usualPayment(this.review.payrollState.clientPayrollData?.clientPayrollProducts ?? []);
    this.directDepositProductExists = hasDirectDeposit;
    this.defaultPaymentOptionForGA = method;
    this.quickPaymentSelection = method ?? ACH;
  }

  private async initRtpSdach() {
    const { clientId, payPeriodId } = this.payroll.key;
    const checks = Promise.allSettled([
      this.eligibility.getSdachEligibility(clientId, payPeriodId),
      this.eligibility.getRtpEligibility(clientId, payPeriodId),
    ]);
    const answers = await this.loads.take(checks);
    if (answers === OVERTAKEN) return;
    runInAction(() => {
      const [sameDay, realTime] = answers;
      if (sameDay.status === 'fulfilled') this.isSdachDisabled = !isAllowed(sameDay.value.data.data);
      if (realTime.status === 'fulfilled') this.isRtpDisabled = !isAllowed(realTime.value.data.data);
      this.errorLoadingRtporSda = answers.some(({ status }) => status === 'rejected');
      if (!this.review.payrollState.isSelectedPayPeriodReleased()) {
        this.quickPaymentSelection = allowedPayment(this.quickPaymentSelection, this);
      }
      if (this.paymentOverrideSelected) this.paymentOverrideSelected = this.quickPaymentSelection;
    });
    this.finish();
    if (!this.errorLoadingRtporSda) this.analytics.quickPaymentOptionsCardLoaded(this.payroll.checkDay, this);
  }

  private finish() {
    this.qpoLoadingState = false;
    this.analytics.endQuickPaymentOptionsCard(this.payroll.checkDay);
  }

  /** The payroll is no longer what its reports say and, once it has been submitted, what has been submitted. */
  private makePayPeriodDirty(isFromDrawer: boolean) {
    const method = this.quickPaymentSelection;
    this.paymentOverrideSelected = method;
    if (this.review.payrollState.isSelectedPayPeriodReleased()) {
      if (!this.isQpoWarningShownBefore) {
        const message = new VandrelMessage(undefined, 'payroll.review.payment.releasedWarning', 'WARNING');
        void inject(INotificationService).displaySingleMessage({ message });
      }
      this.isQpoWarningShownBefore = true;
      void inject(EventingService).announce('Passing from ReviewPayrollViewController', EVENTING_SERVICE_QUICK_PAYMENT_DIRTY);
    }
    if (!isFromDrawer) this.analytics.selectQuickPaymentOption('Review', this, method);
    this.regenerateReports();
  }
}

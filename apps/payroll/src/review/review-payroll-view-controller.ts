import { objection } from '@vandrel/framework/errors';
import { mayHaveArrived } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { Logger } from '@vandrel/framework/logger';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { payPeriodStatusOf, payrollService } from '@vandrel/payroll/service';
import { PayrollApplicationConstants } from '../constants';
import { isPaid } from '../model/pay-period';
import { clientType } from '../services/payroll-analytics';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { isConfiguredForVandrelPreCheck } from '../services/products';
import { PayrollState } from '../state/payroll-state';
import { type DeliveryPackage, getPackageAndDeliveryData } from './delivery-package';
import { PaymentOptions } from './payment/payment-options';
import { PayrollSubmission, type SubmissionPhase } from './payroll-submission';
import { PreprocessingReports } from './reports/preprocessing-reports';
import { ReviewAlerts } from './review-alerts';
import { reviewAnalytics } from './review-analytics';
import { ReviewDeadlines } from './review-deadlines';
import { ReviewPayrollStateManager } from './review-payroll-state-manager';
import { isReviewFeatureOn } from './review-switches';
import { reviewedPayroll } from './reviewed-payroll';
import { notifyOfSubmission, reasonsOf } from './submission-outcome';
import { SubmitBanner } from './submit-banner';
import { askToSubmit } from './submit-dialog';
import { payHashOf, type ReviewTotals, reviewTotalsOf } from './totals';

const logger = Logger.get('vandrel.app.payroll.review');

/** Controls the review page. It loads the payroll's data, submits it, and shows the result. */
export class ReviewPayrollViewController {
  readonly review = inject(ReviewPayrollStateManager);
  private readonly submission = inject(PayrollSubmission);
  readonly payroll = reviewedPayroll();
  readonly totals = new Load(() => this.getRestPayrollTotals());
  /** Loads whether the payroll has been submitted, and what would delay it. */
  readonly submissionLoad = new Load(() => this.loadSubmissionState());
  readonly delivery: Load<DeliveryPackage | undefined>;
  readonly payment: PaymentOptions;
  readonly reports: PreprocessingReports;
  readonly banner: SubmitBanner;
  readonly alerts = new ReviewAlerts(this.payroll);
  readonly deadlines = new ReviewDeadlines(this.payroll);
  /** The reason why the service refused the last submission. */
  refusal: string | undefined = undefined;
  /** The totals that the user agreed to submit. */
  private confirmedTotals: ReviewTotals | undefined = undefined;
  private hasLeft = false;
  private question: ReturnType<typeof askToSubmit> | undefined = undefined;

  constructor() {
    const { payroll } = this;
    this.delivery = new Load(() => getPackageAndDeliveryData(payroll));
    this.payment = new PaymentOptions(payroll, () => this.reports.runAll());
    this.reports = new PreprocessingReports(payroll, {
      totalChecks: () => this.totals.value?.totalCheckCount,
      paymentOverride: () => this.payment.paymentOverrideSelected,
      pay: async () => {
        await this.totals.settled();
        const { value: totals } = this.totals;
        return totals && payHashOf(totals);
      },
    });
    this.banner = new SubmitBanner(payroll, this);
    observed(this);
  }

  connect() {
    this.hasLeft = false;
    this.review.reset();
    reviewAnalytics.beginLoading();
    for (const load of this.loads) void load.clearAndLoad();
    const drawers = inject(PayrollDrawerHelper);
    return [
      ...this.payment.connect(),
      ...this.reports.connect(),
      ...this.banner.connect(),
      drawers.onDrawerClosed(drawers.PACKAGES_DRAWER_ID, () => void this.delivery.keepAndLoad()),
      PayrollState.EVENTS.CHECK_PRINT_STATUS_CHANGED.subscribe(
        () => void this.alerts.unprinted.keepAndLoad(),
      ).dispose,
      // The totals keep loading if the user leaves right after agreeing to submit, because the
      // submission needs them.
      ...this.loads.filter((load) => load !== this.totals).map((load) => load.end),
      this.leave,
    ];
  }
  private leave() {
    this.question?.close();
    this.hasLeft = true;
    this.review.reset();
  }

  private get loads(): readonly Load<unknown>[] {
    return [
      this.totals,
      this.submissionLoad,
      this.delivery,
      ...this.alerts.loads,
      ...this.deadlines.loads,
    ];
  }
  get phase(): SubmissionPhase | undefined {
    return this.submission.phaseOf(this.payroll.key);
  }
  get isSubmitted(): boolean {
    return this.review.payrollState.isSelectedPayPeriodReleased();
  }
  /** True once the payroll is released. Nothing can be changed after that. */
  get isDone(): boolean {
    return payPeriodStatusOf(this.review.payrollState.selectedPayPeriod ?? {}) === 'RELEASED';
  }
  get isPaid(): boolean {
    const { selectedPayPeriod: payPeriod } = this.review.payrollState;
    return payPeriod !== undefined && isPaid(payPeriod);
  }
  /** True while pay can still be changed: before the payroll is submitted or being sent. */
  get isPayOpen(): boolean {
    return !this.isSubmitted && this.phase !== 'sending';
  }
  get canSubmit(): boolean {
    return this.review.payrollState.payrollSecurity?.canSubmit() ?? false;
  }
  /** True if there is something to submit: the payroll or, after that, another payment method. */
  get isSubmissionOffered(): boolean {
    const hasChanges = !this.isSubmitted || (!this.isDone && this.payment.isChangedSinceSubmission);
    return (
      this.canSubmit &&
      hasChanges &&
      this.submissionLoad.state !== 'failed' &&
      !mayHaveArrived(this.phase)
    );
  }
  get isNobodyPaid(): boolean {
    return this.totals.value?.totalCheckCount === 0;
  }
  /** True while the payroll can't be submitted, for example because its data is still loading. */
  get isSubmitPayrollBlocked(): boolean {
    const isPaymentKnown =
      !this.payment.qpoLoadingState || this.payment.errorLoadingPayrollOverrides;
    const isKnown =
      this.totals.state === 'loaded' && this.submissionLoad.state === 'loaded' && isPaymentKnown;
    return !this.isSubmissionOffered || !isKnown || this.isNobodyPaid;
  }

  /**
   * The totals before and now, if another user has changed the pay since the user agreed to submit.
   */
  get payChange(): { before: ReviewTotals; now: ReviewTotals } | undefined {
    const { refusal, confirmedTotals: before, isSubmitted } = this;
    if (refusal === undefined || isSubmitted) return undefined;
    const now = this.totals.state === 'loaded' ? this.totals.value : undefined;
    if (!before || !now || payHashOf(before) === payHashOf(now)) return undefined;
    return { before, now };
  }

  /**
   * The number of messages from the submission, plus one if earlier checks still have to be
   * printed.
   */
  get attentionCount(): number {
    return this.review.messages.length + (this.alerts.showUnprintedChecksAlert ? 1 : 0);
  }
  get isVandrelPreCheckAvailable(): boolean {
    const { payrollState } = this.review;
    return (
      isReviewFeatureOn('isPreCheckActive') &&
      payrollState.clientHasProduct('EMPLOYEE_ONLINE_CHECK_STUBS') &&
      payrollState.clientHasProduct('HR_CONNECT') &&
      isConfiguredForVandrelPreCheck() &&
      !payrollState.payrollSecurity?.hasAccessGroups() &&
      !this.isSubmitPayrollBlocked
    );
  }

  openPackageAndDeliveryDrawer(): void {
    const { temporaryDeliveryOverrideId, packagesIdWithChecks } = this.delivery.value!;
    const { checkDate } = this.review.payrollState.selectedPayPeriod!;
    void inject(PayrollDrawerHelper).openPackagesDrawer(
      PayrollApplicationConstants.REVIEW_SUBMIT_PAYROLL,
      {
        temporaryDeliveryOverrideId,
        packagesIdWithChecks,
        checkDate,
        clientType: clientType(),
        dimension31: 'PAYROLL_ENTRY',
      },
    );
  }

  /**
   * Asks before it submits. The submit button is where the button to this page was a moment ago, so
   * a double click could press it.
   */
  async submit(): Promise<void> {
    if (this.question || this.isSubmitPayrollBlocked) return;
    this.question = askToSubmit(this);
    const { value: isConfirmed } = await this.question.closePromise;
    this.question = undefined;
    if (isConfirmed !== true) return;
    this.refusal = undefined;
    this.confirmedTotals = this.totals.value!;
    const replaces = this.review.submitPayrollResponse?.submissionId;
    try {
      // The totals are loaded again, because the service submits the payroll as it is now.
      await this.totals.keepAndLoad();
      const { value: currentTotals, error } = this.totals;
      if (!currentTotals) throw error;
      if (payHashOf(this.confirmedTotals) !== payHashOf(currentTotals))
        throw objection('qel.core.edit.theirsToo');
      await this.submission.submit(this.payroll.key, {
        paymentOverride: this.payment.submittedQpoSelection,
        replaces,
      });
    } catch (error) {
      Tracker.errors.log(error);
      this.refusal = reasonsOf(error);
    }
    if (this.hasLeft) notifyOfSubmission(this.payroll, this.refusal, this.phase);
    else if (this.refusal !== undefined) await this.reload();
  }

  /** Loads everything again, because another user may have changed or submitted the payroll. */
  private async reload() {
    for (const load of this.loads) void load.clearAndLoad();
    await this.payment.load();
    if (!this.hasLeft && !this.reports.isUntouched) this.reports.runAll();
  }

  /**
   * Loads the state of the payroll, which includes its check date. If that has changed, the other
   * data was requested for the old date and is loaded again.
   */
  private async loadSubmissionState(): Promise<void> {
    const { payroll } = this;
    const { checkDay } = payroll;
    await this.submission.findOut(payroll.key);
    if (this.hasLeft || payroll.checkDay === checkDay) return;
    for (const load of this.loads) if (load !== this.submissionLoad) void load.keepAndLoad();
  }

  private async getRestPayrollTotals(): Promise<ReviewTotals> {
    const { key, checkDay } = this.payroll;
    try {
      const totals = await payrollService.payrollTotals({
        ...key,
        checkdate: checkDay || undefined,
      });
      reviewAnalytics.endLoading(checkDay);
      return reviewTotalsOf(totals);
    } catch (error) {
      logger.error('payroll totals load stopped because:', error);
      throw error;
    }
  }
}

import { inject } from '@vandrel/framework/injector';
import { M3Service } from '@vandrel/framework/server-messages';
import { makeAutoObservable } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { RestPayrollsService } from '../data/review-services';
import { PayrollAnalytics } from '../services/payroll-analytics';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { isConfiguredForVandrelPreCheck } from '../services/products';
import { PayrollSubmission, type SubmissionPhase } from '../state/payroll-submission';
import { ReviewPayrollStateManager } from '../state/review-payroll-state-manager';
import { type DeliveryPackage, getPackageAndDeliveryData } from './delivery-package';
import { PageLoad } from './page-load';
import { PaymentOptions } from './payment/payment-options';
import { M3_HANDLER_ID, PreprocessingReports } from './reports/preprocessing-reports';
import { ReviewAlerts } from './review-alerts';
import { ReviewDeadlines } from './review-deadlines';
import { isOn } from './review-switches';
import { reviewedPayroll } from './reviewed-payroll';
import { SubmitBanner } from './submit-banner';
import { askToSubmit } from './submit-dialog';
import { type ReviewTotals, reviewTotalsOf } from './totals';

/** The last step of a payroll: everything about it side by side, then its submission, and what becomes of it. */
export class ReviewPayrollViewController {
  readonly payroll = reviewedPayroll();
  readonly totals: PageLoad<ReviewTotals>;
  /** Whether it has been submitted, and what would hold it up. */
  readonly standing: PageLoad<void>;
  readonly delivery: PageLoad<DeliveryPackage | undefined>;
  readonly payment: PaymentOptions;
  readonly reports: PreprocessingReports;
  readonly banner: SubmitBanner;
  readonly alerts = new ReviewAlerts(this.payroll);
  readonly deadlines = new ReviewDeadlines(this.payroll);
  wasRefused = false;
  private question: ReturnType<typeof askToSubmit> | undefined = undefined;

  constructor(
    readonly review = inject(ReviewPayrollStateManager),
    private readonly submission = inject(PayrollSubmission),
    private readonly analytics = inject(PayrollAnalytics),
  ) {
    const { payroll } = this;
    this.totals = new PageLoad(() => this.getRestPayrollTotals(), 'payroll totals load stopped because:');
    this.standing = new PageLoad(() => submission.findOut(payroll.key));
    this.delivery = new PageLoad(() => getPackageAndDeliveryData(payroll));
    this.payment = new PaymentOptions(payroll, () => this.reports.runAll());
    this.reports = new PreprocessingReports(payroll, {
      totalChecks: () => this.totals.value?.totalCheckCount,
      paymentOverride: () => this.payment.paymentOverrideSelected,
    });
    this.banner = new SubmitBanner(payroll, this);
    makeAutoObservable<this, 'question'>(this, { question: false, payroll: false }, { autoBind: true, deep: false });
  }

  connect() {
    this.review.reset();
    this.analytics.initialRestReviewPayrollLoading();
    const drawers = inject(PayrollDrawerHelper);
    const loads = [this.totals, this.standing, this.delivery, ...this.alerts.loads, ...this.deadlines.loads];
    const ends = [
      this.payment.connect(),
      this.reports.connect(),
      this.banner.connect(),
      drawers.onDrawerClosed(drawers.PACKAGES_DRAWER_ID, () => void this.delivery.run()),
      () => this.question?.close(),
      ...loads.map((load) => load.end),
    ];
    for (const load of loads) void load.run();
    return () => {
      for (const end of ends) end();
      this.review.reset();
    };
  }

  get phase(): SubmissionPhase | undefined {
    return this.submission.phaseOf(this.payroll.key);
  }
  get isSubmitted(): boolean {
    return this.review.payrollState.isSelectedPayPeriodReleased();
  }
  /** People have been paid: nothing about it can change any more. */
  get isDone(): boolean {
    return this.review.payrollState.selectedPayPeriod?.payPeriodStatusType.id === 'RELEASED';
  }
  get canSubmit(): boolean {
    return this.review.payrollState.payrollSecurity?.canSubmit() ?? false;
  }
  /** There is something to submit: the payroll or, after that, another way of payment. */
  get isSubmissionOffered(): boolean {
    const isOpen = !this.isSubmitted || (!this.isDone && this.payment.isChangedSinceSubmission);
    return this.canSubmit && isOpen && this.standing.state !== 'failed' && (!this.phase || this.phase === 'notArrived');
  }
  get isNobodyPaid(): boolean {
    return this.totals.value?.totalCheckCount === 0;
  }
  /** Until it is known what would be submitted. */
  get isSubmitPayrollBlocked(): boolean {
    const isPaymentKnown = !this.payment.qpoLoadingState || this.payment.errorLoadingPayrollOverrides;
    const isKnown = this.totals.state === 'loaded' && this.standing.state === 'loaded' && isPaymentKnown;
    return !this.isSubmissionOffered || !isKnown || this.isNobodyPaid;
  }

  /** In version 1 by the right to see totals, else by what the service has kept back. */
  get isTotalSectionMasked(): boolean {
    const { payrollSecurity: security } = this.review.payrollState;
    const isWithheld = security?.isVersion1() && !security.isEnabled(security.companyCalculatedAmountsTotalsPermissions);
    return !security || isWithheld || (this.totals.value?.isMasked ?? false);
  }
  /** Of the submission, with checks that should have been printed. */
  get attentionCount(): number {
    const { messages = [], responsibilityToRemitMessages = [] } = this.review.submitPayrollResponse ?? {};
    return messages.length + responsibilityToRemitMessages.length + (this.alerts.showUnprintedChecksAlert ? 1 : 0);
  }
  get isVandrelPreCheckAvailable(): boolean {
    const { payrollState } = this.review;
    return (
      isOn('isPreCheckActive') &&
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
    const context = { temporaryDeliveryOverrideId, packagesIdWithChecks, checkDate, dimension31: 'Review payroll' };
    void inject(PayrollDrawerHelper).openPackagesDrawer(PayrollApplicationConstants.REVIEW_SUBMIT_PAYROLL, context);
  }

  /** Asks first: the button may stand where the one to this page has stood a moment ago. */
  async submit(): Promise<void> {
    if (this.question || this.isSubmitPayrollBlocked) return;
    this.question = askToSubmit(this);
    const { value: isWanted } = await this.question.closePromise;
    this.question = undefined;
    if (isWanted !== true) return;
    inject(M3Service).getRegisteredClearMessagesHandler(M3_HANDLER_ID)?.();
    this.setRefused(false);
    const { submittedQpoSelection: paymentOverride, submitPayrollResponse } = this.review;
    const { payrollVersion } = this.totals.value!;
    try {
      await this.submission.submit(this.payroll.key, { payrollVersion, paymentOverride, replaces: submitPayrollResponse?.submissionId });
    } catch (error) {
      this.setRefused(true);
      // It may have been changed or submitted by somebody else.
      for (const load of [this.totals, this.standing]) void load.run();
      inject(M3Service).createDefaultHandler(M3_HANDLER_ID)(error);
    }
  }

  private setRefused(wasRefused: boolean) {
    this.wasRefused = wasRefused;
  }

  private async getRestPayrollTotals(): Promise<ReviewTotals> {
    const { key, checkDay } = this.payroll;
    const { data } = await inject(RestPayrollsService).get(key.clientId, key.payPeriodId, checkDay);
    this.analytics.restReviewTotalsFullyLoaded(checkDay);
    return reviewTotalsOf(data.data);
  }
}

import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import {
  isMissing,
  isQuiet,
  RemoteOperationError,
  ValidationError,
} from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { VandrelMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type { DeliveryInfoAnswer, PaymentMethod } from '@vandrel/payroll/records';
import { PayrollDrawerHelper } from '../../services/payroll-drawer-helper';
import { PayrollState } from '../../state/payroll-state';
import type { ChosenReports, ManageReportsContext } from '../drawer-contexts';
import { reviewAnalytics } from '../review-analytics';
import { isReviewFeatureOn } from '../review-switches';
import type { ReviewedPayroll } from '../reviewed-payroll';
import { createDimension127, createPreprocessingGA, getGenerationStatus } from './report-analytics';
import { ReportFiles } from './report-files';
import {
  keysOf,
  PreprocessingReportHelper,
  type Report,
  reportKey,
  visibleFormats,
} from './report-list';
import {
  activeWorkerCount,
  loadReports,
  preprocessingReportThreshold,
  processPreprocessingReportsResponse,
} from './report-loading';
import { ReportPollingContext } from './report-polling';
import { RunReportAsyncDataService } from './report-services';
import { RequestedReports } from './requested-reports';

export const M3_HANDLER_ID = 'vandrel.app.payroll.review.messages';
/** After this time, the user is told that they don't have to wait. In milliseconds. */
const PRE_PROC_TIME_TO_NOTIFICATION = 4000;

const logger = Logger.get('vandrel.app.payroll.review.reports');

/**
 * The reports of a payroll before it is submitted. The service creates them, and they are opened
 * when they are ready.
 */
export class PreprocessingReports {
  private readonly state = inject(PayrollState);
  private readonly runner = inject(RunReportAsyncDataService);
  private readonly requestedReports = inject(RequestedReports);
  isLoading = true;
  isPreprocessingError = false;
  /** True if the firm can't list or create reports. A retry wouldn't help. */
  isUnavailable = false;
  /** True if there are no reports that the user may see. */
  hasNone = false;
  /** True while the last click is being handled. */
  disableDownloadAll = false;
  showingProcessNotification = false;
  readonly preprocessingReportsHelper = new PreprocessingReportHelper();
  readonly context: ReportPollingContext;
  readonly files: ReportFiles;
  private readonly loads = latestCallGuard();
  private readonly generations = latestCallGuard();
  private notificationTimer: ReturnType<typeof setTimeout> | undefined = undefined;

  constructor(
    private readonly payroll: ReviewedPayroll,
    /** What the reports need to know from the rest of the page. */
    private readonly page: {
      totalChecks(): number | undefined;
      paymentOverride(): PaymentMethod | undefined;
      /** Returns a text that changes whenever the pay changes. Undefined if the pay isn't known. */
      pay(): Promise<string | undefined>;
    },
  ) {
    this.context = new ReportPollingContext(payroll.key, ({ report, status }) =>
      this.preprocessingReportsHelper.receive(report, status),
    );
    this.files = new ReportFiles(payroll, this.preprocessingReportsHelper, M3_HANDLER_ID);
    observed(this);
  }

  connect() {
    if (this.isOffered) void this.load();
    return [
      inject(PayrollDrawerHelper).onDrawerClosed(
        'vandrel.app.payroll.drawer.manageReports',
        ({ payload }) => this.applyChoice(payload.outgoingDrawerContext),
      ),
      this.loads.end,
      this.generations.end,
      () => this.context.leave(),
      () => clearTimeout(this.notificationTimer),
    ];
  }

  get isOffered(): boolean {
    const { payrollSecurity: security } = this.state;
    return (
      security !== undefined &&
      (security.isVersion1() || security.isEnabled(security.preprocessingReportsPermissions))
    );
  }
  isCustomPreprocessingReportEligible(): boolean {
    const { payrollSecurity: security } = this.state;
    if (!security) return false;
    const {
      customPreprocessingReportsPermissions: custom,
      payRateSalaryAmountsPermissions,
      companyCalculatedAmountsTotalsPermissions,
    } = security;
    return (
      (custom.enableFull || custom.visible) &&
      !payRateSalaryAmountsPermissions.masked &&
      companyCalculatedAmountsTotalsPermissions.enabled
    );
  }
  get reports(): readonly Report[] {
    return this.preprocessingReportsHelper.getSelectedReportsWithCPPRCheck(
      this.isCustomPreprocessingReportEligible(),
    );
  }

  /** True if the firm has no such reports at all. */
  get isListMissing(): boolean {
    return (
      this.isUnavailable && this.preprocessingReportsHelper.preprocessingReportsMerged.length === 0
    );
  }
  /** True if there are reports to choose from, even if none is selected. */
  get isChoiceOffered(): boolean {
    return !this.isLoading && this.preprocessingReportsHelper.preprocessingReportsMerged.length > 0;
  }
  /** True if no report has been created yet. */
  get isUntouched(): boolean {
    return visibleFormats(this.reports).every(
      ({ status, hasFailed }) => status === 'INIT' && !hasFailed,
    );
  }
  retry(): void {
    if (this.reports.length > 0) this.runAll();
    else void this.load();
  }

  async load(): Promise<void> {
    this.isLoading = true;
    this.hasNone = false;
    this.forgetFailure();
    const { key } = this.payroll;
    const loading = Promise.all([
      loadReports(this.preprocessingReportsHelper, this.payroll),
      activeWorkerCount(key),
    ]);
    try {
      const answers = await this.loads.take(loading);
      if (answers === OVERTAKEN) return;
      const [hasReports, workerCount] = answers;
      this.context.isAutoGeneration = workerCount <= preprocessingReportThreshold;
      this.finishLoad({ hasReports, hasFailed: false });
      // If the user requested reports and then left the page, they find them here.
      const startsAtOnce = this.context.isAutoGeneration || this.requestedReports.areOf(key);
      const hasChecks = (this.state.selectedPayPeriod?.checkCount ?? 0) > 0;
      if (startsAtOnce && hasChecks) void this.startReportGeneration([], { isQuiet: true });
    } catch (error) {
      this.finishLoad({ hasReports: this.receiveRefusedList(error), hasFailed: true });
      this.showError(error);
    }
  }
  /** Stores the list if a refused request has returned one. Returns true if it has reports. */
  private receiveRefusedList(error: unknown): boolean {
    if (!(error instanceof ValidationError)) return false;
    const answer = error['result'] as DeliveryInfoAnswer | null | undefined;
    if (!answer) return false;
    return processPreprocessingReportsResponse(answer, this.preprocessingReportsHelper);
  }

  /** Creates all reports again. */
  runAll(): void {
    this.disableDownloadAll = true;
    this.context.initiatedFromRunAll = true;
    this.context.isViewAfterPolling = undefined;
    void this.startReportGeneration([]);
    this.trackClick();
  }

  /**
   * Opens each report in a window, or downloads all in one file. Missing reports are created first.
   */
  viewDownloadReports({ isView }: { isView: boolean }): void {
    const { context, preprocessingReportsHelper: list } = this;
    reviewAnalytics.beginOpening(isView);
    this.files.forget();
    const missingReports = this.allowed(list.getReportsByStatus('INIT'));
    const startedReports = this.allowed(list.getReportsByStatus('STARTED'));
    if (missingReports.length > 0) {
      this.disableDownloadAll = true;
      context.isViewAfterPolling = isView;
      void this.startReportGeneration([]);
    } else if (startedReports.length > 0) {
      this.disableDownloadAll = true;
      // If the user has started the reports, their first choice between opening and downloading
      // still applies.
      context.isViewAfterPolling = context.isAutoGeneration
        ? isView
        : (context.isViewAfterPolling ?? isView);
      list.updateLoadingStatus(startedReports, { status: 'STARTED', isLoading: true });
    } else {
      context.statusBeforeGeneration = getGenerationStatus(list);
      void this.open(isView);
      if (!isView) return;
    }
    this.trackClick(isView);
  }

  /** Opens one report in one format. */
  async reportHyperlinkClick(reportId: string, format: string): Promise<void> {
    reviewAnalytics.beginReport();
    reviewAnalytics.openReport(
      reportId,
      format,
      isReviewFeatureOn('isClientOfReportReported') ? this.payroll.key.clientId : undefined,
    );
    const isOpened = await this.files.view([reportKey(reportId, format)]);
    reviewAnalytics.endReport({
      ...this.sharedDimensions(isOpened),
      control: 'Hyperlink',
      chosen: 1,
      120: 'Cache',
      detail: createDimension127(this.preprocessingReportsHelper, this.context),
    });
  }

  openManagePreprocessingReports(): void {
    const { clientId, payPeriodId } = this.payroll.key;
    const { preprocessingReportsHelper: list } = this;
    const gaDimension127 = createDimension127(list, this.context);
    const isSuccess = true;
    reviewAnalytics.manageReports({ ...this.sharedDimensions(isSuccess), detail: gaDimension127 });
    const context: ManageReportsContext = {
      clientId,
      payPeriodPk: payPeriodId,
      selectedReports: list.preprocessingReportsMerged,
      accessibleReports: list.preprocessingReports,
      checkDate: this.payroll.checkDay,
      gaDimension127,
      ...(this.isCustomPreprocessingReportEligible() && { customReports: list.customReports }),
    };
    void inject(PayrollDrawerHelper).openManageReportsDrawer(context);
  }

  /**
   * Creates these reports. An empty list means all. With `isQuiet` no progress is shown, because
   * nobody is waiting.
   */
  async startReportGeneration(reports: readonly Report[], { isQuiet = false } = {}): Promise<void> {
    const { context, preprocessingReportsHelper: list } = this;
    clearTimeout(this.notificationTimer);
    this.showingProcessNotification = false;
    this.forgetFailure();
    context.statusBeforeGeneration = getGenerationStatus(list);
    const areAll = reports.length === 0;
    const chosenReports = this.allowed(areAll ? list.getAvailableReports() : reports);
    if (chosenReports.length === 0) {
      this.stopWaiting();
      return;
    }
    if (areAll) list.resetCompleteToInit();
    list.updateLoadingStatus(chosenReports, { status: 'STARTED', isLoading: !isQuiet });
    context.reportGenerationCount += 1;
    reviewAnalytics.beginReports(context.id, context.isAutoGeneration);
    try {
      const result = await this.generations.take(this.generate(chosenReports, { isQuiet }));
      if (result !== OVERTAKEN) this.updateFromRestPollingResponse();
    } catch (error) {
      this.giveUp();
      this.showError(error);
    }
  }

  /** Requests the reports, unless they were already requested for the same pay, and awaits them. */
  private async generate(
    reports: readonly Report[],
    { isQuiet }: { isQuiet: boolean },
  ): Promise<void> {
    const { context, requestedReports, page } = this;
    const { key, caid } = this.payroll;
    const generation = context.reportGenerationCount;
    const keys = keysOf(reports);
    const paymentOverride = page.paymentOverride();
    /** Identifies the pay and the payment method, because the reports contain both. */
    const loadPay = async () => {
      const pay = await page.pay();
      return pay && `${pay} ${paymentOverride}`;
    };
    const isAlreadyRequested =
      isQuiet && requestedReports.areOf(key) && requestedReports.include(await loadPay(), keys);
    if (!isAlreadyRequested) {
      const viewReports = true;
      await this.runner.runReportAsync(
        reports,
        key.clientId,
        caid,
        key.payPeriodId,
        viewReports,
        paymentOverride,
      );
      void loadPay().then((pay) => requestedReports.remember(key, pay, keys));
    }
    if (context.isLeft || generation !== context.reportGenerationCount) return;
    context.cachePendingReports(keys);
    if (!context.isAutoGeneration)
      this.notificationTimer = setTimeout(this.notify, PRE_PROC_TIME_TO_NOTIFICATION);
    context.startPolling();
    await context.getPollingResponse();
  }

  /** Called when all requested reports are ready. */
  private updateFromRestPollingResponse() {
    const { context } = this;
    const isSuccess = true;
    const record = {
      ...this.sharedDimensions(isSuccess),
      control: 'Button',
      120: 'Remote',
      detail: createDimension127(
        this.preprocessingReportsHelper,
        context,
        context.statusBeforeGeneration,
      ),
    };
    this.stopWaiting();
    if (context.isViewAfterPolling !== undefined) void this.open(context.isViewAfterPolling);
    if (context.isAutoGeneration && context.reportGenerationCount === 1)
      reviewAnalytics.showReports(record);
    reviewAnalytics.endReports(record, context);
    context.initiatedFromRunAll = false;
    context.isViewAfterPolling = undefined;
  }

  private forgetFailure() {
    this.isPreprocessingError = false;
    this.isUnavailable = false;
    this.files.forget();
    inject(ServerMessageService).getRegisteredClearMessagesHandler(M3_HANDLER_ID)?.();
  }
  /** Stops waiting. The unfinished reports can be requested again. */
  private giveUp() {
    const { context, preprocessingReportsHelper: list } = this;
    this.stopWaiting();
    this.isPreprocessingError = true;
    context.forgetPendingReports();
    context.isViewAfterPolling = undefined;
    const startedReports = list.getReportsByStatus('STARTED');
    list.updateLoadingStatus(startedReports, { status: 'INIT', isLoading: false });
  }
  private stopWaiting() {
    clearTimeout(this.notificationTimer);
    this.disableDownloadAll = false;
    this.showingProcessNotification = false;
  }
  private notify() {
    this.showingProcessNotification =
      !this.preprocessingReportsHelper.getIsPreprocessingReportsComplete();
  }
  private finishLoad({ hasReports, hasFailed }: { hasReports: boolean; hasFailed: boolean }) {
    this.isLoading = false;
    this.isPreprocessingError = !hasReports;
    this.hasNone = !hasReports && !hasFailed;
  }

  /** Shows the service's own messages. The failure itself is shown in any case. */
  private showError(error: unknown) {
    this.isUnavailable = isMissing(error);
    if (isQuiet(error) || this.isListMissing) return;
    if (error instanceof RemoteOperationError || error instanceof ValidationError) {
      if (error.messageGroup)
        inject(ServerMessageService).createDefaultHandler(M3_HANDLER_ID)(error);
      return;
    }
    logger.error('preprocessing reports and delivery info load stopped because:', error);
    const message = new VandrelMessage('RPT128', 'payroll.review.reports.unavailable', 'ERROR');
    inject(ServerMessageService).getRegisteredMessageHandler(M3_HANDLER_ID)?.({
      messages: [message],
    });
  }

  private allowed(reports: readonly Report[]): readonly Report[] {
    return this.isCustomPreprocessingReportEligible()
      ? reports
      : this.preprocessingReportsHelper.removeCustomReports(reports);
  }

  private async open(isView: boolean) {
    const { preprocessingReportsHelper: list, files } = this;
    const keys = list.getCompletedReportIdsAndFormatsWithCPPRAccessCheck(
      this.isCustomPreprocessingReportEligible(),
    );
    if (keys.length === 0) return;
    await (isView ? files.view(keys) : files.download(keys));
    reviewAnalytics.endOpening(isView);
  }

  private applyChoice(chosen: ChosenReports | undefined) {
    const { preprocessingReportsHelper: list } = this;
    if (chosen?.selection) list.mergeClientReportPreference(chosen.selection);
    if (chosen?.customReports) list.mergeCustomReports(chosen.customReports);
  }

  /** Returns the dimensions that all report events share. Events for clicks have no `isSuccess`. */
  private sharedDimensions(isSuccess?: boolean) {
    return createPreprocessingGA(
      this.preprocessingReportsHelper,
      this.payroll,
      this.page.totalChecks(),
      isSuccess,
    );
  }
  private trackClick(isView?: boolean) {
    const dimension127 = createDimension127(
      this.preprocessingReportsHelper,
      this.context,
      this.context.statusBeforeGeneration,
    );
    reviewAnalytics.requestAll(this.reports.length, isView, {
      ...this.sharedDimensions(),
      detail: dimension127,
    });
  }
}

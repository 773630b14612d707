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
import { AskedReports } from './asked-reports';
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
  private readonly asked = inject(AskedReports);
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
  private notice: ReturnType<typeof setTimeout> | undefined = undefined;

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
        ({ payload }) => this.take(payload.outgoingDrawerContext),
      ),
      this.loads.end,
      this.generations.end,
      () => this.context.leave(),
      () => clearTimeout(this.notice),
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
    const list = loadReports(this.preprocessingReportsHelper, this.payroll);
    try {
      const answers = await this.loads.take(
        Promise.all([list, activeWorkerCount(this.payroll.key)]),
      );
      if (answers === OVERTAKEN) return;
      const [hasReports, count] = answers;
      this.context.isAutoGeneration = count <= preprocessingReportThreshold;
      this.finishLoad(hasReports);
      // If the user requested reports and then left the page, they find them here.
      const isWanted = this.context.isAutoGeneration || this.asked.isAbout(this.payroll.key);
      if (isWanted && (this.state.selectedPayPeriod?.checkCount ?? 0) > 0)
        void this.startReportGeneration([], true);
    } catch (error) {
      // A refused request may still return the list.
      const answer =
        error instanceof ValidationError
          ? (error['result'] as DeliveryInfoAnswer | null | undefined)
          : undefined;
      this.finishLoad(
        answer
          ? processPreprocessingReportsResponse(answer, this.preprocessingReportsHelper)
          : false,
        true,
      );
      this.tell(error);
    }
  }

  /** Creates all reports again. */
  runAll(): void {
    this.disableDownloadAll = true;
    this.context.initiatedFromRunAll = true;
    this.context.isViewAfterPolling = undefined;
    void this.startReportGeneration([], false);
    this.tellOfClick();
  }

  /**
   * Opens each report in a window, or downloads all in one file. Missing reports are created first.
   */
  viewDownloadReports(isView: boolean): void {
    const { context, preprocessingReportsHelper: list } = this;
    reviewAnalytics.beginOpening(isView);
    this.files.forget();
    const [initial, started] = (['INIT', 'STARTED'] as const).map((status) =>
      this.allowed(list.getReportsByStatus(status)),
    );
    if (initial!.length > 0) {
      this.disableDownloadAll = true;
      context.isViewAfterPolling = isView;
      void this.startReportGeneration([], false);
    } else if (started!.length > 0) {
      this.disableDownloadAll = true;
      // If the user has started the reports, their first choice between opening and downloading
      // still applies.
      context.isViewAfterPolling = context.isAutoGeneration
        ? isView
        : (context.isViewAfterPolling ?? isView);
      list.updateLoadingStatus(started!, true, 'STARTED');
    } else {
      context.statusBeforeGeneration = getGenerationStatus(list);
      void this.open(isView);
      if (!isView) return;
    }
    this.tellOfClick(isView);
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
      ...this.record(isOpened),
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
    reviewAnalytics.manageReports({ ...this.record(true), detail: gaDimension127 });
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
  async startReportGeneration(reports: readonly Report[], isQuiet: boolean): Promise<void> {
    const { context, preprocessingReportsHelper: list } = this;
    clearTimeout(this.notice);
    this.showingProcessNotification = false;
    this.forgetFailure();
    context.statusBeforeGeneration = getGenerationStatus(list);
    const chosen = this.allowed(reports.length > 0 ? reports : list.getAvailableReports());
    if (chosen.length === 0) return this.settle();
    if (reports.length === 0) list.resetCompleteToInit();
    list.updateLoadingStatus(chosen, !isQuiet, 'STARTED');
    context.reportGenerationCount += 1;
    reviewAnalytics.beginReports(context.id, context.isAutoGeneration);
    try {
      const done = await this.generations.take(
        this.generate(chosen, context.reportGenerationCount, isQuiet),
      );
      if (done !== OVERTAKEN) this.updateFromRestPollingResponse();
    } catch (error) {
      this.giveUp();
      this.tell(error);
    }
  }

  private async generate(
    reports: readonly Report[],
    generation: number,
    isQuiet: boolean,
  ): Promise<void> {
    const { context, asked, page } = this;
    const { key, caid } = this.payroll;
    const keys = keysOf(reports);
    const paymentOverride = page.paymentOverride();
    const payOf = (pay: string | undefined) => pay && `${pay} ${paymentOverride}`;
    const isAsked = isQuiet && asked.isAbout(key) && asked.has(payOf(await page.pay()), keys);
    if (!isAsked) {
      await this.runner.runReportAsync(
        reports,
        key.clientId,
        caid,
        key.payPeriodId,
        true,
        paymentOverride,
      );
      void page.pay().then((pay) => asked.note(key, payOf(pay), keys));
    }
    if (context.isLeft || generation !== context.reportGenerationCount) return;
    context.cachePendingReports(keys);
    if (!context.isAutoGeneration)
      this.notice = setTimeout(this.notify, PRE_PROC_TIME_TO_NOTIFICATION);
    context.startPolling();
    await context.getPollingResponse();
  }

  /** Called when all requested reports are ready. */
  private updateFromRestPollingResponse() {
    const { context } = this;
    const record = {
      ...this.record(true),
      control: 'Button',
      120: 'Remote',
      detail: createDimension127(
        this.preprocessingReportsHelper,
        context,
        context.statusBeforeGeneration,
      ),
    };
    this.settle();
    if (context.isViewAfterPolling !== undefined) void this.open(context.isViewAfterPolling);
    if (context.isAutoGeneration && context.reportGenerationCount === 1)
      reviewAnalytics.showReports(record);
    reviewAnalytics.endReports(
      context.isViewAfterPolling,
      record,
      context.initiatedFromRunAll,
      context.id,
      context.isAutoGeneration,
    );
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
    this.settle();
    this.isPreprocessingError = true;
    context.forgetPendingReports();
    context.isViewAfterPolling = undefined;
    list.updateLoadingStatus(list.getReportsByStatus('STARTED'), false, 'INIT');
  }
  private settle() {
    clearTimeout(this.notice);
    this.disableDownloadAll = false;
    this.showingProcessNotification = false;
  }
  private notify() {
    this.showingProcessNotification =
      !this.preprocessingReportsHelper.getIsPreprocessingReportsComplete();
  }
  private finishLoad(hasReports: boolean, hasFailed = false) {
    this.isLoading = false;
    this.isPreprocessingError = !hasReports;
    this.hasNone = !hasReports && !hasFailed;
  }

  /** Shows the service's own messages. The failure itself is shown in any case. */
  private tell(error: unknown) {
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

  private take(chosen: ChosenReports | undefined) {
    const { preprocessingReportsHelper: list } = this;
    if (chosen?.selection) list.mergeClientReportPreference(chosen.selection);
    if (chosen?.customReports) list.mergeCustomReports(chosen.customReports);
  }

  private record(isSuccess?: boolean) {
    return createPreprocessingGA(
      this.preprocessingReportsHelper,
      this.payroll,
      this.page.totalChecks(),
      isSuccess,
    );
  }
  private tellOfClick(isView?: boolean) {
    const dimension127 = createDimension127(
      this.preprocessingReportsHelper,
      this.context,
      this.context.statusBeforeGeneration,
    );
    reviewAnalytics.takeAll(this.reports.length, isView, {
      ...this.record(),
      detail: dimension127,
    });
  }
}

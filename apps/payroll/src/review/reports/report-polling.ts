import { latestCallGuard } from '@vandrel/core/latest-call-guard';
import { poll } from '@vandrel/framework/poll';
import { Tracker } from '@vandrel/framework/tracking';
import type { ProcessingStatusAnswer } from '@vandrel/payroll/records';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { difference, union } from 'es-toolkit';

/**
 * Asks the service for the progress of the reports until all are ready or the user leaves the page.
 * A new start replaces the previous one.
 */
export class ReportPollingContext {
  readonly id = Tracker.generateUUID();
  /** True if the reports are created automatically, because the company is small. */
  isAutoGeneration = false;
  reportGenerationCount = 0;
  statusBeforeGeneration: string | undefined;
  /**
   * True to open the reports when they are ready, false to download them. Undefined if the user
   * hasn't asked for either.
   */
  isViewAfterPolling: boolean | undefined;
  initiatedFromRunAll = false;
  isLeft = false;
  private pendingKeys: readonly string[] = [];
  private readonly runs = latestCallGuard();
  private stop = new AbortController();
  private response: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly key: PayrollKey,
    private readonly receive: (
      report: NonNullable<ProcessingStatusAnswer['reports']>[number],
    ) => void,
    private readonly service: Pick<typeof payrollService, 'processingStatus'> = payrollService,
  ) {}

  /** Adds reports to those that are still awaited from an earlier start. */
  cachePendingReports(keys: readonly string[]): void {
    this.pendingKeys = union(this.pendingKeys, keys);
  }
  /** Call it after a failure, so that later reports don't wait for these. */
  forgetPendingReports(): void {
    this.pendingKeys = [];
  }
  startPolling(): void {
    this.stop.abort();
    this.stop = new AbortController();
    this.response = this.runs.take(this.poll(this.stop.signal));
  }
  /** Resolves when all reports are ready. */
  getPollingResponse(): Promise<unknown> {
    return this.response;
  }
  leave(): void {
    this.isLeft = true;
    this.stop.abort();
    this.runs.end();
  }

  private async poll(signal: AbortSignal) {
    if (this.pendingKeys.length === 0) return;
    const loadStatus = () =>
      this.service.processingStatus({ ...this.key, reports: this.pendingKeys.join() });
    const areAllDone = ({ reports }: ProcessingStatusAnswer) => {
      const answered = reports ?? [];
      for (const report of answered) this.receive(report);
      const doneReports = answered.filter(({ status }) => status !== 'STARTED');
      const doneKeys = doneReports.map(({ report }) => report);
      this.pendingKeys = difference(this.pendingKeys, doneKeys);
      return this.pendingKeys.length === 0;
    };
    await poll(loadStatus, { until: areAllDone, signal });
  }
}

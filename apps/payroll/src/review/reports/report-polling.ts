import { latestCallGuard } from '@vandrel/core/latest-call-guard';
import { poll } from '@vandrel/framework/poll';
import { Tracker } from '@vandrel/framework/tracking';
import type { ProcessingStatusAnswer } from '@vandrel/payroll/records';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { difference, union } from 'es-toolkit';

/** Asks the service how far the reports are, until all are done or the page is left. A new start takes the place of an earlier one. */
export class ReportPollingContext {
  readonly id = Tracker.generateUUID();
  /** The company is small enough for its reports to be made without being asked for. */
  isAutoGeneration = false;
  reportGenerationCount = 0;
  statusBeforeGeneration: string | undefined;
  /** What the user wants of the reports as soon as they are there: to read them, or to have them as files. */
  isViewAfterPolling: boolean | undefined;
  initiatedFromRunAll = false;
  isLeft = false;
  private pending: readonly string[] = [];
  private readonly runs = latestCallGuard();
  private stop = new AbortController();
  private response: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly key: PayrollKey,
    private readonly hear: (report: NonNullable<ProcessingStatusAnswer['reports']>[number]) => void,
    private readonly service: Pick<typeof payrollService, 'processingStatus'> = payrollService,
  ) {}

  /** Adds to those that are still to come from an earlier generation. */
  cachePendingReports(keys: readonly string[]): void {
    this.pending = union(this.pending, keys);
  }
  /** After a failure, so that they don't hold up later reports. */
  forgetPendingReports(): void {
    this.pending = [];
  }
  startPolling(): void {
    this.stop.abort();
    this.stop = new AbortController();
    this.response = this.runs.take(this.poll(this.stop.signal));
  }
  /** Settles when all are done. */
  getPollingResponse(): Promise<unknown> {
    return this.response;
  }
  leave(): void {
    this.isLeft = true;
    this.stop.abort();
    this.runs.end();
  }

  private async poll(signal: AbortSignal) {
    if (this.pending.length === 0) return;
    const ask = () => this.service.processingStatus({ ...this.key, reports: this.pending.join() });
    const until = (answer: ProcessingStatusAnswer) => {
      const reports = answer.reports ?? [];
      reports.forEach(this.hear);
      const done = reports.filter(({ status }) => status !== 'STARTED').map(({ report }) => report);
      this.pending = difference(this.pending, done);
      return this.pending.length === 0;
    };
    await poll(ask, { until, signal });
  }
}

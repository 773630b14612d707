import { latest } from '@vandrel/core/latest';
import { TimeoutError } from '@vandrel/framework/errors';
import { Tracker } from '@vandrel/framework/tracking';
import type { ProcessingStatusAnswer } from '@vandrel/payroll/records';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { delay, difference, union } from 'es-toolkit';

/** Between two questions, in milliseconds: more patient the longer it takes. */
const intervals = [500, 1000, 2000, 3000];
const longest = 10 * 60_000;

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
  private readonly runs = latest();
  private stop = new AbortController();
  private response: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly key: PayrollKey,
    private readonly hear: (report: ProcessingStatusAnswer['reports'][number]) => void,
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
    const start = Date.now();
    for (let count = 0; this.pending.length > 0; count += 1) {
      await delay(intervals[count] ?? intervals.at(-1)!, { signal });
      const { reports } = await this.service.processingStatus({ ...this.key, reports: this.pending.join() });
      if (signal.aborted) return;
      reports.forEach(this.hear);
      const done = reports.filter(({ status }) => status !== 'STARTED').map(({ report }) => report);
      this.pending = difference(this.pending, done);
      if (Date.now() - start > longest) throw new TimeoutError('The reports take too long.');
    }
  }
}

import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { observed } from '@vandrel/framework/observed';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { payrollService } from '@vandrel/payroll/service';
import type { ReviewedPayroll } from '../reviewed-payroll';
import type { PreprocessingReportHelper } from './report-list';

const logger = Logger.get('vandrel.app.payroll.review.reports');

/** Opens finished reports: each in its own window, or all in one file. */
export class ReportFiles {
  /** True if the browser blocked a window. Each report then needs its own click. */
  isBlocked = false;

  constructor(
    private readonly payroll: ReviewedPayroll,
    private readonly list: PreprocessingReportHelper,
    private readonly messagesId: string,
  ) {
    observed(this);
  }

  forget(): void {
    this.isBlocked = false;
  }

  /** Resolves with true if all reports were opened. */
  async view(keys: readonly string[]): Promise<boolean> {
    const openings = keys.map((report) =>
      payrollService.report({ ...this.address, report, reportDownloadName: this.nameOf(report) }),
    );
    return this.showFailure(Promise.all(openings));
  }
  async download(keys: readonly string[]): Promise<boolean> {
    // Commas are removed from the names, because they separate the names in the list.
    const reportDownloadNames = keys.map((key) => this.nameOf(key).replaceAll(',', '')).join();
    return this.showFailure(
      payrollService.allReports({ ...this.address, reports: keys.join(), reportDownloadNames }),
    );
  }

  private nameOf(key: string): string {
    const { reportId } = this.list.splitRestReportNameToIdAndFormat(key);
    return this.list.getNameOfTheReport(reportId);
  }
  private get address() {
    const { key, userGuid } = this.payroll;
    return { ...key, userGuid };
  }
  /** Resolves with true if the reports were opened. Otherwise the page shows why not. */
  private async showFailure(opening: Promise<unknown>): Promise<boolean> {
    try {
      await opening;
      return true;
    } catch (error) {
      logger.info('A report did not open: ', error);
      if ((error as Error).name === 'WindowBlockedError') {
        this.isBlocked = true;
      } else inject(ServerMessageService).reportFailure(this.messagesId, error);
      return false;
    }
  }
}

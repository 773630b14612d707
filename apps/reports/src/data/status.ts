import type { ReportResult } from './records';

export const isRunning = ({ customInfo }: ReportResult): boolean => customInfo?.reportStatus === 'PROCESSING';
export const hasFailed = ({ customInfo }: ReportResult): boolean => customInfo?.reportStatus === 'ERROR';
export const hasFile = (run: ReportResult): boolean =>
  run.hasFiles !== false && Boolean(run.runDate) && !isRunning(run) && !hasFailed(run) && run.type !== 'REPORT_GROUP';
/** Of a group, those of its runs. */
export const filesIn = (runs: readonly ReportResult[]): ReportResult[] => runs.flatMap((run) => run.childReports ?? run).filter(hasFile);
/** Only what users have laid out for themselves. */
export const canDelete = ({ customInfo }: ReportResult): boolean => customInfo?.customReport === true;

import type { ReportResult } from './records';

/**
 * Each service has its own words for the status. A run with any other status counts as finished, so
 * that its file can be requested.
 */
const hasStatusLike =
  (words: RegExp) =>
  ({ customInfo }: Pick<ReportResult, 'customInfo'>): boolean =>
    words.test(customInfo?.reportStatus ?? '');
export const isRunning = hasStatusLike(/processing|progress|running|pending|queued/i);
export const hasFailed = hasStatusLike(/error|fail/i);
export const hasFile = (run: ReportResult): boolean =>
  run.hasFiles !== false &&
  Boolean(run.runDate) &&
  !isRunning(run) &&
  !hasFailed(run) &&
  run.type !== 'REPORT_GROUP';
/** Returns the runs that have a file. Groups are replaced by their runs. */
export const runsWithFilesIn = (runs: readonly ReportResult[]): ReportResult[] =>
  runs.flatMap((run) => run.childReports ?? run).filter(hasFile);
export const canDelete = ({ customInfo }: ReportResult): boolean =>
  customInfo?.customReport === true;

import type { ReportResult } from './records';

/** Services call it by words of their own. Any other run is taken for a finished one, so that its file can be asked for. */
const isCalled =
  (words: RegExp) =>
  ({ customInfo }: Pick<ReportResult, 'customInfo'>): boolean =>
    words.test(customInfo?.reportStatus ?? '');
export const isRunning = isCalled(/processing|progress|running|pending|queued/i);
export const hasFailed = isCalled(/error|fail/i);
export const hasFile = (run: ReportResult): boolean =>
  run.hasFiles !== false && Boolean(run.runDate) && !isRunning(run) && !hasFailed(run) && run.type !== 'REPORT_GROUP';
/** Of a group, those of its runs. */
export const runsWithFilesIn = (runs: readonly ReportResult[]): ReportResult[] =>
  runs.flatMap((run) => run.childReports ?? run).filter(hasFile);
/** Only what users have laid out for themselves. */
export const canDelete = ({ customInfo }: ReportResult): boolean => customInfo?.customReport === true;

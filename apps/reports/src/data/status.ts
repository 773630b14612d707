import type { ReportResult } from './records';

export const isRunning = ({ customInfo }: ReportResult): boolean => customInfo.reportStatus === 'PROCESSING';
export const hasFailed = ({ customInfo }: ReportResult): boolean => customInfo.reportStatus === 'ERROR';
export const hasFile = ({ hasFiles, customInfo, type }: ReportResult): boolean =>
  hasFiles && customInfo.reportStatus === 'COMPLETE' && type !== 'REPORT_GROUP';
/** Only what users have laid out for themselves. */
export const canDelete = ({ customInfo }: ReportResult): boolean => customInfo.customReport === true;

import type { Dimensions } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import { countBy } from 'es-toolkit';
import { clientType } from '../../services/payroll-analytics';
import { PayrollState } from '../../state/payroll-state';
import { isReviewFeatureOn } from '../review-switches';
import type { ReviewedPayroll } from '../reviewed-payroll';
import { type PreprocessingReportHelper, visibleFormats } from './report-list';
import type { ReportPollingContext } from './report-polling';

const UNKNOWN_STATE = 'Unknown';

/** Tells whether any report is ready. */
export const getGenerationStatus = (reports: PreprocessingReportHelper): string =>
  visibleFormats(reports.preprocessingReportsMerged).some(({ status }) => status === 'COMPLETE')
    ? 'Reports'
    : 'No reports';

/** Returns how the reports were created: automatically or not, and the status before and after. */
export function createDimension127(
  reports: PreprocessingReportHelper,
  { isAutoGeneration }: ReportPollingContext,
  statusBefore?: string,
): string {
  const steps = [`Generation: ${isAutoGeneration ? 'Automatic' : 'Manual'}`];
  if (statusBefore !== undefined) steps.push(`Start: ${statusBefore}`);
  steps.push(`End: ${getGenerationStatus(reports)}`);
  return steps.join(' >> ');
}

/** Returns the dimensions that all report events share. Events for clicks have no `isSuccess`. */
export function createPreprocessingGA(
  reports: PreprocessingReportHelper,
  { key, checkDay }: ReviewedPayroll,
  totalChecks: number | undefined,
  isSuccess?: boolean,
): Dimensions {
  const { client, selectedPayPeriod } = inject(PayrollState);
  const visible = visibleFormats(reports.preprocessingReportsMerged);
  const countsByFormat = countBy(visible, ({ format }) => format);
  const formatTexts = Object.entries(countsByFormat).map(([format, count]) => `${count} ${format}`);
  return {
    outcome: isSuccess ? 'Success' : 'Fail',
    chosen: visible.length,
    shown: visible.length,
    98: visible.length,
    fileFormat: formatTexts.join(),
    total: reports.preprocessingReports.flatMap((report) => report.availableFormats).length,
    checkDate: checkDay,
    139: totalChecks ?? UNKNOWN_STATE,
    140: isReviewFeatureOn('isClientOfReviewReported') ? key.clientId : client?.displayId,
    141: clientType(),
    status: selectedPayPeriod?.payPeriodStatusType?.id,
  };
}

import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import type { CustomReport, DeliveryInfoAnswer } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { hasShortFallsProduct } from '../../services/products';
import { PayrollState } from '../../state/payroll-state';
import { isReviewFeatureOn } from '../review-switches';
import type { ReviewedPayroll } from '../reviewed-payroll';
import type { PreprocessingReportHelper } from './report-list';
import { PayrollClientProfileCachedService, ReportPreferencesService } from './report-services';

const logger = Logger.get('vandrel.app.payroll.review.reports');

/** Companies with up to this many workers get their reports automatically. */
export const preprocessingReportThreshold = 20;

/**
 * Returns the number of active workers. If it isn't known, returns a very large number, so that no
 * reports are created automatically.
 */
export async function activeWorkerCount({ clientId }: ReviewedPayroll['key']): Promise<number> {
  const service = inject(PayrollClientProfileCachedService);
  const loadsOnlyThisClient = inject(PayrollState).isInternalUser() && !service.hasCacheAvailable();
  try {
    const profiles = await (loadsOnlyThisClient
      ? service.fetchPayrollClientProfiles('PAYROLL', [clientId])
      : service.getPayrollClientProfiles('PAYROLL'));
    const profile = profiles.find((one) => one.caClientAccountNumber === clientId);
    return profile?.activeWorkerCount ?? Number.MAX_SAFE_INTEGER;
  } catch (error) {
    logger.error('fail to load client profile: ', error);
    return Number.MAX_SAFE_INTEGER;
  }
}

/** Loads the reports of the payroll in the user's formats. Resolves with true if there are any. */
export async function loadReports(
  reports: PreprocessingReportHelper,
  { key }: ReviewedPayroll,
): Promise<boolean> {
  const state = inject(PayrollState);
  const loadingPreference = inject(ReportPreferencesService).getPayPeriodReportPreference(
    key.clientId,
    key.payPeriodId,
  );
  const loadingInfo = payrollService.deliveryInfo({
    ...key,
    shortfalls: hasShortFallsProduct(),
    preview: false,
    jc: state.clientHasProduct('JOB_COSTING'),
    ld: state.clientHasProduct('LABOR_DISTRIBUTION'),
  });
  const [info, preference] = await Promise.all([loadingInfo, loadingPreference]);
  reports.mergeClientReportPreference(preference);
  const customReportIds = Object.keys(preference).filter((id) => !reports.isKnown(id));
  if (customReportIds.length > 0) {
    const customReports = await loadCustomReports(key, customReportIds);
    reports.mergeCustomReports(customReports);
  }
  return processPreprocessingReportsResponse(info, reports);
}

/**
 * Returns the company's own reports that the user has selected. If they can't be loaded, the others
 * still work.
 */
async function loadCustomReports(
  { clientId }: ReviewedPayroll['key'],
  chosenIds: readonly string[],
): Promise<CustomReport[]> {
  try {
    const customReports = await payrollService.customReports({ clientId });
    return customReports.filter(({ reportId }) => chosenIds.includes(reportId));
  } catch (error) {
    logger.info('The company’s own reports are missing: ', error);
    return [];
  }
}

/** Stores the firm's reports that the user may see. Returns true if there are any. */
export function processPreprocessingReportsResponse(
  answer: DeliveryInfoAnswer,
  reports: PreprocessingReportHelper,
): boolean {
  const { payrollSecurity, clientHelper, key } = inject(PayrollState);
  const hasFundingReport =
    isReviewFeatureOn('isFundingReportActive') &&
    clientHelper.userInfoHelper.clientHasPeo(key.clientId);
  reports.resetPreprocessingReports();
  let hasReports = false;
  const items = answer.preprocessingReportsResponse?.preProcReportItems ?? [];
  for (const { id, reportPreferences } of items) {
    if (id === 'PFEPREPRO' && !hasFundingReport) continue;
    if (!reports.isKnown(id)) {
      logger.info(
        `Got pre-processing report ID not in PreprocessingReportHelper's list of reports to display - ${id}`,
      );
    } else if (!payrollSecurity?.showPreProcReportItem(id)) {
      logger.info(`Doesn't have permission to view report ${id}`);
    } else {
      hasReports = true;
      reports.pushAvailableFormat(id, 'PDF');
      if (reportPreferences?.csvAvailable) reports.pushAvailableFormat(id, 'CSV');
      if (reportPreferences?.excelAvailable) reports.pushAvailableFormat(id, 'XLSX');
    }
  }
  return hasReports;
}

import { analyticsService } from '@vandrel/framework/analytics';
import { PayrollApplicationConstants } from '../constants';
import { reviewReports } from './review-analytics';

const zeroCounts = () => ({
  editedCheckCount: 0,
  workerTypeCount: { salaryCount: 0, hourlyCount: 0, vendorCount: 0, otherCount: 0 },
  checkTypeCount: { getTotalUnknownChecks: 0, getTotalRegularChecks: 0, getTotalVendorChecks: 0 },
  employeeStatusCount: { unknownCount: 0, transferredCount: 0, terminatedCount: 0, inActiveCount: 0, activeCount: 0 },
});

const Reports = analyticsService(
  'PayrollAnalytics',
  { category: PayrollApplicationConstants.PAYROLL },
  {
    startPayrollContinueToPayroll: (autoCreate: boolean) => ({
      action: 'Start Payroll: Continue',
      170: autoCreate ? 'Automatic checks' : 'Checks entered by hand',
    }),
    setGroupTotalsLoadStart: (action: string) => ({ mark: `Group totals: ${action}` }),
    setGroupTotalsLoadComplete: (action: string, checkCount: number, gridLayout: string) => ({
      measure: 'Group totals',
      since: `Group totals: ${action}`,
      mark: 'Group totals loaded',
      93: checkCount,
      168: gridLayout,
    }),
    payEntryOpened: { mark: 'Pay entry opened' },
    payEntryReady: (workerCount: number, checkCount: number, gridLayout: string, origin?: string) => ({
      measure: 'Pay entry ready',
      since: 'Pay entry opened',
      mark: 'Pay entry usable',
      93: checkCount,
      168: gridLayout,
      workerCount,
      origin,
    }),
    navigateToCheckDrawer: (isImplicitSave: boolean) => ({ action: 'Open check details', 93: isImplicitSave }),
    launchPartyDrawerFromPayroll: { start: 'Person opened from payroll' },
    partyDrawerLaunched: { stop: 'Person opened from payroll' },
    ...reviewReports,
  },
);

/** What is reported of a payroll: each screen adds its rows to the table. The counts are those of the present visit. */
export class PayrollAnalytics extends Reports {
  static override readonly registeredName = 'PayrollAnalytics';
  counts = zeroCounts();

  reset(): void {
    this.counts = zeroCounts();
  }
}

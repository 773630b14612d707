import { analyticsService } from '@vandrel/framework/analytics';
import { PayrollApplicationConstants } from '../constants';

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
    setGroupTotalsLoadStart: (action: string) => ({ mark: `Group totals: ${action}` }),
    setGroupTotalsLoadComplete: (action: string, checkCount: number, gridLayout: string) => ({
      measure: 'Group totals',
      since: `Group totals: ${action}`,
      mark: 'Group totals loaded',
      93: checkCount,
      168: gridLayout,
    }),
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

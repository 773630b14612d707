import { analyticsService, type Dimensions } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import { arrangeReports } from '../arrange/arrange-analytics';
import { assignmentReports } from '../assignments/assignment-analytics';
import { PayrollApplicationConstants } from '../constants';
import type { ChecksItem } from '../model/checks-item';
import { sheetReports } from '../pay-entry/spreadsheet/sheet-analytics';
import { payeesReports } from '../payees/payees-analytics';
import { PayrollState } from '../state/payroll-state';
import { checkDetailReports } from './check-detail-analytics';
import { listReports } from './list-analytics';
import { reviewReports } from './review-analytics';

const zeroCounts = () => ({
  editedCheckCount: 0,
  workerTypeCount: { salaryCount: 0, hourlyCount: 0, vendorCount: 0, otherCount: 0 },
  checkTypeCount: { getTotalUnknownChecks: 0, getTotalRegularChecks: 0, getTotalVendorChecks: 0 },
  employeeStatusCount: { unknownCount: 0, transferredCount: 0, terminatedCount: 0, inActiveCount: 0, activeCount: 0 },
});

const workerTypes = { HOURLY: 'hourlyCount', SALARY: 'salaryCount', OTHER: 'otherCount', VENDOR: 'vendorCount' } as const;
const employeeStatuses = new Map<string, keyof ReturnType<typeof zeroCounts>['employeeStatusCount']>([
  ['Active', 'activeCount'],
  ['Inactive', 'inActiveCount'],
  ['Terminated', 'terminatedCount'],
  ['Transferred', 'transferredCount'],
]);

const Reports = analyticsService(
  'PayrollAnalytics',
  () => ({ category: PayrollApplicationConstants.PAYROLL, 140: inject(PayrollState).client?.displayId }),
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
    payEntryReady: (payroll: Dimensions) => ({
      measure: 'Pay entry ready',
      since: 'Pay entry opened',
      mark: 'Pay entry usable',
      ...payroll,
    }),
    showTaxNumbers: (kinds: string, payeeCount: number) => ({ action: 'Show payees with tax numbers', label: kinds, payeeCount }),
    addCheck: { mark: 'Check asked for' },
    navigateToCheckDrawer: (isImplicitSave: boolean) => ({ action: 'Open check details', 93: isImplicitSave }),
    launchPartyDrawerFromPayroll: { start: 'Person opened from payroll' },
    partyDrawerLaunched: { stop: 'Person opened from payroll' },
    ...arrangeReports,
    ...assignmentReports,
    ...payeesReports,
    ...listReports,
    ...sheetReports,
    ...checkDetailReports,
    ...reviewReports,
  },
);

/** What is reported of a payroll: each screen adds its rows to the table. */
export class PayrollAnalytics extends Reports {
  static override readonly registeredName = 'PayrollAnalytics';
  /** Counted anew whenever the application is opened. */
  counts = zeroCounts();

  reset(): void {
    this.counts = zeroCounts();
  }

  countPayees(payees: readonly ChecksItem[]): void {
    this.counts = { ...zeroCounts(), editedCheckCount: this.counts.editedCheckCount };
    const { workerTypeCount, checkTypeCount, employeeStatusCount } = this.counts;
    for (const { workerPayType, worker, totals } of payees) {
      workerTypeCount[workerTypes[workerPayType]] += 1;
      checkTypeCount[worker ? 'getTotalRegularChecks' : 'getTotalVendorChecks'] += totals.checkCount;
      if (worker) employeeStatusCount[employeeStatuses.get(worker.employmentStatusType.name) ?? 'unknownCount'] += 1;
    }
  }
}

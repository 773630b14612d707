import { analyticsService, type Dimensions } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import { PayrollApplicationConstants } from '../constants';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayrollState } from '../state/payroll-state';
import { KDS_PRODUCT_ID, VARLONE_PRODUCT_ID } from './products';

const zeroCounts = () => ({
  editedCheckCount: 0,
  workerTypeCount: { salaryCount: 0, hourlyCount: 0, vendorCount: 0, otherCount: 0 },
  checkTypeCount: { getTotalUnknownChecks: 0, getTotalRegularChecks: 0, getTotalVendorChecks: 0 },
  employeeStatusCount: {
    unknownCount: 0,
    transferredCount: 0,
    terminatedCount: 0,
    inActiveCount: 0,
    activeCount: 0,
  },
});

const workerTypes = {
  HOURLY: 'hourlyCount',
  SALARY: 'salaryCount',
  OTHER: 'otherCount',
  VENDOR: 'vendorCount',
} as const;
const employeeStatuses = new Map<
  string,
  keyof ReturnType<typeof zeroCounts>['employeeStatusCount']
>([
  ['Active', 'activeCount'],
  ['Inactive', 'inActiveCount'],
  ['Terminated', 'terminatedCount'],
  ['Transferred', 'transferredCount'],
]);

/**
 * Returns the kind of service that the company gets from the firm. "Unknown" for the firm's own
 * staff.
 */
export function clientType(): string {
  const state = inject(PayrollState);
  if (state.isInternalUser()) return 'Unknown';
  if (state.clientHasProduct(VARLONE_PRODUCT_ID)) return 'ASO';
  return state.clientHasProduct(KDS_PRODUCT_ID) ? 'PEO' : 'CORE';
}

/** Returns the dimensions that all payroll events share. */
export const payrollDimensions = (): Dimensions => ({
  category: PayrollApplicationConstants.PAYROLL,
  140: inject(PayrollState).client?.displayId,
});

const Reports = analyticsService('PayrollAnalytics', payrollDimensions, {
  addCheck: { mark: 'ADD_CHECK_USER_ACTION_TO_PROMISE_CALL' },
  setGroupTotalsLoadStart: (action: string) => ({ mark: `Group totals: ${action}` }),
  setGroupTotalsLoadComplete: (action: string, checkCount: number, gridLayout: string) => ({
    measure: 'Group totals',
    since: `Group totals: ${action}`,
    mark: 'Group totals loaded',
    shown: checkCount,
    view: gridLayout,
  }),
});

/**
 * The analytics events that several screens send, and counters for the payroll. The events of a
 * single screen are defined next to it.
 */
export class PayrollAnalytics extends Reports {
  static override readonly registeredName = 'PayrollAnalytics';
  /** Reset whenever the application is opened. */
  counts = zeroCounts();

  reset(): void {
    this.counts = zeroCounts();
  }

  countPayees(payees: readonly PayrollPayee[]): void {
    this.counts = { ...zeroCounts(), editedCheckCount: this.counts.editedCheckCount };
    const { workerTypeCount, checkTypeCount, employeeStatusCount } = this.counts;
    for (const { workerPayType, worker, totals } of payees) {
      workerTypeCount[workerTypes[workerPayType]] += 1;
      checkTypeCount[worker ? 'getTotalRegularChecks' : 'getTotalVendorChecks'] +=
        totals.checkCount;
      if (!worker) continue;
      const status = employeeStatuses.get(worker.employmentStatusType?.name ?? '');
      employeeStatusCount[status ?? 'unknownCount'] += 1;
    }
  }
}

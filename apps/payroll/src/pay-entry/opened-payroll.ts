import { inject } from '@vandrel/framework/injector';
import { isSwitchedOn } from '@vandrel/framework/switches';
import type { ClientPayrollData } from '@vandrel/payroll/records';
import { sumBy } from 'es-toolkit';
import { PayrollApplicationConstants } from '../constants';
import { isSameTotal, type PayrollPayee } from '../model/payroll-payee';
import { PayrollAnalytics } from '../services/payroll-analytics';
import { PayrollGroupTotalsHelper } from '../services/payroll-group-totals-helper';
import { hasOnsiteChecks } from '../services/products';
import { EarningLayouts } from '../state/earning-layouts';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { payEntryAnalytics } from './entry-analytics';

/**
 * Loads the current totals, because other users may have changed the payroll since it was opened.
 */
export async function updateGroupTotals(gridLayout: string): Promise<void> {
  const state = inject(PayrollState);
  const { client, selectedPayPeriod, savedTotals } = state;
  const totals = await inject(PayrollGroupTotalsHelper).loadGroupTotals({
    clientAcctNbr: client!.displayId,
    payPeriodId: selectedPayPeriod!.primaryId,
    payType: 'ALL',
    getWorkers: true,
    getVendors: true,
    // Empty lists mean everybody.
    workerPKs: [],
    vendorPKs: [],
    refreshTotals: true,
  });
  // A save has brought newer totals, or another payroll is open.
  if (totals.isError || state.savedTotals !== savedTotals) return;
  // Setting equal totals again would cause all checks to be loaded again.
  if (!isSameTotal(totals, savedTotals)) state.savedTotals = totals;
  const { GROUP_TOTALS_ACTION_INITIAL } = PayrollApplicationConstants;
  inject(PayrollAnalytics).setGroupTotalsLoadComplete(
    GROUP_TOTALS_ACTION_INITIAL,
    totals.checkCount,
    gridLayout,
  );
}

/** Records when tax numbers are displayed: how many and which kinds, but never the numbers. */
export function trackShownTaxNumbers(payees: readonly PayrollPayee[]): void {
  const kinds: string[] = [];
  if (payees.some(({ worker }) => worker?.ssn)) kinds.push('SSN');
  if (payees.some(({ worker }) => worker?.fein)) kinds.push('TIN');
  if (kinds.length > 0) payEntryAnalytics.showTaxNumbers(kinds.join(', '), payees.length);
}

export function trackPayAll(gridLayout: string): void {
  const state = inject(PayrollState);
  const { getTotalWorkerCount, payPeriodTotals } = inject(PayEntryStateManager);
  payEntryAnalytics.payAll({
    shown: payPeriodTotals.checkCount,
    checkDate: state.selectedPayPeriod!.checkDate?.day,
    view: gridLayout,
    workerCount: getTotalWorkerCount(),
  });
}

/**
 * Returns the number of items that a company has set up, such as "6 Total, 2 Locations, 1 Pay
 * Frequencies, 3 Positions ". The feature switch leaves out jobs and labor assignments.
 */
function setUpText(data: Partial<ClientPayrollData>): string {
  const jobsAndAssignments = [
    { label: 'Jobs, ', items: data.clientJobs },
    { label: 'Labor Assignments, ', items: data.clientLaborAssignments },
  ];
  const hasJobs = !isSwitchedOn('PAYROLL_WEC0153317_REMOVE_JCLD_CACHE');
  const lists = [
    ...(hasJobs ? jobsAndAssignments : []),
    { label: 'Locations, ', items: data.clientLocations },
    { label: 'Pay Frequencies, ', items: data.clientDefinedPayFrequencyList },
    { label: 'Positions ', items: data.clientPositions },
  ];
  const total = sumBy(lists, ({ items }) => items?.length ?? 0);
  const counts = lists.map(({ label, items }) => `${items?.length ?? 0} ${label}`);
  return `${total} Total, ${counts.join('')}`;
}

export function trackPayEntryReady(gridLayout: string): void {
  const state = inject(PayrollState);
  const analytics = inject(PayrollAnalytics);
  const entry = inject(PayEntryStateManager);
  analytics.countPayees(state.payeeList);
  payEntryAnalytics.showChecks({
    ...analytics.counts,
    shown: entry.payPeriodTotals.checkCount,
    checkDate: state.selectedPayPeriod!.checkDate?.day,
    view: gridLayout,
    workerCount: entry.getTotalWorkerCount(),
    payComponentCount: inject(EarningLayouts).clientPayComponents.length,
    clientData: state.clientPayrollData && setUpText(state.clientPayrollData),
    organizationCount: state.clientPayrollData?.clientOrganizations.length,
    hasLineDates: state.payrollPreferences.line_dates,
    hasOnsiteChecks: hasOnsiteChecks(),
    startedWith: state.selectedStartPayrollOption,
    origin: state._originOfStartPayrollView,
  });
}

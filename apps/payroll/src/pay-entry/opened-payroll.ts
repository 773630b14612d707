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

/** Loads the current totals, because other users may have changed the payroll since it was opened. */
export async function updateGroupTotals(gridLayout: string): Promise<void> {
  const state = inject(PayrollState);
  const { client, selectedPayPeriod, savedTotals } = state;
  const company = { clientAcctNbr: client!.displayId, payPeriodId: selectedPayPeriod!.primaryId };
  const everybody = { payType: 'ALL', getWorkers: true, getVendors: true, workerPKs: [], vendorPKs: [] };
  const totals = await inject(PayrollGroupTotalsHelper).loadGroupTotals({ ...company, ...everybody, refreshTotals: true });
  // A save has brought newer totals, or another payroll is open.
  if (totals.isError || state.savedTotals !== savedTotals) return;
  // Setting equal totals again would cause all checks to be loaded again.
  if (!isSameTotal(totals, savedTotals)) state.savedTotals = totals;
  const { GROUP_TOTALS_ACTION_INITIAL } = PayrollApplicationConstants;
  inject(PayrollAnalytics).setGroupTotalsLoadComplete(GROUP_TOTALS_ACTION_INITIAL, totals.checkCount, gridLayout);
}

/** Records when tax numbers are displayed: how many and which kinds, but never the numbers. */
export function trackShownTaxNumbers(payees: readonly PayrollPayee[]): void {
  const kinds = [payees.some(({ worker }) => worker?.ssn) && 'SSN', payees.some(({ worker }) => worker?.fein) && 'TIN'].filter(Boolean);
  if (kinds.length > 0) payEntryAnalytics.showTaxNumbers(kinds.join(', '), payees.length);
}

export function trackPayAll(gridLayout: string): void {
  const state = inject(PayrollState);
  const { getTotalWorkerCount, payPeriodTotals } = inject(PayEntryStateManager);
  payEntryAnalytics.payAll({
    shown: payPeriodTotals.checkCount,
    116: state.selectedPayPeriod!.checkDate?.day,
    168: gridLayout,
    workerCount: getTotalWorkerCount(),
  });
}

const setUp = [
  ['clientJobs', 'Jobs, '],
  ['clientLaborAssignments', 'Labor Assignments, '],
  ['clientLocations', 'Locations, '],
  ['clientDefinedPayFrequencyList', 'Pay Frequencies, '],
  ['clientPositions', 'Positions '],
] as const;

/**
 * Returns the number of items that a company has set up, such as "6 Total, 2 Locations, 1 Pay Frequencies, 3 Positions ". The feature
 * switch leaves out jobs and labor assignments.
 */
function setUpText(data: Partial<Pick<ClientPayrollData, (typeof setUp)[number][0]>>): string {
  const withCharges = !isSwitchedOn('PAYROLL_WEC0153317_REMOVE_JCLD_CACHE');
  const counts = setUp.slice(withCharges ? 0 : 2).map(([list, label]) => ({ label, count: data[list]?.length ?? 0 }));
  return `${sumBy(counts, ({ count }) => count)} Total, ${counts.map(({ count, label }) => `${count} ${label}`).join('')}`;
}

export function trackPayEntryReady(gridLayout: string): void {
  const state = inject(PayrollState);
  const analytics = inject(PayrollAnalytics);
  const entry = inject(PayEntryStateManager);
  analytics.countPayees(state.payeeList);
  payEntryAnalytics.showChecks({
    ...analytics.counts,
    shown: entry.payPeriodTotals.checkCount,
    116: state.selectedPayPeriod!.checkDate?.day,
    168: gridLayout,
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

import { isRefusal } from '@vandrel/framework/errors';
import type {
  CheckWithholdingsRecord,
  ClientPayrollData,
  PayeeRecord,
  PayPeriod,
  PayPeriodStatus,
  SaveChecksRequest,
} from '@vandrel/payroll/records';
import {
  deleteCheck,
  loadSubmission,
  type PayPeriodWithTotals,
  type SavedChecks,
  saveChecks,
} from '@vandrel/payroll/saving';
import {
  allPages,
  type PayrollKey,
  payPeriodStatusOf,
  payrollService,
} from '@vandrel/payroll/service';
import { isNotNil, keyBy, pickBy } from 'es-toolkit';

/** The service may omit lists that are empty. */
const emptyLists: Omit<ClientPayrollData, 'clientPayComponents'> = {
  clientOrganizations: [],
  clientShifts: [],
  clientLocations: [],
  clientPositions: [],
  clientDefinedPayFrequencyList: [],
  earningsLayouts: [],
  filterGroups: [],
  checkTemplates: [],
  clientPayrollProducts: [],
  clientStates: [],
};

export class PayrollDataService {
  static readonly registeredName = 'PayrollDataService';

  /**
   * Loads the pay periods by check date, oldest first. Without statuses, it loads all. They come in
   * several pages.
   */
  getPayPeriods(clientId: string, statuses: readonly PayPeriodStatus[] = []): Promise<PayPeriod[]> {
    const status = statuses.join().toLowerCase() || undefined;
    return allPages((page) => payrollService.payPeriods({ clientId, size: 200, status, page }));
  }
  /**
   * Loads a pay period. Some services use their own name for its status. The status is then taken
   * from the submission.
   */
  async getPayPeriod(key: PayrollKey): Promise<PayPeriod> {
    const payPeriod = await payrollService.payPeriod(key);
    return payPeriodStatusOf(payPeriod) ? payPeriod : (await loadSubmission(key)).payPeriod;
  }
  async getClientPayrollData(clientId: string): Promise<ClientPayrollData> {
    const data = await payrollService.clientPayrollData({ clientId });
    const { earningsLayouts, filterGroups, clientPayrollProducts, ...lists } = {
      ...emptyLists,
      ...(pickBy(data, isNotNil) as ClientPayrollData),
    };
    return {
      ...lists,
      earningsLayouts: earningsLayouts.map((one) => ({
        ...one,
        pay_components: one.pay_components ?? [],
      })),
      filterGroups: filterGroups.map((one) => ({ ...one, criteria: one.criteria ?? [] })),
      clientPayrollProducts: clientPayrollProducts.map((one) => ({
        ...one,
        configurationOptions: one.configurationOptions ?? [],
      })),
    };
  }

  getPayees(key: PayrollKey): Promise<PayeeRecord[]> {
    return payrollService.payees(key);
  }
  getChecks(key: PayrollKey, pks: readonly string[]): Promise<PayeeRecord[]> {
    return payrollService.checks(key, { pks });
  }
  /**
   * Loads checks. Each worker should have one to fill in, but some services create it only on
   * request.
   */
  async getChecksToFillIn(key: PayrollKey, pks: readonly string[]): Promise<PayeeRecord[]> {
    const payees = await this.getChecks(key, pks);
    const lacksCheck = ({ worker, checks }: PayeeRecord) =>
      worker && checks?.every(({ checkType }) => checkType?.value === 'VOID');
    const workerIds = payees.filter(lacksCheck).map(({ pk }) => pk);
    if (workerIds.length === 0) return payees;
    const payeesWithNewCheck = await payrollService
      .addChecks(key, { newFirstRegularCheckWorkerIds: workerIds, displayId: key.clientId })
      .catch((error) => {
        // The other payees can still be paid.
        if (isRefusal(error)) return [];
        throw error;
      });
    const newChecksById = keyBy(payeesWithNewCheck, ({ pk }) => pk);
    return payees.map((payee) => {
      const newChecks = newChecksById[payee.pk]?.checks ?? [];
      return { ...payee, checks: payee.checks && [...newChecks, ...payee.checks] };
    });
  }
  getWithholdings(
    key: PayrollKey,
    pk: string,
    correlationId: string,
    isPrecalculated: boolean,
  ): Promise<CheckWithholdingsRecord> {
    return payrollService.withholdings(key, { pk, correlationId, isPrecalculated });
  }

  saveChecks(key: PayrollKey, request: SaveChecksRequest): Promise<SavedChecks> {
    return saveChecks(key, request);
  }
  deleteCheck(key: PayrollKey, pk: string, checkId: string): Promise<PayPeriodWithTotals> {
    return deleteCheck(key, pk, checkId);
  }
}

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
  type SavedChecks,
  type Standing,
  saveChecks,
  submissionOf,
} from '@vandrel/payroll/saving';
import {
  allPages,
  type PayrollKey,
  payPeriodStatusOf,
  payrollService,
} from '@vandrel/payroll/service';
import { isNotNil, keyBy, pickBy } from 'es-toolkit';

/** The service may omit lists that are empty. */
const none: Omit<ClientPayrollData, 'clientPayComponents'> = {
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
    return payPeriodStatusOf(payPeriod) ? payPeriod : (await submissionOf(key)).payPeriod;
  }
  async getClientPayrollData(clientId: string): Promise<ClientPayrollData> {
    const data = await payrollService.clientPayrollData({ clientId });
    const { earningsLayouts, filterGroups, clientPayrollProducts, ...lists } = {
      ...none,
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
    const isUnpaid = ({ worker, checks }: PayeeRecord) =>
      worker && checks?.every(({ checkType }) => checkType?.value === 'VOID');
    const unpaid = payees.filter(isUnpaid).map(({ pk }) => pk);
    if (unpaid.length === 0) return payees;
    const added = await payrollService
      .addChecks(key, { newFirstRegularCheckWorkerIds: unpaid, displayId: key.clientId })
      .catch((error) => {
        // The other payees can still be paid.
        if (isRefusal(error)) return [];
        throw error;
      });
    const first = keyBy(added, ({ pk }) => pk);
    return payees.map((payee) => ({
      ...payee,
      checks: payee.checks && [...(first[payee.pk]?.checks ?? []), ...payee.checks],
    }));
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
  deleteCheck(key: PayrollKey, pk: string, checkId: string): Promise<Standing> {
    return deleteCheck(key, pk, checkId);
  }
}

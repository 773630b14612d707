import { isRefusal } from '@vandrel/framework/errors';
import type {
  CheckWithholdingsRecord,
  ClientPayrollData,
  PayeeRecord,
  PayPeriod,
  PayPeriodStatus,
  SaveChecksRequest,
} from '@vandrel/payroll/records';
import { deleteCheck, type SavedChecks, type Standing, saveChecks, submissionOf } from '@vandrel/payroll/saving';
import { allPages, type PayrollKey, payPeriodStatusOf, payrollService } from '@vandrel/payroll/service';
import { isNotNil, keyBy, pickBy } from 'es-toolkit';

/** Of what a company doesn’t have, the service may leave out the whole list. */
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

/** The requests for pay periods, payees and checks. */
export class PayrollDataService {
  static readonly registeredName = 'PayrollDataService';

  /** In the order of their check dates; all of them, unless only some statuses are asked for. They come in pages, the oldest first. */
  getPayPeriods(clientId: string, statuses: readonly PayPeriodStatus[] = []): Promise<PayPeriod[]> {
    const status = statuses.join().toLowerCase() || undefined;
    return allPages((page) => payrollService.payPeriods({ clientId, size: 200, status, page }));
  }
  /** Where the service has a name of its own for how it stands, its submission tells. */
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
      earningsLayouts: earningsLayouts.map((one) => ({ ...one, pay_components: one.pay_components ?? [] })),
      filterGroups: filterGroups.map((one) => ({ ...one, criteria: one.criteria ?? [] })),
      clientPayrollProducts: clientPayrollProducts.map((one) => ({ ...one, configurationOptions: one.configurationOptions ?? [] })),
    };
  }

  getPayees(key: PayrollKey): Promise<PayeeRecord[]> {
    return payrollService.payees(key);
  }
  getChecks(key: PayrollKey, pks: readonly string[]): Promise<PayeeRecord[]> {
    return payrollService.checks(key, { pks });
  }
  /** Each worker has one to be filled in: some services make it only once somebody asks for it. */
  async getChecksToFillIn(key: PayrollKey, pks: readonly string[]): Promise<PayeeRecord[]> {
    const payees = await this.getChecks(key, pks);
    const isUnpaid = ({ worker, checks }: PayeeRecord) => worker && checks?.every(({ checkType }) => checkType?.value === 'VOID');
    const unpaid = payees.filter(isUnpaid).map(({ pk }) => pk);
    if (unpaid.length === 0) return payees;
    const added = await payrollService.addChecks(key, { newFirstRegularCheckWorkerIds: unpaid, displayId: key.clientId }).catch((error) => {
      // All others can be paid.
      if (isRefusal(error)) return [];
      throw error;
    });
    const first = keyBy(added, ({ pk }) => pk);
    return payees.map((payee) => ({ ...payee, checks: payee.checks && [...(first[payee.pk]?.checks ?? []), ...payee.checks] }));
  }
  getWithholdings(key: PayrollKey, pk: string, correlationId: string, isPrecalculated: boolean): Promise<CheckWithholdingsRecord> {
    return payrollService.withholdings(key, { pk, correlationId }, isPrecalculated);
  }

  saveChecks(key: PayrollKey, request: SaveChecksRequest): Promise<SavedChecks> {
    return saveChecks(key, request);
  }
  deleteCheck(key: PayrollKey, pk: string, checkId: string): Promise<Standing> {
    return deleteCheck(key, pk, checkId);
  }
}

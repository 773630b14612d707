import type {
  Answer,
  ClientPayrollData,
  PayeeRecord,
  PayPeriod,
  PayPeriodStatus,
  PayrollStanding,
  SaveChecksAnswer,
  SaveChecksRequest,
  WithholdingsAnswer,
} from '@vandrel/payroll/records';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';

/** The requests for pay periods, payees and checks. */
export class PayrollDataService {
  static readonly registeredName = 'PayrollDataService';

  /** In the order of their check dates; all of them, unless only some statuses are asked for. They come in pages, the oldest first. */
  async getPayPeriods(clientId: string, statuses: readonly PayPeriodStatus[] = []): Promise<PayPeriod[]> {
    const status = statuses.join().toLowerCase() || undefined;
    const payPeriods: PayPeriod[] = [];
    for (let page = 0; ; page += 1) {
      const { data, metaData } = await payrollService.payPeriods({ clientId, size: 200, status, page });
      payPeriods.push(...(data ?? []));
      if (metaData?.pagination?.last ?? true) return payPeriods;
    }
  }
  getPayPeriod(key: PayrollKey): Promise<PayPeriod> {
    return payrollService.payPeriod(key);
  }
  getClientPayrollData(clientId: string): Promise<ClientPayrollData> {
    return payrollService.clientPayrollData({ clientId });
  }

  getPayees(key: PayrollKey): Promise<PayeeRecord[]> {
    return payrollService.payees(key);
  }
  getChecks(key: PayrollKey, pks: readonly string[]): Promise<PayeeRecord[]> {
    return payrollService.checks(key, { pks });
  }
  getWithholdings(key: PayrollKey, pk: string, correlationId: string): Promise<WithholdingsAnswer> {
    return payrollService.withholdings(key, { pk, correlationId });
  }

  saveChecks(key: PayrollKey, request: SaveChecksRequest): Promise<Answer<SaveChecksAnswer>> {
    return payrollService.saveChecks(key, request);
  }
  deleteCheck(key: PayrollKey, pk: string, checkId: string): Promise<PayrollStanding> {
    return payrollService.deleteCheck(key, { pk, checkId });
  }
}

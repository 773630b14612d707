import type {
  CheckWithholdingsRecord,
  ClientPayrollData,
  EarningsLayoutRecord,
  PayeeRecord,
  PayPeriod,
  PayPeriodStatus,
  PayrollStanding,
  SaveChecksAnswer,
  SaveChecksRequest,
} from '@vandrel/payroll/records';
import { operations } from './operations';
import { type PayrollResponse, PayrollRestService } from './payroll-rest-service';

/** The two ids that every request about a payroll carries. */
export interface PayrollKey {
  clientId: string;
  payPeriodId: string;
}

/** The requests for pay periods, payees and checks. */
export class PayrollDataService extends PayrollRestService {
  static readonly registeredName = 'PayrollDataService';

  /** In the order of their check dates; all of them, unless only some statuses are asked for. They come in pages, the oldest first. */
  async getPayPeriods(clientId: string, statuses: readonly PayPeriodStatus[] = []): Promise<PayPeriod[]> {
    const wanted = { clientId, size: 200, ...(statuses.length > 0 && { status: statuses.join().toLowerCase() }) };
    const payPeriods: PayPeriod[] = [];
    for (let page = 0; ; page += 1) {
      const response = await this.invoke(operations.payPeriods, { ...wanted, page });
      payPeriods.push(...(await this.legacyProcessFunction<PayPeriod[]>(response)));
      if (response.data.metaData.pagination?.last ?? true) return payPeriods;
    }
  }
  getPayPeriod(key: PayrollKey): Promise<PayPeriod> {
    return this.read(operations.payPeriod, { ...key });
  }
  getClientPayrollData(clientId: string): Promise<ClientPayrollData> {
    return this.read(operations.clientPayrollData, { clientId });
  }
  saveEarningsLayout(clientId: string, layout: EarningsLayoutRecord): Promise<EarningsLayoutRecord> {
    return this.read(operations.saveEarningsLayout, { clientId }, layout);
  }

  /** Everybody who is paid, without their checks: there may be thousands. */
  getPayees(key: PayrollKey): Promise<PayeeRecord[]> {
    return this.read(operations.payees, { ...key });
  }
  /** With their checks; who has none yet comes with one that is ready to be filled in. */
  getChecks(key: PayrollKey, pks: readonly string[]): Promise<PayeeRecord[]> {
    return this.read(operations.checks, { ...key }, { pks });
  }
  getWithholdings(key: PayrollKey, pk: string, correlationId: string): Promise<CheckWithholdingsRecord> {
    return this.read(operations.withholdings, { ...key }, { pk, correlationId });
  }

  saveChecks(key: PayrollKey, request: SaveChecksRequest): Promise<PayrollResponse<SaveChecksAnswer>> {
    return this.invokePost(operations.saveChecks, { ...key }, request);
  }
  deleteCheck(key: PayrollKey, pk: string, checkId: string): Promise<PayrollStanding> {
    return this.read(operations.deleteCheck, { ...key }, { pk, checkId });
  }
}

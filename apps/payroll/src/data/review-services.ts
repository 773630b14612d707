import { Logger } from '@vandrel/framework/logger';
import type {
  ClientHoliday,
  Eligibility,
  PackageContents,
  PackageOverride,
  PayPeriod,
  PayrollOverride,
  PayrollTotalsRecord,
  WorkerRecord,
} from '@vandrel/payroll/records';
import { operations } from './operations';
import { type PayrollResponse, PayrollRestService } from './payroll-rest-service';

/** The totals of a payroll, the workers without a check, and the exceptions that are made for it. */
export class RestPayrollsService extends PayrollRestService {
  static readonly registeredName = 'RestPayrollsService';

  /** `checkdate`: "2026-12-31". */
  get(clientId: string, payperiodid: string, checkdate: string): Promise<PayrollResponse<PayrollTotalsRecord>> {
    return this.invoke(operations.payrollTotals, { clientId, payperiodid, checkdate });
  }
  getWorkersWithoutChecks(
    clientId: string,
    payperiodid: string,
    page: number,
    checkdate: string,
  ): Promise<PayrollResponse<WorkerRecord[]>> {
    return this.invoke(operations.workersWithoutChecks, { clientId, payperiodid, page, size: 50, checkdate });
  }
  getPayrollOverrides(clientId: string, payperiodid: string): Promise<PayrollResponse<{ payrollOverrides: PayrollOverride[] }>> {
    return this.invoke(operations.payrollOverrides, { clientId, payperiodid });
  }
}

/** Whether a pay period can be paid in one of the faster ways. Only the drawer that compares them sets `fastPaymentAwareness`. */
export class RestQuickPaymentsEligibilityService extends PayrollRestService {
  static readonly registeredName = 'RestQuickPaymentsEligibilityService';

  getRtpEligibility(clientId: string, payperiodid: string, fastPaymentAwareness = false): Promise<PayrollResponse<Eligibility>> {
    const awareness = fastPaymentAwareness && { fastpaymentawareness: true, total: 0 };
    return this.invoke(operations.rtpEligibility, { clientId, payperiodid, ...awareness });
  }
  getSdachEligibility(clientId: string, payperiodid: string, fastPaymentAwareness = false): Promise<PayrollResponse<Eligibility>> {
    return this.invoke(operations.sdachEligibility, {
      clientId,
      payperiodid,
      ...(fastPaymentAwareness && { fastpaymentawareness: true }),
    });
  }
  getRtpRules(clientId: string): Promise<PayrollResponse> {
    return this.invoke(operations.rtpRules, { clientId });
  }
  getFPAWorkersEligibilityCount(
    clientId: string,
    userGuid: string,
    payPeriodId: string,
    usePayPeriodChecks: boolean,
  ): Promise<PayrollResponse<{ rtpEligibleWorkerCount: number; totalWorkerCount: number } | undefined>> {
    const params = { clientId, userGuid, payPeriodId, checkClientRtpEligibility: false, usePayPeriodChecks };
    return this.invoke(operations.workerEligibility, params);
  }
}

export class RestNationalAccountsService extends PayrollRestService {
  static readonly registeredName = 'RestNationalAccountsService';

  getNationalAccountsByClientId(clientId: string, userGuid: string): Promise<PayrollResponse<{ code: string | number }[] | undefined>> {
    return this.invoke(operations.nationalAccounts, { clientId, userGuid });
  }
}

export class ManagePayPeriodService extends PayrollRestService {
  static readonly registeredName = 'managePayPeriodService';

  getHolidayList(clientId: string): Promise<ClientHoliday[]> {
    return this.read(operations.holidays, { clientId });
  }
}

/** Payrolls whose checks a company was to print itself, and has not. */
export class UnprintedProcessedPayrollsService extends PayrollRestService {
  static readonly registeredName = 'unprintedProcessedPayrollsService';

  getUnprintedPayPeriods(clientId: string, userGUIDs: readonly string[]): Promise<PayPeriod[]> {
    return this.read(operations.unprintedPayPeriods, { clientId, createdbyuserguids: userGUIDs.join() });
  }
}

export interface CheckStubBlock {
  checkStubRuleId: string;
  checkStubRuleName: string;
}

/** Rules by which people see their checks only from a day on. */
export class CheckStubBlocksService extends PayrollRestService {
  static readonly registeredName = 'checkStubBlocksService';

  /** The first page, by name. */
  getCheckStubBlocks(clientId: string, userGuid: string, payPeriodId: string): Promise<PayrollResponse<CheckStubBlock[]>> {
    const firstPage = { page: 1, sort: 'checkStubRuleName', order: 0 };
    return this.invoke(operations.checkStubBlocks, { clientId, userGuid, ...firstPage, payPeriodId });
  }
  getHiddenWorkerCheckIds(ruleId: string, payPeriodId: string, userGuid: string, clientId: string): Promise<PayrollResponse<string[]>> {
    return this.invoke(operations.hiddenWorkerChecks, { clientId, userGuid, ruleId, payPeriodId });
  }
}

interface ApprovalCount {
  caid: string;
  count: number;
}

const logger = Logger.get('vandrel.app.payroll.tile.services.approvals.ApprovalsDataService');

/** How many changes of bank accounts wait for somebody's approval, by company. What has been answered is kept. */
export class ApprovalsDataService extends PayrollRestService {
  static readonly registeredName = 'ApprovalsDataService';
  private readonly held = new Map<string, ApprovalCount>();

  /** `caids`: a list, or a text with commas. Resolves with an empty list when the service fails. */
  async pendingDirectDepositApprovalsCount(caids: string | readonly string[], clientId?: string): Promise<ApprovalCount[] | undefined> {
    const asked = `${caids}`.split(',');
    const held = asked.flatMap((caid) => this.held.get(caid) ?? []);
    const missing = asked.filter((caid) => !this.held.has(caid));
    if (missing.length === 0) return held;
    const operation = clientId ? operations.approvalCountsOfClient : operations.approvalCounts;
    const body = { caids: missing.join(), changeTypeId: '7', finalApproverId: '4' };
    try {
      const counts = (await this.read<ApprovalCount[] | null>(operation, clientId ? { clientId } : {}, body)) ?? [];
      for (const entry of counts) this.held.set(entry.caid, entry);
      const known = [...held, ...counts];
      return known.length > 0 ? known : undefined;
    } catch (error) {
      logger.info('Pending direct deposit approvals failed to load due to ', error);
      return [];
    }
  }

  /** Forgets the count of one company; all counts, when no company is named or it has none. */
  clearCache(caid?: string): void {
    if (!caid || !this.held.delete(caid)) this.held.clear();
  }
}

interface PackagesOf {
  clientId: string;
  payPeriodId: string;
  /** "2026-12-31". */
  asOf: string;
}

/** In which packages the printed checks and reports of a pay period are sent. */
export class DeliveryPackagesService extends PayrollRestService {
  static readonly registeredName = 'DeliveryPackagesService';

  async getPayrollPackageOverridesByPayPeriod({ clientId, payPeriodId, asOf }: PackagesOf): Promise<PackageOverride[]> {
    const params = { clientId, payperiodid: payPeriodId, asOf, projection: 'payperiod' };
    const { content } = await this.read<{ content: { packageOverrides: PackageOverride[] }[] }>(operations.packageOverrides, params);
    return content[0]?.packageOverrides ?? [];
  }
  /** One answer for each package, in their order. */
  getContents(clientId: string, packageIds: readonly number[]): Promise<PackageContents[]> {
    return this.read(operations.packageContents, { clientId, packageids: packageIds.join() });
  }
}

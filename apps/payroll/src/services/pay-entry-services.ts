import { inject } from '@vandrel/framework/injector';
import { isSwitchedOn } from '@vandrel/framework/switches';
import type {
  FilterCriterion,
  OnsitePrintFlags,
  PayEntryPreferences,
  PayeeRecord,
  PayPeriod,
  PayStandardRequest,
} from '@vandrel/payroll/records';
import { awaitPaidPayees, type PaidPayees } from '@vandrel/payroll/saving';
import { asPayrollError, type NewChecks, noAnswer, payrollService } from '@vandrel/payroll/service';
import { PayrollCheck } from '../model/payroll-check';
import { type Totals, totalsOf } from '../model/payroll-payee';
import { CheckDetailStateManager } from '../state/check-detail-state-manager';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';

/** Base class of the services for the company whose payroll is open. */
class PayEntryService {
  protected readonly payrollState = inject(PayrollState);
  protected get clientId(): string {
    return this.payrollState.key.clientId;
  }
}

export interface GroupTotalsRequest {
  clientAcctNbr: string;
  payPeriodId: { entityKey: string };
  refreshTotals: boolean;
  /** "ALL" or a group of payees. */
  payType: string;
  workerPKs?: readonly string[];
  vendorPKs?: readonly string[] | null;
  /** The key of a deleted payee. It is sent instead of the other keys. */
  deletePK?: string;
  /** The totals include only the kinds that are requested. */
  getWorkers: boolean;
  getVendors: boolean;
  advancedFilter?: { criteria: readonly FilterCriterion[] } | null;
  responseStatus?: string;
}

export class LoadGroupTotalsDataService {
  static readonly registeredName = 'LoadGroupTotalsDataService';

  async loadGroupTotals(request: GroupTotalsRequest): Promise<Totals> {
    const {
      refreshTotals,
      payType,
      getWorkers,
      getVendors,
      deletePK,
      workerPKs,
      vendorPKs,
      advancedFilter,
    } = request;
    const keys = deletePK ? { deletePK } : { workerPKs, vendorPKs };
    const body = {
      refreshTotals,
      payType,
      ...(advancedFilter && { criteria: advancedFilter.criteria }),
      getWorkers,
      getVendors,
      ...keys,
    };
    const params = { clientId: request.clientAcctNbr, payPeriodId: request.payPeriodId.entityKey };
    return totalsOf(await payrollService.groupTotals(params, body));
  }
}

export class AddPayPeriodCheckService extends PayEntryService {
  static readonly registeredName = 'AddPayPeriodCheckService';

  addChecks(request: NewChecks & { payPeriodId: string }): Promise<PayeeRecord[]> {
    const {
      payPeriodId,
      newFirstRegularCheckWorkerIds = [],
      additionalRegularCheckWorkerIds = [],
      templateId = null,
      ...kind
    } = request;
    return payrollService.addChecks(
      { clientId: this.clientId, payPeriodId },
      {
        newFirstRegularCheckWorkerIds,
        additionalRegularCheckWorkerIds,
        templateId,
        displayId: this.clientId,
        ...kind,
      },
    );
  }
}

/** Lets the service create checks with standard pay, so that nobody has to enter them. */
export class QuickPayService extends PayEntryService {
  static readonly registeredName = 'QuickPayService';
  private readonly entry = inject(PayEntryStateManager);

  /**
   * Creates checks for all payees that the company's preferences include. If any exist already,
   * nothing is created. They may be a colleague's, or from a first request whose response was lost.
   */
  async getQuickPayData(request: { payPeriod: PayPeriod }): Promise<PaidPayees> {
    const key = this.keyOf(request.payPeriod);
    await this.entry.mustBeCurrent();
    const hasChecks = this.entry.payPeriodTotals.checkCount > 0;
    const creating = hasChecks ? Promise.resolve(undefined) : payrollService.autoPay(key, request);
    return this.entry.reloadOnFailure(awaitPaidPayees(key, creating));
  }
  /**
   * Puts the salary or usual hours on the first check of each worker. This replaces existing
   * entries, so check them before.
   */
  payStandard(
    payPeriod: PayPeriod,
    workerPKs: readonly string[],
    options: Omit<PayStandardRequest, 'workerPKs'> = {},
  ): Promise<PaidPayees> {
    const key = this.keyOf(payPeriod);
    const paying = payrollService.payStandard(key, { workerPKs, ...options });
    return this.entry.reloadOnFailure(awaitPaidPayees(key, paying));
  }

  private keyOf({ primaryId }: PayPeriod) {
    return { clientId: this.clientId, payPeriodId: primaryId.entityKey };
  }
}

export interface CheckPreview {
  clientAccountNum: string;
  payPeriodId: { entityKey: string };
  displayPayEntry326?: boolean;
  displayPayEntry327?: boolean;
  /** A copy, because the check itself can be edited meanwhile. */
  checkToPreview: PayrollCheck;
  previewedCheck?: PayrollCheck;
}

export class CheckPreviewService extends PayEntryService {
  static readonly registeredName = 'CheckPreviewService';

  /**
   * Calculates a check without saving it. The service uses only what it is sent, so the taxes must
   * be included.
   */
  async previewCheck(
    clientId: string,
    payPeriodId: { entityKey: string },
    check: PayrollCheck,
  ): Promise<CheckPreview> {
    if (!check.checkWithholdings && !check.payee.isVendor)
      await inject(CheckDetailStateManager).getWithholdingsData(check);
    const body = {
      workerInfo: check.getWorker(),
      restCheckToPreview: check.toSentRecord(),
      ...(isSwitchedOn('PAYROLL_MINUTES_ENTRY') && {
        minutesPreference: this.payrollState.payrollPreferences.minutesPreference,
      }),
    };
    const checkToPreview = check.copy();
    const { dtoCheck, ...flags } = await payrollService.previewCheck(
      { clientId, payPeriodId: payPeriodId.entityKey },
      body,
    );
    const previewedCheck = dtoCheck && new PayrollCheck(dtoCheck, check.payee, new Set());
    if (checkToPreview.isUIDirty()) previewedCheck?.markUIDirty();
    return { clientAccountNum: clientId, payPeriodId, ...flags, checkToPreview, previewedCheck };
  }
}

/** @public Host pages request it by its name. */
export class ChangePayPeriodAutoDistributionService {
  static readonly registeredName = 'ChangePayPeriodAutoDistributionService';

  changeAutoDistribution(request: {
    clientId: string;
    payPeriod: PayPeriod;
    blockAutoDist: boolean;
  }): Promise<{ payPeriod: PayPeriod } | undefined> {
    const { clientId, payPeriod, blockAutoDist } = request;
    return payrollService.changeAutoDistribution(
      { clientId },
      {
        checkCount: payPeriod.checkCount,
        timeAndAttendanceCount: payPeriod.timeAndAttendanceCheckCount,
        payPeriodId: payPeriod.primaryId.entityKey,
        clientProductScheduleId: payPeriod.clientProductScheduleEntityId?.entityKey,
        payPeriodStatusId: payPeriod.payPeriodStatusType?.id,
        frequencyId: payPeriod.frequencyType?.id,
        payPeriodScheduleCount: payPeriod.payPeriodScheduleCount,
        userActionRequiredHold: payPeriod.userActionRequiredHold,
        checkDateBackDated: payPeriod.checkDateBackDated,
        autoDistBlocked: blockAutoDist,
        isScheduledStartDateModified: payPeriod.isScheduledStartDateModified,
        isScheduledCheckDateModified: payPeriod.isScheduledCheckDateModified,
        description: payPeriod.description,
        payPeriodGUID: payPeriod.payPeriodGUID,
        holdDescriptions: payPeriod.holdDescriptions,
        startDate: payPeriod.startDate?.day,
        endDate: payPeriod.endDate?.day,
        checkDate: payPeriod.checkDate?.day,
        submitDate: payPeriod.submitDate?.day,
        payrollClientInfo: { clientNumber: payPeriod.payrollClientInfo?.clientNumber },
      },
    );
  }
}

export class OnsitePrintFlagsService {
  static readonly registeredName = 'OnsitePrintFlagsService';

  getFlagsForPayPeriod(clientId: string, { primaryId }: PayPeriod): Promise<OnsitePrintFlags> {
    return payrollService.onsitePrintFlags({ clientId, payPeriodId: primaryId.entityKey });
  }
}

interface PreferenceRecord extends PayEntryPreferences {
  EESort?: { id: string };
  PostPayrollSubmission?: { id: string };
  PostFinalization?: { id: string };
  ClientId?: string;
  isSuccess?: boolean;
}

export class SavePayEntryPreferencesDataService extends PayEntryService {
  static readonly registeredName = 'SavePayEntryPreferencesDataService';

  async savePayEntryPreferences(preferences: PreferenceRecord): Promise<void> {
    const { success } = await payrollService.savePayEntryPreferences(
      { clientId: preferences.ClientId ?? this.clientId },
      {
        eeSortTypeId: preferences.EESort?.id ?? null,
        postPayrollSubmissionTypeId: preferences.PostPayrollSubmission?.id ?? null,
        postFinalizationTypeId: preferences.PostFinalization?.id ?? null,
        clientId: preferences.ClientId ?? null,
        autoCheckForPayHourly: preferences.isAutoCheckForPayHourly,
        autoCheckForPaySalary: preferences.isAutoCheckForPaySalary,
        autoCheckForPaySalariedContractors: preferences.isAutoCheckForPaySalariedContractors,
        autoCheckForPayHourlyContractors: preferences.isAutoCheckForPayHourlyContractors,
        autoCheckForRecurringEarnings: preferences.isAutoCheckForRecurringEarnings,
        success: preferences.isSuccess,
      },
    );
    if (success === false) throw asPayrollError(noAnswer());
  }
}

export class LoadStartPayrollDataService {
  static readonly registeredName = 'LoadStartPayrollDataService';

  fetch(_branchId: string | undefined, clientId: string): Promise<PayEntryPreferences> {
    return payrollService.startPayroll({ clientId });
  }
}

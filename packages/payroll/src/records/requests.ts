import type { Day } from '@vandrel/core/day';
import type { FilterCriterion } from './arrange';
import type {
  CheckRecord,
  CheckWithholdingsRecord,
  PayPeriodStatus,
  WorkerRecord,
} from './records';
import type { PaymentMethod } from './review';

// The bodies of larger requests. Those that belong to a record, such as changes to checks, are
// defined next to it.

/**
 * Requests totals. With empty or missing lists of keys, they include all payees. `deletePK`
 * excludes one payee who is being deleted.
 */
export interface TotalsRequest {
  refreshTotals: boolean;
  /** "ALL" or a group of payees. */
  payType: string;
  criteria?: readonly FilterCriterion[];
  getWorkers: boolean;
  getVendors: boolean;
  workerPKs?: readonly string[];
  vendorPKs?: readonly string[] | null;
  deletePK?: string;
}

/** Requests the totals of each check, for one group of payees. */
export interface CheckTotalsRequest extends Omit<TotalsRequest, 'deletePK'> {
  deletePK: false;
  advancedFilter: null;
  _caid?: string;
}

/** A check with its current entries. It may be unsaved. */
interface CheckToCalculate {
  workerInfo: WorkerRecord | undefined;
  restCheckToPreview: CheckRecord & { postValues: { checkWithholdings?: CheckWithholdingsRecord } };
}
export interface CheckPreviewRequest extends CheckToCalculate {
  minutesPreference?: boolean;
}
type Masks =
  | 'netPay'
  | 'totals'
  | 'rates'
  | 'amounts'
  | 'earningCalcAmount'
  | 'deductionCalcAmount'
  | 'withholdingCalcAmount';
/** Requests a preview for printing. It defines which columns are displayed, and what is hidden. */
export interface PrintedPreviewRequest
  extends CheckToCalculate,
    Partial<Record<`${Masks}Masked`, boolean>> {
  hideUnitsCol: boolean;
  hideHoursCol: boolean;
  hideRateCol: boolean;
  hideAmountCol: boolean;
  workerName: string;
  clientName: string;
  totalCheckNumber: string | null | undefined;
}

/** Switches automatic distribution for a pay period. The other fields are sent unchanged. */
export interface AutoDistributionChange {
  autoDistBlocked: boolean;
  payPeriodId: string;
  payPeriodGUID?: string | null;
  payPeriodStatusId?: PayPeriodStatus | null;
  payPeriodScheduleCount?: number;
  clientProductScheduleId?: string;
  frequencyId?: string;
  description?: string | null;
  startDate?: Day;
  endDate?: Day;
  checkDate?: Day;
  submitDate?: Day;
  checkCount?: number | null;
  timeAndAttendanceCount?: number | null;
  userActionRequiredHold?: boolean;
  checkDateBackDated?: boolean;
  isScheduledStartDateModified?: boolean;
  isScheduledCheckDateModified?: boolean;
  holdDescriptions?: string[];
  payrollClientInfo: { clientNumber?: string };
}

/** For whom checks are created automatically. Ids are null if nothing is selected. */
export interface PayEntryPreferencesChange {
  eeSortTypeId: string | null;
  postPayrollSubmissionTypeId: string | null;
  postFinalizationTypeId: string | null;
  clientId: string | null;
  autoCheckForPayHourly: boolean;
  autoCheckForPaySalary: boolean;
  autoCheckForPaySalariedContractors: boolean;
  autoCheckForPayHourlyContractors: boolean;
  autoCheckForRecurringEarnings: boolean;
  success?: boolean;
}

/** Requests how many changes of one kind wait for approval. `caids` is separated by commas. */
export interface ApprovalCountsRequest {
  caids: string;
  changeTypeId: string;
  finalApproverId: string;
}

export interface ReportsRequest {
  reportPref: {
    id: string;
    pdfSelected?: boolean;
    csvSelected?: boolean;
    excelSelected?: boolean;
  }[];
  reportID: readonly string[];
  clientID: string;
  _caid: string;
  payrunID: string;
  viewReports: boolean;
  paymentOverride: PaymentMethod | null;
}
export interface PreviewStatusRequest {
  payrunID: string;
  reportKeys: readonly string[];
  viewReports?: boolean;
}
export interface PreviewStatus extends PreviewStatusRequest {
  isPreviewComplete: boolean;
}

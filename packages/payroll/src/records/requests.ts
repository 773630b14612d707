import type { Day } from '@vandrel/core/day';
import type { FilterCriterion } from './arrange';
import type { CheckRecord, CheckWithholdingsRecord, PayPeriodStatus, WorkerRecord } from './records';
import type { PaymentMethod } from './review';

// What services are sent where that is more than an id or two. What belongs to a record, such as changes to checks, stands beside it.

/** Totals of all payees, where the lists of keys are empty or missing, or of these; or of all but one, who is being deleted. */
export interface TotalsRequest {
  refreshTotals: boolean;
  /** "ALL", or a kind of payee. */
  payType: string;
  criteria?: readonly FilterCriterion[];
  getWorkers: boolean;
  getVendors: boolean;
  workerPKs?: readonly string[];
  vendorPKs?: readonly string[] | null;
  deletePK?: string;
}

/** What each check pays: for all of one kind of payee, with nobody left out. */
export interface CheckTotalsRequest extends Omit<TotalsRequest, 'deletePK'> {
  deletePK: false;
  advancedFilter: null;
  _caid?: string;
}

/** A check as it stands on the page, saved or not. */
interface CheckToCalculate {
  workerInfo: WorkerRecord | undefined;
  restCheckToPreview: CheckRecord & { postValues: { checkWithholdings?: CheckWithholdingsRecord } };
}
export interface CheckPreviewRequest extends CheckToCalculate {
  minutesPreference?: boolean;
}
type Masks = 'netPay' | 'totals' | 'rates' | 'amounts' | 'earningCalcAmount' | 'deductionCalcAmount' | 'withholdingCalcAmount';
/** To be printed: which columns it has, and what is hidden on it. */
export interface PrintedPreviewRequest extends CheckToCalculate, Partial<Record<`${Masks}Masked`, boolean>> {
  hideUnitsCol: boolean;
  hideHoursCol: boolean;
  hideRateCol: boolean;
  hideAmountCol: boolean;
  workerName: string;
  clientName: string;
  totalCheckNumber: string | null | undefined;
}

/** The pay period as it is, with its pay spread over jobs or not. */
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

/** For whom checks are made automatically. The ids are null where nothing is chosen. */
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

/** Changes that wait for an approval, by their kind. `caids`: with commas. */
export interface ApprovalCountsRequest {
  caids: string;
  changeTypeId: string;
  finalApproverId: string;
}

export interface ReportsRequest {
  reportPref: { id: string; pdfSelected?: boolean; csvSelected?: boolean; excelSelected?: boolean }[];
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

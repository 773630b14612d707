import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';

/** Each of these is a card in the filter panel. Most are also fields of `SearchCriteria`. */
const PayrollFilterId = {
  QUICK_FILTERS: 'quickFilter',
  SAVED_FILTERS: 'savedFilter',
  SERVICE_MODEL_TYPE: 'serviceModelType',
  PAYROLL_STATUS: 'payrollStatus',
  PRIMARY_SPECIALIST: 'primarySpecialist',
  PAYROLL_ASSIGNED_TO: 'payrollAssignedTo',
  CHECK_DATE: 'checkDate',
  CLUSTER_OR_BRANCH: 'clusterOrBranch',
  HOLD_REASON: 'holdReason',
  HOLD_SET_BY: 'holdSetBy',
  HOLD_SET_DATE: 'holdSetDate',
  COMPLETED_DATE: 'completedDate',
  PAYROLL_SUBMITTED_BY: 'payrollSubmittedBy',
  WORK_GROUP_LEADER: 'workGroupLeader',
} as const;
export type FilterId = OneOf<typeof PayrollFilterId>;
export type DateFilterId = 'checkDate' | 'holdSetDate' | 'completedDate';
export type ChoiceFilterId = Exclude<FilterId, DateFilterId>;

/** Compare these values as text: services send numbers, but the page's fields return text. */
export interface ChoiceItem {
  value: number | string;
  label: string;
  /** The type of a service location. Other choices have none. */
  type?: string;
}
export interface DateRange {
  startDate?: Day;
  endDate?: Day;
}
export type SearchCriteria = {
  readonly [Id in ChoiceFilterId]: { criteria: readonly ChoiceItem[] };
} & {
  /** `validations` are text keys of the errors that the date field has found. */
  readonly [Id in DateFilterId]: { criteria: DateRange; validations?: readonly string[] };
};

export interface FilterToSave {
  filterName: string;
  searchCriteria: Partial<SearchCriteria>;
}
/** A saved filter as the service stores it. Older filters may lack fields that were added later. */
export interface SavedFilterRecord {
  filterName?: string;
  searchCriteria?: { readonly [Id in keyof SearchCriteria]?: Partial<SearchCriteria[Id]> };
}
export interface SavedFiltersAnswer {
  defaultFilterId?: string;
  filters?: Readonly<Record<string, SavedFilterRecord>>;
}

/** A member of the firm's staff who works with payrolls. */
export interface PayrollManagerUser extends SavedFiltersAnswer {
  guid: string;
  sessionId: string;
  /** Filters to start with while the user's own filters can't be loaded. */
  defaultFilters?: Partial<Record<'primarySpecialist' | 'payrollAssignedTo', ChoiceItem>>;
  /** Types of holds that the user may remove and comment on. If it is missing, all types. */
  holdTypes?: readonly number[];
  /**
   * False if the user may not do this for companies that a professional employer organization (PEO)
   * serves.
   */
  servesPeo?: boolean;
}

export const PayPeriodStatus = {
  INITIAL: 31,
  ENTRY: 32,
  SUBMITTED: 33,
  PROCESSING: 34,
  COMPLETED: 35,
} as const;

export const HoldClassification = { RISK: 'RISK', OPERATIONS: 'OPERATIONS' } as const;

export const HoldType = { REVIEW: 21, RISK: 22, INVOICE: 23, FIRST_PAYROLL: 24, LATE: 25 } as const;
/**
 * If such a hold changes in one row, the other rows of the payroll with this type of hold change
 * too.
 */
export const payrollWideHoldTypes: readonly number[] = [HoldType.INVOICE, HoldType.LATE];
/** Compares ids as text, as services send them as numbers or as text. */
export const isAmong = (kinds: readonly (number | string)[], kind: number | string | undefined) =>
  kinds.some((one) => `${one}` === `${kind}`);
/** These holds end when the company has paid. Staff can't remove them or comment on them. */
export const holdTypesUntilPaid: readonly number[] = [HoldType.INVOICE];

export interface StaffPerson {
  id?: number | string;
  lastName?: string;
  firstName?: string;
  middleInitial?: string;
}

export interface PayrollHold {
  id: number;
  version?: number;
  type?: { id?: number };
  classification?: string;
  comment?: string;
  setBy?: StaffPerson;
  setDate?: string;
}

/** One row of the list: a payroll, or one hold of a payroll. */
export interface PayrollInfo {
  /** An id that the page creates. The service doesn't know it. */
  uiId: string;
  payrollId: number;
  payPeriodId: number;
  /** Both are empty if the service left them out. The payroll can't be changed then. */
  client: { accountNumber: string; name: string };
  serviceLocation?: { cluster?: string; branchName?: string; branchNumber?: string };
  primarySpecialist?: StaffPerson;
  payrollLastSubmittedBy?: StaffPerson;
  workGroupLeader?: StaffPerson;
  payPeriodCheckDate?: Day;
  payPeriodStatus?: { id?: number };
  hold?: PayrollHold;
  activeHoldTypes?: readonly number[];
  modificationPending?: boolean;
  payrollTimeDelayExpirationTs?: string;
  payrollTimeDelayExpirationVersion?: number;
  isPEOPayroll?: boolean;
}
export type PayrollAnswer = Omit<PayrollInfo, 'uiId' | 'client'> & {
  client?: Partial<PayrollInfo['client']>;
};

export const PayrollManagerMessageId = { SUCCESS: 'SUCCESS', TIME_OUT: 'TIME_OUT' } as const;

export interface ManagerMessage {
  _messageId: string;
  /**
   * Text for the page, not for the user. It contains the ids of the payrolls or holds that the
   * message is about.
   */
  text?: string;
  title?: string;
  summary?: string;
  /** The names of the companies that the message is about, separated by commas. */
  description?: string;
  severity?: string;
}

export interface Pagination {
  totalElements?: number;
  totalPages?: number;
  last?: boolean;
}

/** The actions for a payroll, with their names in analytics. */
export const PayrollAction = {
  GET_MORE: 'Get more details',
  VIEW_RELATIONSHIPS: 'View relationships',
  ADD_HOLD_COMMENT: 'Add hold comment',
  VIEW_HOLD_COMMENT: 'View hold comment',
  GO_TO_QUON: 'Go to Vandrel Quon',
  VIEW_COMBINED_PAYROLLS: 'View combined payrolls',
  PUT_ON_HOLD: 'Put on review hold',
  REMOVE_HOLD: 'Remove hold',
  REMOVE_TIME_DELAY: 'Remove time delay',
  VIEW_WIRE_TRANSFER_INFO: 'View wire transfer info',
} as const;
export type PayrollActionName = keyof typeof PayrollAction;

export interface Affiliation {
  clientAcctNbr?: string;
  clientName?: string;
}
export interface CombinedPayPeriod {
  payPeriodId: number;
  client?: Partial<PayrollInfo['client']>;
  startDate?: Day;
  endDate?: Day;
  /** The service sends the check date in one of these two fields. */
  checkDate?: Day;
  payPeriodCheckDate?: Day;
  payPeriodStatus?: PayrollInfo['payPeriodStatus'];
}
export interface WireHoldInfo {
  amount?: string;
  dueDate?: Day;
  reference?: string;
  bankName?: string;
  routingNumber?: string;
  /** Masked, except for the last digits. */
  accountNumber?: string;
  hasArrived?: boolean;
}

type ChosenValues = ChoiceItem['value'][];
/** Days have the format "2026-12-31". */
export interface PayrollSearchBody
  extends Partial<Record<`${DateFilterId}Range${'Start' | 'End'}`, Day>> {
  clientFilter?: string;
  sortBy?: string;
  sortDirection?: 'asc' | 'desc';
  isOnHold?: boolean;
  payPeriodStatusIDs?: ChosenValues;
  holdTypeIDs?: ChosenValues;
  serviceModelTypes?: ChosenValues;
  primarySpecialists?: ChosenValues;
  payrollAssignedTo?: ChosenValues;
  holdSetBy?: ChosenValues;
  payrollSubmittedBy?: ChosenValues;
  workGroupLeaders?: ChosenValues;
  serviceLocations?: Pick<ChoiceItem, 'value' | 'type'>[];
}

export interface HoldPatch {
  clientAcctNumber: string;
  clientPayrollHoldId: number;
  operation: 'replace' | 'add';
  attribute: 'active' | 'holdText' | 'clientHoldText';
  value: string | boolean;
  version: number | undefined;
  isRiskHold?: boolean;
}
export interface TimeDelayPatch {
  payrollId: number;
  clientAcctNumber: string;
  version: number | undefined;
}

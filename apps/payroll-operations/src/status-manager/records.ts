import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';

/** Each is a card of the filter panel, and the lists and ranges among them are members of the criteria. */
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

/** Values compare as texts: services send numbers, the page's controls know none. */
export interface ChoiceItem {
  value: number | string;
  label: string;
  /** Of a service location. */
  type?: string;
}
export interface DateRange {
  startDate?: Day;
  endDate?: Day;
}
export type SearchCriteria = { readonly [Id in ChoiceFilterId]: { criteria: readonly ChoiceItem[] } } & {
  /** `validations`: what its own control has against it, as keys of texts. */
  readonly [Id in DateFilterId]: { criteria: DateRange; validations?: readonly string[] };
};

export interface FilterToSave {
  filterName: string;
  searchCriteria: Partial<SearchCriteria>;
}
/** One that was stored by an older version lacks criteria that have been added since. */
export interface SavedFilterRecord {
  filterName?: string;
  searchCriteria?: { readonly [Id in keyof SearchCriteria]?: Partial<SearchCriteria[Id]> };
}
export interface SavedFiltersAnswer {
  defaultFilterId?: string;
  filters?: Readonly<Record<string, SavedFilterRecord>>;
}

/** Whoever of the firm's staff looks after payrolls. */
export interface PayrollManagerUser extends SavedFiltersAnswer {
  guid: string;
  sessionId: string;
  /** Where they begin as long as their own filters cannot be had. */
  defaultFilters?: Partial<Record<'primarySpecialist' | 'payrollAssignedTo', ChoiceItem>>;
  /** Types of holds that they may lift and comment on. */
  holdTypes?: readonly number[];
  /** Whether they may do so for companies that an employer organisation serves. */
  servesPeo?: boolean;
}

export const PayPeriodStatus = { INITIAL: 31, ENTRY: 32, SUBMITTED: 33, PROCESSING: 34, COMPLETED: 35 } as const;

export const HoldClassification = { RISK: 'RISK', OPERATIONS: 'OPERATIONS' } as const;

export const HoldType = { REVIEW: 21, RISK: 22, INVOICE: 23, FIRST_PAYROLL: 24, LATE: 25 } as const;
/** A change that is reported for one row also concerns the payroll's other rows with such a hold. */
export const payrollWideHoldTypes: readonly number[] = [HoldType.INVOICE, HoldType.LATE];
/** Services write the ids of kinds as numbers or as texts. */
export const isAmong = (kinds: readonly (number | string)[], kind: number | string | undefined) =>
  kinds.some((one) => `${one}` === `${kind}`);
/** They end once the company has paid, and nobody else can end them: neither is there anything to write about them. */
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

/** One row: a payroll, or one of its holds. */
export interface PayrollInfo {
  /** Given by the page. */
  uiId: string;
  payrollId: number;
  payPeriodId: number;
  /** Where the service has left it out, both are empty, and nothing can be changed. */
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
/** As the service tells it. */
export type PayrollAnswer = Omit<PayrollInfo, 'uiId' | 'client'> & { client?: Partial<PayrollInfo['client']> };

export const PayrollManagerMessageId = { SUCCESS: 'SUCCESS', TIME_OUT: 'TIME_OUT' } as const;

export interface ManagerMessage {
  _messageId: string;
  /** For programs: which payrolls or holds it is about. */
  text?: string;
  title?: string;
  summary?: string;
  /** The companies that it is about, with commas. */
  description?: string;
  severity?: string;
}

export interface Pagination {
  totalElements?: number;
  totalPages?: number;
  /** On the last page. */
  last?: boolean;
}

/** What can be done with a payroll. */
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
  /** By either name. */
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
  /** All but the last digits hidden. */
  accountNumber?: string;
  hasArrived?: boolean;
}

type ChosenValues = ChoiceItem['value'][];
/** Days are written like "2026-12-31". */
export interface PayrollSearchBody extends Partial<Record<`${DateFilterId}Range${'Start' | 'End'}`, Day>> {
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

import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { ClientEntry, FilterGroupRecord } from './arrange';
import type {
  AssignmentReference,
  Assignments,
  Differential,
  JobOrAssignmentRecord,
} from './assignments';
import type { ClientPayrollProduct } from './review';

export type * from './arrange';
export type * from './assignments';
export type * from './health';
export type * from './payees';
export type * from './printing';
export type * from './processed-checks';
export type * from './requests';
export * from './review';
export type * from './tile';
export type * from './time-import';

/** An exact figure. It is a text if a number would be rounded. */
export type NumberOrText = number | string;

/**
 * The ids of a record. `entityKey` exists once it is saved. `correlationId` exists from the start,
 * and never changes.
 */
export interface EntityId {
  entityKey?: string;
  correlationId?: string;
}

export interface Answer<T = unknown> {
  data: T;
  messages: ServerMessage[];
  metaData?: {
    httpStatus?: string;
    pagination?: {
      number?: number;
      totalPages?: number;
      totalElements?: number;
      last?: boolean;
    } | null;
  } | null;
}

export const payPeriodStatuses = ['INITIAL', 'ENTRY', 'SUBMITTED', 'RELEASED'] as const;
export type PayPeriodStatus = (typeof payPeriodStatuses)[number];

export interface PayPeriod {
  primaryId: { entityKey: string };
  description?: string | null;
  /**
   * Some services send a numeric id, with the status in another field. Use `payPeriodStatusOf` to
   * read it.
   */
  payPeriodStatusType?: {
    id?: PayPeriodStatus | null;
    value?: string;
    convertedValue?: string;
    name?: string;
  } | null;
  /** Missing for a payroll outside the schedule. */
  frequencyType?: { id: string; value: string; name: string } | null;
  startDate?: CalendarDate | null;
  endDate?: CalendarDate | null;
  checkDate?: CalendarDate | null;
  /** The deadline for submitting the payroll, as a date. The exact time is below. */
  submitDate?: CalendarDate | null;
  submitDateTime?: string | null;
  payrollClientInfo?: { clientNumber: string } | null;
  checkCount?: number | null;
  timeAndAttendanceCheckCount?: number | null;
  autoDistBlocked?: boolean | null;
  payPeriodGUID?: string | null;
  payPeriodScheduleCount?: number;
  clientProductScheduleEntityId?: { entityKey: string };
  userActionRequiredHold?: boolean;
  checkDateBackDated?: boolean;
  isScheduledStartDateModified?: boolean;
  isScheduledCheckDateModified?: boolean;
  /**
   * True if the payroll is on hold until a certain time. Services use either of these two names.
   */
  timeDelayHold?: boolean;
  hasTimeDelay?: boolean;
  holdDescriptions?: string[];
  holdMessageDisplayCategory?: string;
  holds?: { holdTypeId: string }[];
  payPeriodHolds?: { holdTypeId: string }[];
}

export type PayTypeGroup = 'HOURLY' | 'SALARY' | 'OTHER' | 'VENDOR';

/** `amount` is null if the user may not see it. */
export interface TotalsRecord {
  amount?: NumberOrText | null;
  hours?: NumberOrText | null;
  checkCount?: number | null;
}

export interface PartyName {
  prefix?: string;
  firstName?: string | null;
  mi?: string | null;
  lastName?: string | null;
  suffix?: string;
}

/**
 * A worker. `rate` is their pay for an hour, a unit or a pay period. `allPayRates` has one rate for
 * each way to pay a line, so workers with a salary also have an hourly rate. Both are null if the
 * user may not see them, and missing if no rate was entered yet.
 */
export interface WorkerRecord {
  workerID?: { entityKey: string } | null;
  partyID?: string | null;
  employmentId?: string | null;
  /** A contractor can be a company. It then has `companyName` instead of a person's name. */
  demographics?: { partyName?: PartyName | null; companyName?: string | null } | null;
  workerEmploymentType?: {
    name?: 'Employee' | 'Independent contractor' | 'Company contractor' | null;
  } | null;
  employmentStatusType?: { name?: string | null } | null;
  organizationUnit?: string | null;
  /** Only the last four digits are visible. This also applies to the other tax number. */
  ssn?: string;
  fein?: string;
  workerImgGuid?: string;
  rate?: NumberOrText | null;
  allPayRates?: PayRates | null;
  /** The worker's rates in departments that have their own. */
  organizationRates?: OrganizationRates[] | null;
  /** The name of the shift that the rate includes. */
  shift?: string;
  /** What the worker's pay is assigned to by default. */
  homeOrganization?: AssignmentReference;
  homeJob?: JobOrAssignmentRecord;
  homeLaborAssignment?: JobOrAssignmentRecord;
  /** True if their pay is distributed over several jobs or labor assignments. */
  hasAutoDist?: boolean;
  /**
   * The code for accident insurance. The field below has the number of codes in the worker's state.
   */
  classCode?: string;
  classCodeCount?: number;
  /** True for company officers without this insurance. */
  isClassCodeWaived?: boolean;
  /** The worker's previous rate, if it changed within the pay period. */
  defaultSplitPayRate?: { payRateTypeId: PayRateType; rate: NumberOrText };
}

export interface AgencyInfo {
  agencyId: { entityKey: string };
  name?: string | null;
  agencyType?: string | null;
}

/**
 * A payee in the pay period: a worker or a vendor. The list of all payees doesn't include their
 * checks.
 */
export interface PayeeRecord {
  pk: string;
  workerPayType?: PayTypeGroup | null;
  worker?: WorkerRecord;
  agencyInfo?: AgencyInfo | null;
  totals?: TotalsRecord | null;
  /** True if the approved hours on the time card differ from those on the check. */
  isTimeCardChanged?: boolean;
  /**
   * True if the checks have only extra pay, such as a bonus. The salary or hours still have to be
   * paid.
   */
  hasOnlyExtraPay?: boolean;
  checks?: CheckRecord[];
}

export type CheckTypeValue = 'REGULAR' | 'PRE_CALCD' | 'MANUAL' | 'VOID' | 'DISABILITY' | 'VENDOR';

/** The kind of a check, and which figures it is calculated from. */
export interface CheckKind {
  checkType: 'REGULAR' | 'PRE_CALCD' | 'MANUAL';
  /** Net to gross, gross to net, or as entered. */
  checkEntryMethod: 'NTOG' | 'GTON' | 'ENTERED';
}

interface CheckParameters {
  checkEntryMethod: CheckKind['checkEntryMethod'];
  /** Only set if the check isn't taxed by the company's pay frequency. */
  taxFrequency?: string;
  printContentType?: { value: string };
  printLocationType?: { value: string };
}

/**
 * The part of the net pay for one account: a fixed amount, or a percentage of the rest. What
 * remains is paid by paper check.
 */
export interface DepositInstruction {
  /** The name of the account. Only the last digits of its number are visible. */
  name: string;
  depositPercent: NumberOrText | null;
  depositAmount: NumberOrText | null;
}

/**
 * The fields of a check without its lines and taxes. The last four were calculated by the service
 * when the check was saved.
 */
export interface CheckFields {
  id: EntityId;
  checkSequenceNumber: number;
  checkType: { value: CheckTypeValue };
  checkParameters: CheckParameters;
  checkNumber: string | null;
  originalCheckNumber: string | null;
  alternateID: string | null;
  templateId: { entityKey: string } | null;
  overdStartDate: CalendarDate | null;
  overdEndDate: CalendarDate | null;
  isDirectDepositBlocked: boolean;
  isTimeOffBlocked: boolean;
  locallyPrintedIndicator: boolean;
  /** The date that is printed on the check. Null means today. */
  printCheckDate: CalendarDate | null;
  depositInstructions?: DepositInstruction[] | null;
  /** Only for a vendor's check. */
  amount: NumberOrText | null;
  grossAmount: NumberOrText | null;
  taxAmount: NumberOrText | null;
  deductionAmount: NumberOrText | null;
  /** The net pay that was entered, for checks calculated from it. */
  netPayAmount: NumberOrText | null;
}

export interface CheckRecord extends CheckFields {
  payComponents: PayComponentRecord[];
  /** Loaded when the user opens the check. */
  checkWithholdings?: CheckWithholdingsRecord;
}

export type PayComponentKind = 'earning' | 'otherItem' | 'deduction';
export type PayRateType = 'HOUR' | 'UNIT' | 'AMOUNT';
type PayRates = Partial<Record<PayRateType, NumberOrText>>;
interface OrganizationRates {
  organization: AssignmentReference;
  rates: PayRates;
}
/**
 * How the service calculates a pay component. Null and the first value mean that it uses what was
 * entered.
 */
export type CalculationType =
  | 'NONE___CALCULATED_USING_WHAT_IS_ENTERED_IN_PAYROLL_ENTRY'
  | 'FLAT_DOLLAR_AMOUNT'
  | 'PERCENTAGE'
  | 'STANDARD_MATCH'
  | 'RATE_X_HOURS'
  | 'RATE_X_UNITS'
  | 'VALUE_OF_EXCESS_GROUP_TERM_LIFE_INSURANCE'
  | 'TAXABLE_COMPENSATION_DISABILITY_CALCULATION'
  | 'PREVAILING_WAGE_OVERTIME'
  | OvertimeMethod;
export type OvertimeMethod =
  | 'AVERAGE_HOURLY_OVERTIME_RATE'
  | 'COMMISSION_OVERTIME_PREMIUM_CALCULATION'
  | 'GUARANTEED_FEDERAL_MINIMUM_WAGE_OVERTIME'
  | 'STANDARD_OR_PREMIUM_OVERTIME'
  | 'STRAIGHT_TIME_HOURS_FOR_PREVAILING_WAGE_OVERTIME'
  | 'TIP_CREDIT_OVERTIME'
  | 'WEIGHTED_TIME_AND_A_HALF_OVERTIME'
  | 'WEIGHTED_OVERTIME';

/** A pay component of a company: an earning, deduction or other item. */
export interface ClientPayComponent {
  clientPayComponentId: { entityKey: string };
  name: string;
  kind: PayComponentKind;
  reportCode: string;
  recurring: boolean;
  payRateTypeId: PayRateType;
  calcTypeId: CalculationType | null;
  /** For example, 1.5 if an hour pays one and a half times the worker's rate. */
  overtimeFactor: NumberOrText | null;
  directDepositIndicator: boolean;
  /** The kind of deduction, if it has special rules. It may be in either of these two fields. */
  classificationTypeId?: string;
  classTypeId?: string;
  /** True if the component adjusts pay to the minimum wage. The service calculates it. */
  minimumWageAdjustment?: boolean;
}

/**
 * One line of a check. Figures that the user may not see are null, and their names are in `masked`.
 */
export interface PayComponentRecord extends Assignments {
  id: string | null;
  correlationId: string;
  clientPayCompId: string;
  kind: PayComponentKind;
  name: string;
  reportCode: string;
  /** The row of the check that contains the line. */
  displaySeq: number;
  recurring: boolean;
  deleted: boolean;
  blocked: boolean;
  /** True if the hours aren't paid. */
  memoOnly: boolean;
  /** The date that the line is for. Null means the whole pay period. */
  lineDate: CalendarDate | null;
  payRateTypeId: PayRateType;
  calcTypeId: CalculationType | null;
  calcAdjTypeId: 'ADD' | 'SUBTRACT' | 'MULTIPLY' | 'DIVIDE' | null;
  /** Null means the worker's own code. */
  classCode: string | null;
  offeringType: string | null;
  grossUpToEarningIndicator: boolean;
  hours: NumberOrText | null;
  units: NumberOrText | null;
  /** The worker's pay for an hour or unit, unless another rate is entered. */
  rate: NumberOrText | null;
  overrideRate: NumberOrText | null;
  /**
   * The factor that is included in the worker's rate. `overrideOvertimeFactor` replaces it on this
   * check.
   */
  overtimeFactor: NumberOrText | null;
  overrideOvertimeFactor: NumberOrText | null;
  /** The name of the shift that the rate is for. */
  shift: string | null;
  /** What the shift adds to the rate. Null if the rate already includes it. */
  shiftDifferential: Differential | null;
  /**
   * The amount that applies unless `overrideAmount` is entered. It is recurring, or calculated by
   * the service.
   */
  amount: NumberOrText | null;
  overrideAmount: NumberOrText | null;
  percent: NumberOrText | null;
  additionalRate: NumberOrText | null;
  additionalAmount: NumberOrText | null;
  additionalAmountOverride: NumberOrText | null;
  /**
   * What the worker still owes for a deduction that their pay was too low for. The field below has
   * how much this check collects.
   */
  arrearsBalance: NumberOrText | null;
  shortfallCollectionAmount: NumberOrText | null;
  /** True if this check collects nothing of the arrears. */
  blockArrearsCollectionIndicator: boolean;
  /**
   * The states that tax an earning. Null if the worker has only one. The two fields below tell
   * whether the check or its taxes define them.
   */
  stateWithholdingStates: string[] | null;
  stateWithholdingsOverriddenIndicator: boolean;
  stateWithholdingsDefaultIndicator: boolean;
  masked: string[];
}

export type RegulationType =
  | 'INCOME_TAX'
  | 'SOCIAL_SECURITY'
  | 'MEDICARE'
  | 'UNEMPLOYMENT'
  | 'SURCHARGE'
  | 'DISABILITY'
  | 'WORKERS_COMPENSATION'
  | 'OCCUPATIONAL_PRIVILEGE_TAX'
  | 'MISCELLANEOUS_PAYROLL_TAX'
  | 'LOCAL_SERVICES_TAX'
  | 'BACKUP_WITHHOLDING';

/** An entry of one of the service's tables. Services send its key, or the whole entry. */
export type KeyOrEntry<Key extends string> = Key | { id?: string; value?: Key; name?: string };

export type TaxMethodType = 'NORMAL' | 'SUPPLEMENTAL' | 'OVERRIDE';
export interface TaxCalculationMethod {
  type: KeyOrEntry<TaxMethodType>;
  rate: NumberOrText | null;
}

/** One tax of a check. `taxAmount` is what the service last withheld. */
export interface WithholdingRecord {
  id: string;
  name: string;
  regulationType: KeyOrEntry<RegulationType>;
  regulationName: string;
  state: string | null;
  selectedCalculationMethod: TaxCalculationMethod | null;
  availableCalculationMethods: TaxCalculationMethod[];
  amount: NumberOrText | null;
  percent: NumberOrText | null;
  additionalAmount: NumberOrText | null;
  overrideAdditionalAmount: NumberOrText | null;
  additionalPercent: NumberOrText | null;
  overrideAdditionalPercent: NumberOrText | null;
  doNotWithhold: boolean;
  exempt: boolean;
  metPeriodToDateMaximum: boolean;
  isSocialSecurity: boolean;
  isMedicare: boolean;
  nonIncomeTaxState: boolean;
  resident: boolean;
  reciprocalState: string | null;
  percentOfEarningsTaxed: NumberOrText | null;
  allocation: NumberOrText | null;
  disableAmount: boolean;
  taxAmount: NumberOrText | null;
}

export interface CheckWithholdingsRecord {
  federalWithholdings: WithholdingRecord[];
  stateWithholdings: WithholdingRecord[];
  localWithholdings: WithholdingRecord[];
}
/** The taxes as the service returns them. Empty lists may be missing or null. */
export type WithholdingsAnswer = {
  [Kind in keyof CheckWithholdingsRecord]?: WithholdingRecord[] | null;
};

/**
 * The changes to a line or a tax. Only changed fields are included, so that two users can edit the
 * same check. If a new line has no `job` or `laborAssignment`, it is charged to the worker's own. If
 * they are null, it isn't charged to any.
 */
export interface PartChanges<R> {
  id: string | null;
  correlationId?: string;
  changes: Partial<R>;
}

export interface CheckChanges {
  id: EntityId;
  /** For an unsaved check, this includes everything that the service can't know. */
  changes: Partial<CheckFields>;
  payComponents: PartChanges<PayComponentRecord>[];
  /** Present once the page has loaded the check's taxes. The response then includes them too. */
  withholdings?: TaxChanges[];
}
/**
 * The changes to a tax. Name and state are included, because some services have no ids for taxes.
 */
export interface TaxChanges
  extends PartChanges<WithholdingRecord>,
    Pick<WithholdingRecord, 'name' | 'state'> {}

export interface SaveChecksRequest {
  payees: { pk: string; checks: CheckChanges[] }[];
}

/** The state of the payroll after a change. Included in every response to a change. */
export interface PayPeriodWithTotalsAnswer {
  payPeriod: PayPeriod;
  totals: Record<PayTypeGroup, TotalsRecord>;
}

/**
 * The response to a save. Checks that are missing in `payPeriodChecks` were refused, and the
 * messages tell why. The n-th "PAYENTRY407" message is about all checks of the n-th worker in
 * `workerPks`. Vendors come after the workers.
 */
export interface SaveChecksAnswer extends PayPeriodWithTotalsAnswer {
  payPeriodChecks: CheckRecord[];
  payEntry407Data?: { workerPks?: string[]; vendorIds?: string[] };
}

/**
 * The payees whose checks the service has created or changed. With many payees, the checks are left
 * out.
 */
export interface PaidPayeesAnswer extends PayPeriodWithTotalsAnswer {
  payees: PayeeRecord[];
}

/** A layout for pay entry. Its earnings are the columns. */
export interface EarningsLayoutRecord {
  id: string;
  name: string;
  /** True if all users who enter the company's pay can use it. Otherwise only its owner can. */
  shared: boolean;
  default_rows: number;
  /** The user who created the layout. Empty for those of the service, which nobody can change. */
  owner: string;
  pay_components: {
    pk: string;
    audience: string | null;
    sequence: number | null;
    sequence_collection: { measure: string; sequence: number }[];
  }[];
  /** The order and widths of the spreadsheet's columns. Columns that are missing here come last. */
  gridColumns?: GridColumnRecord[];
  /** The widths of the fixed columns. */
  lockedColumnsSize?: { columnName: string; width: number }[];
}

interface GridColumnRecord {
  id: string;
  /** In pixels. Missing if it is the default width. */
  width?: number;
}

export interface CheckTemplateRecord {
  id: { entityKey: string };
  name: string;
  clientPayCompIds: string[];
}

export interface ClientOrganization {
  organizationId: string;
  shortName: string;
  /** The path of the higher level. Empty at the top. */
  fullOrganizationPath: string;
}

export interface ClientPayrollData {
  clientPayComponents: ClientPayComponent[];
  /** The earnings that the company usually pays. They are offered if it has no layouts. */
  defaultClientPayComponents?: ClientPayComponent[];
  clientOrganizations: ClientOrganization[];
  clientShifts: ClientEntry[];
  /** The company's jobs. Only some services still send them here. */
  clientJobs?: unknown[];
  clientLaborAssignments?: unknown[];
  clientLocations: ClientEntry[];
  clientPositions: ClientEntry[];
  clientDefinedPayFrequencyList: ClientEntry[];
  /** The company's shared layouts, and the user's own. */
  earningsLayouts: EarningsLayoutRecord[];
  filterGroups: FilterGroupRecord[];
  checkTemplates: CheckTemplateRecord[];
  clientPayrollProducts: ClientPayrollProduct[];
  /** The states in which the company has employees. */
  clientStates: string[];
}

export interface PayEntryPreferences {
  isAutoCheckForPaySalary: boolean;
  isAutoCheckForPayHourly: boolean;
  isAutoCheckForPaySalariedContractors: boolean;
  isAutoCheckForPayHourlyContractors: boolean;
  isAutoCheckForRecurringEarnings: boolean;
}

/** The number of checks of each kind that the company could print on site, but hasn't selected. */
export interface OnsitePrintFlags {
  /** True if all checks of this kind are selected. */
  regularFlag?: boolean;
  precalcFlag?: boolean;
  manualVendorFlag?: boolean;
  automatedVendorFlag?: boolean;
  agencyFlag?: boolean;
  /** If true, only checks that can be cashed count. Stubs of direct deposits don't. */
  negotiableOnlyFlag?: boolean;
  unFlaggedWorkerRegularChecksCount?: number;
  unFlaggedWorkerNegotiableRegularChecksCount?: number;
  unFlaggedWorkerPreCalcChecksCount?: number;
  unFlaggedWorkerNegotiablePreCalcChecksCount?: number;
  unFlaggedVendorChecksCount?: number;
}

export interface WorkerNote {
  id: string;
  text?: string | null;
  author?: string | null;
  /** A date in the format "2026-12-31". */
  date?: string | null;
}

import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { ClientEntry, FilterGroupRecord } from './arrange';
import type { AssignmentReference, Assignments, Charge, Differential } from './assignments';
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

/** An exact figure: a number, or a text where a number would round it. */
export type Figure = number | string;

/** What is saved has an `entityKey`. The `correlationId` is there from the beginning, and stays. */
export interface EntityId {
  entityKey?: string;
  correlationId?: string;
}

export interface Answer<T = unknown> {
  data: T;
  messages: ServerMessage[];
  metaData?: {
    httpStatus?: string;
    pagination?: { number?: number; totalPages?: number; totalElements?: number; last?: boolean } | null;
  } | null;
}

export const payPeriodStatuses = ['INITIAL', 'ENTRY', 'SUBMITTED', 'RELEASED'] as const;
export type PayPeriodStatus = (typeof payPeriodStatuses)[number];

export interface PayPeriod {
  primaryId: { entityKey: string };
  description?: string | null;
  /** Where services have numbered it, its name stands beside the id: ask `payPeriodStatusOf`. */
  payPeriodStatusType?: { id?: PayPeriodStatus | null; value?: string; convertedValue?: string; name?: string } | null;
  /** Absent for a payroll outside the schedule. */
  frequencyType?: { id: string; value: string; name: string } | null;
  startDate?: CalendarDate | null;
  endDate?: CalendarDate | null;
  checkDate?: CalendarDate | null;
  /** The last day, and the last moment, to submit it for its check date. */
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
  /** Held until a moment that the service knows: two names for one thing. */
  timeDelayHold?: boolean;
  hasTimeDelay?: boolean;
  holdDescriptions?: string[];
  holdMessageDisplayCategory?: string;
  holds?: { holdTypeId: string }[];
  payPeriodHolds?: { holdTypeId: string }[];
}

export type PayTypeGroup = 'HOURLY' | 'SALARY' | 'OTHER' | 'VENDOR';

/** The amount is null for a user who may not see it. */
export interface TotalsRecord {
  amount?: Figure | null;
  hours?: Figure | null;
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
 * `rate`: what the worker is paid by, an hour, a unit or a pay period. `allPayRates` has one for each way in which a line can be paid:
 * somebody on a salary has a rate of an hour, too. Both are null for a user who may not see them; where nobody has entered a rate yet,
 * there is none.
 */
export interface WorkerRecord {
  workerID?: { entityKey: string } | null;
  partyID?: string | null;
  employmentId?: string | null;
  /** A contractor that is a company has its name in place of a person's. */
  demographics?: { partyName?: PartyName | null; companyName?: string | null } | null;
  workerEmploymentType?: { name?: 'Employee' | 'Independent contractor' | 'Company contractor' | null } | null;
  employmentStatusType?: { name?: string | null } | null;
  organizationUnit?: string | null;
  /** All but the last four digits hidden, as of the other one. */
  ssn?: string;
  fein?: string;
  workerImgGuid?: string;
  rate?: Figure | null;
  allPayRates?: PayRates | null;
  /** What they are paid in departments that have rates of their own. */
  organizationRates?: OrganizationRates[] | null;
  /** The name of the shift that the rate is for, where it is for one. */
  shift?: string;
  /** What their pay is charged to unless somebody says otherwise. */
  homeOrganization?: AssignmentReference;
  homeJob?: Charge;
  homeLaborAssignment?: Charge;
  /** Their pay is spread over several jobs or labor assignments. */
  hasAutoDist?: boolean;
  /** By which their work is insured, and of how many codes of their state it is one. */
  classCode?: string;
  classCodeCount?: number;
  /** Officers of a company may do without that insurance. */
  isClassCodeWaived?: boolean;
  /** The former one, where it has changed within the pay period. */
  defaultSplitPayRate?: { payRateTypeId: PayRateType; rate: Figure };
}

export interface AgencyInfo {
  agencyId: { entityKey: string };
  name?: string | null;
  agencyType?: string | null;
}

/** Somebody who is paid in the pay period: a worker or a vendor. The list of all comes without their checks. */
export interface PayeeRecord {
  pk: string;
  workerPayType?: PayTypeGroup | null;
  worker?: WorkerRecord;
  agencyInfo?: AgencyInfo | null;
  totals?: TotalsRecord | null;
  /** The approved hours of their time card are others than those that the service has put on their check. */
  isTimeCardChanged?: boolean;
  /** They have checks in this payroll, but nothing on them beside extra pay, such as a bonus: their salary or hours are still to be paid. */
  hasOnlyExtraPay?: boolean;
  checks?: CheckRecord[];
}

export type CheckTypeValue = 'REGULAR' | 'PRE_CALCD' | 'MANUAL' | 'VOID' | 'DISABILITY' | 'VENDOR';

/** A check beside the regular ones: its kind, and what it is worked out from. */
export interface CheckKind {
  checkType: 'REGULAR' | 'PRE_CALCD' | 'MANUAL';
  /** Net to gross, gross to net, or as entered. */
  checkEntryMethod: 'NTOG' | 'GTON' | 'ENTERED';
}

interface CheckParameters {
  checkEntryMethod: CheckKind['checkEntryMethod'];
  /** Only on checks that are not taxed by the company's own frequency. */
  taxFrequency?: string;
  printContentType?: { value: string };
  printLocationType?: { value: string };
}

/** Where net pay goes: an amount each time, or a share of what is left after those. The rest is paid by paper check. */
export interface DepositInstruction {
  /** The account, all but its last digits hidden. */
  name: string;
  depositPercent: Figure | null;
  depositAmount: Figure | null;
}

/** The fields of a check beside its lines and taxes. The last four are what the service made of it when it was saved. */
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
  /** The day that is printed on it; today where none is set. */
  printCheckDate: CalendarDate | null;
  depositInstructions?: DepositInstruction[] | null;
  /** Of a vendor's check. */
  amount: Figure | null;
  grossAmount: Figure | null;
  taxAmount: Figure | null;
  deductionAmount: Figure | null;
  /** Of a check that is worked out from its net pay, what was entered. */
  netPayAmount: Figure | null;
}

export interface CheckRecord extends CheckFields {
  payComponents: PayComponentRecord[];
  /** They come when somebody opens the check. */
  checkWithholdings?: CheckWithholdingsRecord;
}

export type PayComponentKind = 'earning' | 'otherItem' | 'deduction';
export type PayRateType = 'HOUR' | 'UNIT' | 'AMOUNT';
type PayRates = Partial<Record<PayRateType, Figure>>;
interface OrganizationRates {
  organization: AssignmentReference;
  rates: PayRates;
}
/** How the service works out a pay component; null, or the first, where it takes what is entered. */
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

/** What a company pays and deducts, by name. */
export interface ClientPayComponent {
  clientPayComponentId: { entityKey: string };
  name: string;
  kind: PayComponentKind;
  reportCode: string;
  recurring: boolean;
  payRateTypeId: PayRateType;
  calcTypeId: CalculationType | null;
  /** 1.5 where an hour is paid one and a half times the worker's rate. */
  overtimeFactor: Figure | null;
  directDepositIndicator: boolean;
  /** What kind of deduction it is, where others hold for it than for most. Either of the two says it. */
  classificationTypeId?: string;
  classTypeId?: string;
  /** What is missing to the minimum wage: the service works it out. */
  minimumWageAdjustment?: boolean;
}

/** One line of a check. Figures that the user may not see are null, and named in `masked`. */
export interface PayComponentRecord extends Assignments {
  id: string | null;
  correlationId: string;
  clientPayCompId: string;
  kind: PayComponentKind;
  name: string;
  reportCode: string;
  /** The row of the check on which it stands. */
  displaySeq: number;
  recurring: boolean;
  deleted: boolean;
  blocked: boolean;
  /** Its hours are noted, not paid. */
  memoOnly: boolean;
  /** The day that it is for; the whole pay period where none is set. */
  lineDate: CalendarDate | null;
  payRateTypeId: PayRateType;
  calcTypeId: CalculationType | null;
  calcAdjTypeId: 'ADD' | 'SUBTRACT' | 'MULTIPLY' | 'DIVIDE' | null;
  /** None: the worker's. */
  classCode: string | null;
  offeringType: string | null;
  grossUpToEarningIndicator: boolean;
  hours: Figure | null;
  units: Figure | null;
  /** What the worker gets for an hour or a unit, unless the check says otherwise. */
  rate: Figure | null;
  overrideRate: Figure | null;
  /** By which the worker's own rate has been multiplied, and another one that the check takes in its place. */
  overtimeFactor: Figure | null;
  overrideOvertimeFactor: Figure | null;
  /** The name of the shift that the rate is for. */
  shift: string | null;
  /** What the shift adds to the rate, unless the rate is for that shift already. */
  shiftDifferential: Differential | null;
  /** What applies unless `overrideAmount` is entered: a standing amount, or what the service has calculated. */
  amount: Figure | null;
  overrideAmount: Figure | null;
  percent: Figure | null;
  additionalRate: Figure | null;
  additionalAmount: Figure | null;
  additionalAmountOverride: Figure | null;
  /** Of a deduction for which the pay was not enough: what is owed by now, and how much of it this check takes. */
  arrearsBalance: Figure | null;
  shortfallCollectionAmount: Figure | null;
  /** It takes nothing of them. */
  blockArrearsCollectionIndicator: boolean;
  /** Which states tax an earning; null where the worker has only one. The last two say who has settled that: the check, or its taxes. */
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

/** One of a table of the service's: its key, or the whole entry. */
export type KeyOrEntry<Key extends string> = Key | { id?: string; value?: Key; name?: string };

export type TaxMethodType = 'NORMAL' | 'SUPPLEMENTAL' | 'OVERRIDE';
export interface TaxCalculationMethod {
  type: KeyOrEntry<TaxMethodType>;
  rate: Figure | null;
}

/** One tax of a check. `taxAmount` is what the service last took for it. */
export interface WithholdingRecord {
  id: string;
  name: string;
  regulationType: KeyOrEntry<RegulationType>;
  regulationName: string;
  state: string | null;
  selectedCalculationMethod: TaxCalculationMethod | null;
  availableCalculationMethods: TaxCalculationMethod[];
  amount: Figure | null;
  percent: Figure | null;
  additionalAmount: Figure | null;
  overrideAdditionalAmount: Figure | null;
  additionalPercent: Figure | null;
  overrideAdditionalPercent: Figure | null;
  doNotWithhold: boolean;
  exempt: boolean;
  metPeriodToDateMaximum: boolean;
  isSocialSecurity: boolean;
  isMedicare: boolean;
  nonIncomeTaxState: boolean;
  resident: boolean;
  reciprocalState: string | null;
  percentOfEarningsTaxed: Figure | null;
  allocation: Figure | null;
  disableAmount: boolean;
  taxAmount: Figure | null;
}

export interface CheckWithholdingsRecord {
  federalWithholdings: WithholdingRecord[];
  stateWithholdings: WithholdingRecord[];
  localWithholdings: WithholdingRecord[];
}
/** As the service answers it: a list is left out, or null, where there are none. */
export type WithholdingsAnswer = { [Kind in keyof CheckWithholdingsRecord]?: WithholdingRecord[] | null };

/** What has been changed on a line or a tax, by its id: only the fields concerned, so that two people can work on one check. */
export interface PartChanges<R> {
  id: string | null;
  correlationId?: string;
  changes: Partial<R>;
}

export interface CheckChanges {
  id: EntityId;
  /** Of a check that is not saved yet, all that the service cannot know. */
  changes: Partial<CheckFields>;
  payComponents: PartChanges<PayComponentRecord>[];
  /** There as soon as the page has the check's taxes: the answer then brings them too. */
  withholdings?: TaxChanges[];
}
/** Some services have no ids for taxes: their names and states tell which they are. */
export interface TaxChanges extends PartChanges<WithholdingRecord>, Pick<WithholdingRecord, 'name' | 'state'> {}

export interface SaveChecksRequest {
  payees: { pk: string; checks: CheckChanges[] }[];
}

/** Every answer to a change says how the payroll stands after it. */
export interface PayrollStanding {
  payPeriod: PayPeriod;
  totals: Record<PayTypeGroup, TotalsRecord>;
}

/**
 * Who sends a check and does not find it in `payPeriodChecks` has had it refused, and the messages say why. The n-th message
 * "PAYENTRY407" is about the n-th of `workerPks`, and so about all checks of that worker; the vendors come after the workers.
 */
export interface SaveChecksAnswer extends PayrollStanding {
  payPeriodChecks: CheckRecord[];
  payEntry407Data?: { workerPks?: string[]; vendorIds?: string[] };
}

/** Payees whose checks the service itself has made or changed. Of many, they come without them. */
export interface PaidPayeesAnswer extends PayrollStanding {
  payees: PayeeRecord[];
}

/** Its earnings are the columns in which pay is entered. */
export interface EarningsLayoutRecord {
  id: string;
  name: string;
  /** With all who enter the company's pay; else it is its owner's alone. */
  shared: boolean;
  default_rows: number;
  /** Who has made it. Those that come with the service have none, and nobody can change them. */
  owner: string;
  pay_components: {
    pk: string;
    audience: string | null;
    sequence: number | null;
    sequence_collection: { measure: string; sequence: number }[];
  }[];
  /** The columns of the spreadsheet in the order, and with the widths, that somebody has given them. Those that are not here come last. */
  gridColumns?: GridColumnRecord[];
  /** The same of those that stay in place at its beginning. */
  lockedColumnsSize?: { columnName: string; width: number }[];
}

interface GridColumnRecord {
  id: string;
  /** In pixels; the usual one where nobody has changed it. */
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
  /** Of what stands above it; empty at the top. */
  fullOrganizationPath: string;
}

/** How a company pays, as far as entering a payroll needs it. */
export interface ClientPayrollData {
  clientPayComponents: ClientPayComponent[];
  /** Those that it usually pays: pay is entered in them where it has no layouts. */
  defaultClientPayComponents?: ClientPayComponent[];
  clientOrganizations: ClientOrganization[];
  clientShifts: ClientEntry[];
  /** What pay can be charged to, where the service still tells it here. */
  clientJobs?: unknown[];
  clientLaborAssignments?: unknown[];
  clientLocations: ClientEntry[];
  clientPositions: ClientEntry[];
  clientDefinedPayFrequencyList: ClientEntry[];
  /** Those of the company, and the user's own. */
  earningsLayouts: EarningsLayoutRecord[];
  filterGroups: FilterGroupRecord[];
  checkTemplates: CheckTemplateRecord[];
  clientPayrollProducts: ClientPayrollProduct[];
  /** In which the company has people. */
  clientStates: string[];
}

export interface PayEntryPreferences {
  isAutoCheckForPaySalary: boolean;
  isAutoCheckForPayHourly: boolean;
  isAutoCheckForPaySalariedContractors: boolean;
  isAutoCheckForPayHourlyContractors: boolean;
  isAutoCheckForRecurringEarnings: boolean;
}

/** How many checks of each kind the company is not going to print itself, as far as it prints any. */
export interface OnsitePrintFlags {
  /** All checks of a kind are. */
  regularFlag?: boolean;
  precalcFlag?: boolean;
  manualVendorFlag?: boolean;
  automatedVendorFlag?: boolean;
  agencyFlag?: boolean;
  /** Then only checks that can be cashed count, not those that tell of a direct deposit. */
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
  /** A calendar day, "2026-12-31". */
  date?: string | null;
}

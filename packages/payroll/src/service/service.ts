import type { Day } from '@vandrel/core/day';
import {
  done,
  mapAnswer,
  optionalRecord,
  page,
  record,
  recordWithEnvelope,
  rows,
} from '@vandrel/framework/answers';
import type { ServerMessage } from '@vandrel/framework/messages';
import { get, openFile, post, restService } from '@vandrel/framework/rest-service';
import { asSeen, guarded } from '@vandrel/framework/rights';
import type {
  ApprovalCountsRequest,
  AutoDistributionChange,
  AvatarRecord,
  CheckKind,
  CheckPreviewRequest,
  CheckRecord,
  CheckStubBlock,
  ClassCodeRecord,
  ClientHoliday,
  ClientPayComponent,
  ClientPayrollData,
  ClientPreferences,
  CustomReport,
  DeliveryInfoAnswer,
  DistributionRecord,
  DistributionShare,
  EarningsLayoutRecord,
  Eligibility,
  FilterCriterion,
  FilterGroupRecord,
  ImportedGross,
  ImportedPay,
  JobOrAssignmentRecord,
  JobRecord,
  NumberOrText,
  OnsitePrintFlags,
  OrganizationRecord,
  PaidPayeesAnswer,
  PayEntryPreferences,
  PayEntryPreferencesChange,
  PayeeRecord,
  PayPeriod,
  PayPeriodChange,
  PayPeriodWithTotalsAnswer,
  PayrollOverrides,
  PayrollTotalsRecord,
  PayStandardRequest,
  PreviewStatus,
  PreviewStatusRequest,
  ProcessingStatusAnswer,
  ReportsRequest,
  SaveChecksAnswer,
  SaveChecksRequest,
  ShiftRecord,
  SubmissionState,
  SubmitPayrollRequest,
  TaxChoices,
  TimeAnalysis,
  TotalsRecord,
  TotalsRequest,
  WithholdingsAnswer,
  WorkerNote,
  WorkerRecord,
} from '../records/records';
import { requireMember, undefinedUnlessRefused } from './calls';
import { rightsTo } from './pay-rights';
import { guards, taxGuards } from './seen';
import { payrollServiceAddress, payrollServiceOptions } from './service-address';
import {
  checkIn,
  componentIn,
  organizationsIn,
  payeeIn,
  payPeriodIn,
  payPeriodsIn,
  progressIn,
  submissionIn,
  taxesIn,
  timeAnalysisIn,
  withNormalizedPayPeriod,
  workerIn,
} from './shapes';

export { allPages, hasMore, requiredAnswer } from './calls';
export { answerMessagesOf, asPayrollError, noAnswer, undefinedIfForbidden } from './failures';
export { payRightCodes } from './pay-rights';
export { recordsIn } from './records-in';
export { payFigures, totalGuard } from './seen';
export {
  payrollServiceAddress,
  payrollServiceOptions,
  usualServiceOptions,
} from './service-address';
export {
  frequencyTypeOf,
  hasBeenPaid,
  hasBeenSubmitted,
  payPeriodStatusOf,
  progressIn,
  tilePayPeriodStatusOf,
  withoutFigures,
} from './shapes';

export interface PayrollKey {
  clientId: string;
  payPeriodId: string;
}

/** Most URLs contain the company's account number. Some also contain the user. */
const company = 'cltacctnbrs=ca::clientId';
const companyAndUser = 'cltacctnbrs=CA::clientId&userguid=QELSSO::userGuid';

/**
 * In milliseconds. After this time, the connection counts as lost. Otherwise a user who saves or
 * submits might wait forever, and couldn't leave the page.
 */
const usual = { timeout: 60_000 };
const twoMoreTries = { ...usual, retryCount: 2 };
/**
 * For requests that save, delete or submit something. A `post` without it only reads data, and has
 * a large body.
 */
const change = { ...usual, changesClient: true };
const PREFERENCES_CHANGED = 'vandrel.payroll.preferences.changed';
/** Sent when the dates or the name of a payroll have changed. */
export const PAY_PERIODS_CHANGED = 'vandrel.payroll.payPeriods.changed';

const payeesIn = (found: PayeeRecord[]) => found.map(payeeIn);
/** Payees without a list of checks have none, unless their totals include some. */
const payeesWithChecksIn = (found: PayeeRecord[]) =>
  found.map((payee) => {
    const hasChecks = payee.checks || payee.totals?.checkCount;
    return payeeIn(hasChecks ? payee : { ...payee, checks: [] });
  });
const paidPayeesIn = (found: PaidPayeesAnswer | undefined) =>
  found?.payees && { ...withNormalizedPayPeriod(found), payees: payeesIn(found.payees) };
/** The same URL returns single departments and the tree. */
const organizationsAddress = '/organizations?cltacctnbrs=ca::clientId' as const;

/** All requests of the payroll service. `failures.ts` handles its errors. */
const calls = restService(
  payrollServiceAddress,
  {
    payPeriods: mapAnswer(
      page(get<PayPeriod>()(`/payperiods?${company}&size=:size&status=:status?&page=:page`, usual)),
      payPeriodsIn,
    ),
    payPeriod: mapAnswer(
      record(get<PayPeriod>()(`/payperiods/:payPeriodId?${company}`, usual)),
      (found) =>
        // The status is required. Otherwise the payroll would look submitted.
        requireMember<PayPeriod>('payPeriodStatusType')(payPeriodIn(found)),
    ),
    changePayPeriod: mapAnswer(
      optionalRecord(
        post<PayPeriod, PayPeriodChange>()(`/payperiods/:payPeriodId/change?${company}`, {
          ...change,
          tells: PAY_PERIODS_CHANGED,
        }),
      ),
      (found) => found && payPeriodIn(found),
    ),
    clientPayrollData: mapAnswer(
      record(get<ClientPayrollData>()(`/clientpayrolldata?${company}`, usual)),
      (found) => ({
        ...found,
        clientPayComponents:
          requireMember<ClientPayrollData>('clientPayComponents')(found).clientPayComponents.map(
            componentIn,
          ),
        defaultClientPayComponents: found.defaultClientPayComponents?.map(componentIn),
      }),
    ),
    /** Load only one of the lists. Services that don't know `only` return everything. */
    earningsLayouts: rows(
      get<EarningsLayoutRecord>()(`/clientpayrolldata?${company}&only=earningsLayouts`, usual),
      'earningsLayouts',
    ),
    filterGroups: rows(
      get<FilterGroupRecord>()(`/clientpayrolldata?${company}&only=filterGroups`, usual),
      'filterGroups',
    ),
    /**
     * The page creates the ids of new layouts and filters, so a repeated request doesn't create a
     * second one.
     */
    saveEarningsLayout: done(
      post<unknown, EarningsLayoutRecord>()(`/earningslayouts?${company}`, change),
    ),
    deleteEarningsLayout: done(
      post<unknown, { id: string }>()(`/earningslayouts/delete?${company}`, change),
    ),
    saveFilterGroup: done(post<unknown, FilterGroupRecord>()(`/filtergroups?${company}`, change)),
    deleteFilterGroup: done(
      post<unknown, { id: string }>()(`/filtergroups/delete?${company}`, change),
    ),
    /** Returns an empty text if the company has no setting yet. */
    clientPreferences: optionalRecord(
      get<ClientPreferences | ''>()(`/clientpreferences?${company}`, usual),
    ),
    createClientPreferences: done(
      post<unknown, ClientPreferences>()(`/clientpreferences?${company}`, change),
    ),
    avatars: rows(get<AvatarRecord>()(`/avatars?${company}`, usual)),
    /**
     * Cached for a minute, because users look at many payees in a row. It isn't longer, because the
     * department may be renamed.
     */
    organization: mapAnswer(
      rows(
        get<OrganizationRecord>()(
          `${organizationsAddress}&organizationids=CA::organizationId&sort=refnbr`,
          { ...usual, cache: 60_000 },
        ),
      ),
      organizationsIn,
    ),
    /** Adds an earning for hours of disability. It is paid like an existing one. */
    addDisabilityPayItem: mapAnswer(
      optionalRecord(
        post<ClientPayComponent, { name: string; like: string }>()(
          `/clientpaycomponents/disability?${company}`,
          change,
        ),
      ),
      (found) => found && componentIn(found),
    ),
    /**
     * Cached for a minute, because a colleague may change the settings. The request below isn't
     * cached, and is used for editing.
     */
    startPayroll: record(
      get<PayEntryPreferences>()(`/quickpayroll?${company}`, {
        ...usual,
        cache: 60_000,
        follows: PREFERENCES_CHANGED,
      }),
    ),
    payEntryPreferences: record(get<PayEntryPreferences>()(`/quickpayroll?${company}`, usual)),
    workerNotes: optionalRecord(
      post<Record<string, WorkerNote[]>, { partyIds: readonly string[] }>()(
        `/workernotes?${company}`,
        usual,
      ),
    ),
    savePayEntryPreferences: recordWithEnvelope(
      post<{ success?: boolean }, PayEntryPreferencesChange>()(
        `/payentrypreferences/save?${company}`,
        {
          ...change,
          tells: PREFERENCES_CHANGED,
        },
      ),
    ),

    /** Loads all payees without their checks, because there may be thousands. */
    payees: mapAnswer(rows(get<PayeeRecord>()(`/payees/:payPeriodId?${company}`, usual)), payeesIn),
    /** Returns the keys of the payees who match the criteria now. */
    filteredPayees: mapAnswer(
      rows(
        post<string | number, { criteria: readonly FilterCriterion[] }>()(
          `/payees/:payPeriodId/filter?${company}`,
          usual,
        ),
      ),
      (found) => found.map(String),
    ),
    /** Loads payees with their checks. Those without any may get an empty one to fill in. */
    checks: mapAnswer(
      rows(
        post<PayeeRecord, { pks: readonly string[] }>()(
          `/payees/:payPeriodId/checks?${company}`,
          usual,
        ),
      ),
      payeesWithChecksIn,
    ),
    /** Loads the people whom the company pays only occasionally, and who aren't in this payroll. */
    payeesToAdd: mapAnswer(
      rows(get<PayeeRecord>()(`/payees/:payPeriodId/others?${company}`, usual)),
      payeesIn,
    ),
    /** Adds payees to this payroll only. A repeated request adds nobody twice. */
    addPayees: mapAnswer(
      rows(
        post<PayeeRecord, { pks: readonly string[] }>()(
          `/payees/:payPeriodId/add?${company}`,
          change,
        ),
      ),
      payeesIn,
    ),
    withholdings: mapAnswer(
      optionalRecord(
        post<WithholdingsAnswer, { pk: string; correlationId: string }>()(
          `/checks/:payPeriodId/withholdings?${company}`,
          usual,
        ),
      ),
      (found = {}) => taxesIn(found),
    ),
    saveChecks: mapAnswer(
      recordWithEnvelope(
        post<SaveChecksAnswer & WithMessages, SaveChecksRequest>()(
          `/checks/:payPeriodId/save?${company}`,
          change,
        ),
      ),
      ({ payPeriodChecks, ...found }) => ({
        ...withNormalizedPayPeriod(found),
        payPeriodChecks: payPeriodChecks?.map(checkIn),
      }),
    ),
    deleteCheck: mapAnswer(
      optionalRecord(
        post<PayPeriodWithTotalsAnswer, { pk: string; checkId: string }>()(
          `/checks/:payPeriodId/delete?${company}`,
          change,
        ),
      ),
      withNormalizedPayPeriod,
    ),
    /** Returns empty checks, by payee. The service stores a check only when it is saved. */
    addChecks: mapAnswer(
      rows(post<PayeeRecord, NewChecks>()(`/checks/:payPeriodId/addChecks?${company}`, usual)),
      payeesIn,
    ),
    previewCheck: mapAnswer(
      recordWithEnvelope(
        post<PreviewAnswer, CheckPreviewRequest>()(
          `/precalccheck/previewcheck/:payPeriodId?${company}`,
          twoMoreTries,
        ),
      ),
      ({ dtoCheck, displayPayEntry326, displayPayEntry327 }) => ({
        dtoCheck: dtoCheck && checkIn(dtoCheck),
        displayPayEntry326,
        displayPayEntry327,
      }),
    ),

    /** Pays everybody without salary or hours whom the company's preferences include. */
    autoPay: mapAnswer(
      optionalRecord(
        post<PaidPayeesAnswer, { payPeriod: PayPeriod }>()(
          `/quickpayroll/autopay/:payPeriodId?${company}`,
          change,
        ),
      ),
      paidPayeesIn,
    ),
    /** Puts the salary or usual hours on the first check. This replaces existing entries. */
    payStandard: mapAnswer(
      optionalRecord(
        post<PaidPayeesAnswer, PayStandardRequest>()(
          `/quickpayroll/paystandard/:payPeriodId?${company}`,
          change,
        ),
      ),
      paidPayeesIn,
    ),
    onsitePrintFlags: recordWithEnvelope(
      get<OnsitePrintFlags>()(`/onsiteprintflags/:payPeriodId?${company}`, usual),
    ),
    taxChoices: recordWithEnvelope(get<TaxChoices>()(`/taxchoices?${company}&pk=:pk`, usual)),
    endJobs: done(
      post<unknown, { ids: readonly string[]; endDate: Day }>()(`/jobs/end?${company}`, change),
    ),
    distribution: mapAnswer(
      record(
        get<DistributionRecord>()(
          `/autodistribution?${company}&pk=:pk&correlationId=:correlationId`,
          usual,
        ),
      ),
      (found) => ({ ...found, shares: found.shares ?? [] }),
    ),
    /** Any message in the response means that the distribution wasn't saved. */
    saveDistribution: recordWithEnvelope(
      post<
        WithMessages,
        { pk: string; correlationId: string; shares: readonly DistributionShare[] }
      >()(`/autodistribution/override?${company}`, change),
    ),
    changeAutoDistribution: mapAnswer(
      optionalRecord(
        post<{ payPeriod: PayPeriod }, AutoDistributionChange>()(
          `/payperiod/changeautodistribution?${company}`,
          change,
        ),
      ),
      withNormalizedPayPeriod,
    ),
    groupTotals: record(
      post<TotalsRecord, TotalsRequest>()(
        `/reviewpayroll/grouptotals/:payPeriodId?${company}`,
        usual,
      ),
    ),

    /** What pay can be assigned to, in pages that start at 0. A search covers all pages. */
    jobs: page(
      get<JobRecord>()(`/jobs?${company}&checkdate=:checkdate?&page=:page&search=:search?`, usual),
    ),
    laborAssignments: page(
      get<JobOrAssignmentRecord>()(
        `/laborassignments?${company}&page=:page&search=:search?`,
        usual,
      ),
    ),
    /**
     * Returns the departments below `above`. Without it, returns the top level, or the results of a
     * search on all levels.
     */
    organizations: mapAnswer(
      page(
        get<OrganizationRecord>()(
          `${organizationsAddress}&page=:page&above=:above?&search=:search?`,
          usual,
        ),
      ),
      (found) => ({
        ...found,
        rows: organizationsIn(found.rows),
      }),
    ),
    shifts: page(get<ShiftRecord>()(`/shifts?${company}&page=:page&search=:search?`, usual)),
    classCodes: page(
      get<ClassCodeRecord>()(`/classcodes?${company}&pk=:pk&page=:page&search=:search?`, usual),
    ),

    /** `checkdate` has the format "2026-12-31". */
    payrollTotals: mapAnswer(
      record(
        get<PayrollTotalsRecord>()(
          `/loadPayrollTotals?${company}&payperiodid=:payPeriodId&checkdate=:checkdate?`,
          usual,
        ),
      ),
      requireMember<PayrollTotalsRecord>('checkTotals'),
    ),
    payrollOverrides: recordWithEnvelope(
      get<PayrollOverrides>()(`/payrolloverrides?${company}&payperiodid=:payPeriodId`, usual),
    ),
    /** Only the drawer that compares payment methods sets `fastpaymentawareness`. */
    rtpEligibility: recordWithEnvelope(
      post<Eligibility>()(
        `/rtpEligibility/validate?${company}&payperiodid=:payPeriodId&fastpaymentawareness=:fastpaymentawareness?&total=:total?`,
        usual,
      ),
    ),
    sdachEligibility: recordWithEnvelope(
      post<Eligibility>()(
        `/sdachEligibility/validate?${company}&payperiodid=:payPeriodId&fastpaymentawareness=:fastpaymentawareness?`,
        usual,
      ),
    ),
    /** Returns the highest amount for a real-time payment. */
    rtpRules: optionalRecord(
      get<{ maximumAmount?: NumberOrText }>()(`/rtpRules?${company}`, usual),
    ),
    workerEligibility: optionalRecord(
      get<{ rtpEligibleWorkerCount: number; totalWorkerCount: number }>()(
        `/fpaEligibility/validate?${companyAndUser}&payPeriodId=:payPeriodId&checkClientRtpEligibility=false&usePayPeriodChecks=:usePayPeriodChecks`,
        usual,
      ),
    ),
    nationalAccounts: rows(get<{ code: string }>()(`/nationalaccounts?${companyAndUser}`, usual)),
    holidays: rows(get<ClientHoliday>()(`/holidays?${company}`, usual)),
    approvalCounts: rows(
      post<ApprovalCount, ApprovalCountsRequest>()('/changeRequests/countByCaid', usual),
    ),
    approvalCountsOfClient: rows(
      post<ApprovalCount, ApprovalCountsRequest>()(`/changeRequests/countByCaid?${company}`, usual),
    ),
    workersWithoutChecks: mapAnswer(
      page(
        get<WorkerRecord>()(
          `/workerswithoutchecks?${company}&payperiodid=:payPeriodId&page=:page&size=50&checkdate=:checkdate?`,
          usual,
        ),
      ),
      (found) => ({ ...found, rows: found.rows.map((worker) => workerIn(worker)) }),
    ),
    /** Returns payrolls with checks that the company should have printed, but hasn't. */
    unprintedPayPeriods: mapAnswer(
      rows(
        get<PayPeriod>()(
          `/processedPayroll/unprintedPayPeriods?${company}&createdbyuserguids=:createdbyuserguids`,
          usual,
        ),
      ),
      (found) => found.map(payPeriodIn),
    ),
    /**
     * Returns the first page of rules that hide checks from workers until a certain day, sorted by
     * name.
     */
    checkStubBlocks: rows(
      get<CheckStubBlock>()(
        `/checkstubblocks?${companyAndUser}&page=1&sort=checkStubRuleName&order=0&payPeriodId=:payPeriodId`,
        usual,
      ),
    ),
    hiddenWorkerChecks: page(
      get<string>()(
        `/checkstubblocks/:ruleId/hiddenworkerchecks?${companyAndUser}&payPeriodId=:payPeriodId`,
        usual,
      ),
    ),

    deliveryInfo: recordWithEnvelope(
      get<DeliveryInfoAnswer>()(
        `/runreport/preprocessdelivery/:payPeriodId?${company}&shortfalls=:shortfalls&preview=:preview&jc=:jc&ld=:ld`,
        usual,
      ),
    ),
    generateReports: done(
      post<unknown, ReportsRequest>()('/runreport/generate?clientId=:clientId', usual),
    ),
    previewStatus: rows(
      post<PreviewStatus, PreviewStatusRequest[]>()(
        `/runreport/multiplereportpreviewstatus?${company}`,
        usual,
      ),
    ),
    /** `reports` has report keys, separated by commas. */
    processingStatus: mapAnswer(
      recordWithEnvelope(
        get<ProcessingStatusAnswer>()(
          '/preprocreports/processingStatus?cltacctnbrs=CA::clientId&payperiodId=:payPeriodId&reports=:reports',
          twoMoreTries,
        ),
      ),
      ({ reports, ...found }): ProcessingStatusAnswer => ({
        ...found,
        reports: reports?.map(progressIn),
      }),
    ),
    customReports: rows(get<CustomReport>()(`/preprocreports/customReports?${company}`, usual)),
    /** Staff have to name a company. Other users get the profiles of their own companies. */
    clientProfiles: rows(
      get<PayrollClientProfile>()('/clientprofiles', usual),
      'payrollClientProfiles',
    ),
    clientProfile: rows(
      get<PayrollClientProfile>()(`/clientprofiles?${company}`, usual),
      'payrollClientProfiles',
    ),

    /** Uploads a file with hours as "file". The service then reads it in the background. */
    analyzeTime: record(
      post<TimeAnalysis, FormData>()(`/timeimports/:payPeriodId?${company}`, usual),
    ),
    timeAnalysis: mapAnswer(
      record(get<TimeAnalysis>()(`/timeimports/:payPeriodId/:id?${company}`, usual)),
      timeAnalysisIn,
    ),
    importedGross: record(
      post<ImportedGross, { checks: readonly ImportedPay[] }>()(
        `/timeimports/:payPeriodId/gross?${company}`,
        usual,
      ),
    ),
    saveImportLayout: done(
      post<unknown, EarningsLayoutRecord>()('/earningslayouts?cltacctnbrs=CA::clientId', change),
    ),

    /** Some services return undefined if the payroll hasn't been submitted. */
    submission: mapAnswer(
      recordWithEnvelope(
        get<SubmissionState>()(`/payrollsubmissions/:payPeriodId?${company}`, twoMoreTries),
      ),
      submissionIn,
    ),
    /** A repeated request with the same id is still one submission. */
    submitPayroll: mapAnswer(
      recordWithEnvelope(
        post<SubmissionState & WithMessages, SubmitPayrollRequest>()(
          `/payrollsubmissions/:payPeriodId?${company}`,
          change,
        ),
      ),
      (found) => submissionIn(found) ?? undefinedUnlessRefused(found),
    ),

    // Opens the report in a new window. The browser allows this only right after a click.
    report: openFile(
      `/preprocreports?${companyAndUser}&payperiodId=:payPeriodId&report=:report&reportDownloadName=:reportDownloadName`,
      {
        name: ({ report, reportDownloadName }) =>
          `${reportDownloadName}.${`${report}`.split('_').at(-1)!.toLowerCase()}`,
      },
    ),
    allReports: openFile(
      `/preprocreports/downloadAll?${companyAndUser}&payperiodId=:payPeriodId&reports=:reports&reportDownloadNames=:reportDownloadNames`,
      { name: () => 'reports.zip' },
    ),
  },
  payrollServiceOptions,
);
/**
 * All requests of the payroll service. Values that the user may not see are null, as defined in
 * `seen.ts`.
 */
export const payrollService = {
  ...guarded(calls, rightsTo, guards),
  /**
   * The response doesn't include the check. Its kind decides which right applies, so it must be
   * passed.
   */
  async withholdings(
    key: PayrollKey,
    { isPrecalculated, ...check }: { pk: string; correlationId: string; isPrecalculated: boolean },
  ) {
    const taxes = await calls.withholdings(key, check);
    return asSeen(await rightsTo(key), taxGuards(isPrecalculated), taxes);
  },
};

/** The messages in a response. See `answerMessagesOf`. */
interface WithMessages {
  messages?: ServerMessage[];
}
interface PreviewAnswer {
  dtoCheck?: CheckRecord;
  displayPayEntry326?: boolean;
  displayPayEntry327?: boolean;
}

export interface NewChecks {
  newFirstRegularCheckWorkerIds?: readonly string[];
  additionalRegularCheckWorkerIds?: readonly string[];
  templateId?: string | null;
  displayId?: string;
  /** The type of the additional checks. Without it, they are regular. */
  checkType?: CheckKind['checkType'];
  checkEntryMethod?: CheckKind['checkEntryMethod'];
}
export interface ApprovalCount {
  caid: string;
  count: number;
}
export interface PayrollClientProfile {
  caClientAccountNumber: string;
  activeWorkerCount?: number;
}

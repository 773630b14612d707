import type { Day } from '@vandrel/core/day';
import { done, mapAnswer, optionalRecord, page, record, recordWithEnvelope, rows } from '@vandrel/framework/answers';
import type { ServerMessage } from '@vandrel/framework/messages';
import { get, openFile, post, restService } from '@vandrel/framework/rest-service';
import { asSeen, guarded } from '@vandrel/framework/rights';
import type {
  ApprovalCountsRequest,
  AutoDistributionChange,
  AvatarRecord,
  Charge,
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
  Figure,
  FilterCriterion,
  FilterGroupRecord,
  ImportedGross,
  ImportedPay,
  JobRecord,
  OnsitePrintFlags,
  OrganizationRecord,
  PaidPayeesAnswer,
  PayEntryPreferences,
  PayEntryPreferencesChange,
  PayeeRecord,
  PayPeriod,
  PayPeriodChange,
  PayrollOverrides,
  PayrollStanding,
  PayrollTotalsRecord,
  PayStandardRequest,
  PreviewStatus,
  PreviewStatusRequest,
  ProcessingStatusAnswer,
  ReportsRequest,
  SaveChecksAnswer,
  SaveChecksRequest,
  ShiftRecord,
  SubmissionStanding,
  SubmitPayrollRequest,
  TaxChoices,
  TimeAnalysis,
  TotalsRecord,
  TotalsRequest,
  WithholdingsAnswer,
  WorkerNote,
  WorkerRecord,
} from '../records/records';
import { nothingUnlessRefused, requiredAnswer, requireMember } from './calls';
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
  standingIn,
  submissionIn,
  taxesIn,
  workerIn,
} from './shapes';

export { allPages, hasMore, requiredAnswer } from './calls';
export { answerMessagesOf, asPayrollError, noAnswer, undefinedIfForbidden } from './failures';
export { payRightCodes } from './pay-rights';
export { recordsIn } from './records-in';
export { payFigures, totalGuard } from './seen';
export { payrollServiceAddress, payrollServiceOptions, usualServiceOptions } from './service-address';
export {
  frequencyTypeOf,
  hasBeenPaid,
  hasBeenSubmitted,
  payPeriodStatusOf,
  progressIn,
  tilePayPeriodStatusOf,
  withoutFigures,
} from './shapes';

/** The two ids that every request about a payroll carries. */
export interface PayrollKey {
  clientId: string;
  payPeriodId: string;
}

/** Most addresses name the company that they are about, some also the user who asks. */
const company = 'cltacctnbrs=ca::clientId';
const companyAndUser = 'cltacctnbrs=CA::clientId&userguid=QELSSO::userGuid';

/** Milliseconds. A connection that hangs counts as lost: else whoever saves or submits would wait for ever, and could not leave. */
const usual = { timeout: 60_000 };
const twoMoreTries = { ...usual, retryCount: 2 };
/** Saves, deletes or submits something. What only reads is a `post` where it has much to ask. */
const change = { ...usual, changesClient: true };
const PREFERENCES_CHANGED = 'vandrel.payroll.preferences.changed';
/** The dates or the name of a payroll. */
export const PAY_PERIODS_CHANGED = 'vandrel.payroll.payPeriods.changed';

const payees = (found: PayeeRecord[]) => found.map(payeeIn);
/** Where checks are asked for, whoever comes without a list has none, unless some are counted. */
const payeesWithChecks = (found: PayeeRecord[]) =>
  payees(found.map((one) => (one.checks || one.totals?.checkCount ? one : { ...one, checks: [] })));
const paidPayees = (found: PaidPayeesAnswer | undefined) => found?.payees && { ...standingIn(found), payees: payees(found.payees) };
/** The same address answers for single ones and for the tree. */
const organizations = '/organizations?cltacctnbrs=ca::clientId' as const;

/** Every call of the payroll service. What it refuses is told in `failures.ts`. */
const calls = restService(
  payrollServiceAddress,
  {
    payPeriods: mapAnswer(page(get<PayPeriod>()(`/payperiods?${company}&size=:size&status=:status?&page=:page`, usual)), payPeriodsIn),
    payPeriod: mapAnswer(record(get<PayPeriod>()(`/payperiods/:payPeriodId?${company}`, usual)), (found) =>
      // One that does not say how it stands must not pass for submitted.
      requireMember<PayPeriod>('payPeriodStatusType')(payPeriodIn(found)),
    ),
    changePayPeriod: mapAnswer(
      optionalRecord(
        post<PayPeriod, PayPeriodChange>()(`/payperiods/:payPeriodId/change?${company}`, { ...change, tells: PAY_PERIODS_CHANGED }),
      ),
      (found) => found && payPeriodIn(found),
    ),
    clientPayrollData: mapAnswer(record(get<ClientPayrollData>()(`/clientpayrolldata?${company}`, usual)), (found) => ({
      ...found,
      clientPayComponents: requireMember<ClientPayrollData>('clientPayComponents')(found).clientPayComponents.map(componentIn),
      defaultClientPayComponents: found.defaultClientPayComponents?.map(componentIn),
    })),
    /** Two of its lists, as they are by now. A service that doesn't know `only` answers with all of it. */
    earningsLayouts: rows(get<EarningsLayoutRecord>()(`/clientpayrolldata?${company}&only=earningsLayouts`, usual), 'earningsLayouts'),
    filterGroups: rows(get<FilterGroupRecord>()(`/clientpayrolldata?${company}&only=filterGroups`, usual), 'filterGroups'),
    /** A new layout, as a new filter, has its id from the page: sent again, it is the same one. */
    saveEarningsLayout: done(post<unknown, EarningsLayoutRecord>()(`/earningslayouts?${company}`, change)),
    deleteEarningsLayout: done(post<unknown, { id: string }>()(`/earningslayouts/delete?${company}`, change)),
    saveFilterGroup: done(post<unknown, FilterGroupRecord>()(`/filtergroups?${company}`, change)),
    deleteFilterGroup: done(post<unknown, { id: string }>()(`/filtergroups/delete?${company}`, change)),
    /** An empty text where the company has not settled it yet. */
    clientPreferences: optionalRecord(get<ClientPreferences | ''>()(`/clientpreferences?${company}`, usual)),
    createClientPreferences: done(post<unknown, ClientPreferences>()(`/clientpreferences?${company}`, change)),
    avatars: rows(get<AvatarRecord>()(`/avatars?${company}`, usual)),
    /** For whoever goes over many payees. Kept for a minute only: somebody may rename it. */
    organization: mapAnswer(
      rows(get<OrganizationRecord>()(`${organizations}&organizationids=CA::organizationId&sort=refnbr`, { ...usual, cache: 60_000 })),
      organizationsIn,
    ),
    /** A further earning for hours in which somebody can't work, paid as another one is. */
    addDisabilityPayItem: mapAnswer(
      optionalRecord(post<ClientPayComponent, { name: string; like: string }>()(`/clientpaycomponents/disability?${company}`, change)),
      (found) => found && componentIn(found),
    ),
    /** Kept for a minute only: a colleague may save others. Whoever edits them asks anew. */
    startPayroll: record(get<PayEntryPreferences>()(`/quickpayroll?${company}`, { ...usual, cache: 60_000, follows: PREFERENCES_CHANGED })),
    payEntryPreferences: record(get<PayEntryPreferences>()(`/quickpayroll?${company}`, usual)),
    workerNotes: optionalRecord(post<Record<string, WorkerNote[]>, { partyIds: readonly string[] }>()(`/workernotes?${company}`, usual)),
    savePayEntryPreferences: recordWithEnvelope(
      post<{ success?: boolean }, PayEntryPreferencesChange>()(`/payentrypreferences/save?${company}`, {
        ...change,
        tells: PREFERENCES_CHANGED,
      }),
    ),

    /** Everybody who is paid, without their checks: there may be thousands. */
    payees: mapAnswer(rows(get<PayeeRecord>()(`/payees/:payPeriodId?${company}`, usual)), payees),
    /** The keys of those who meet the criteria at this moment. */
    filteredPayees: mapAnswer(
      rows(post<string | number, { criteria: readonly FilterCriterion[] }>()(`/payees/:payPeriodId/filter?${company}`, usual)),
      (found) => found.map(String),
    ),
    /** With their checks; who has none yet may come with one that is ready to be filled in. */
    checks: mapAnswer(
      rows(post<PayeeRecord, { pks: readonly string[] }>()(`/payees/:payPeriodId/checks?${company}`, usual)),
      payeesWithChecks,
    ),
    /** Whom the company pays only now and then, as far as they are not in this payroll. */
    payeesToAdd: mapAnswer(rows(get<PayeeRecord>()(`/payees/:payPeriodId/others?${company}`, usual)), payees),
    /** They are in this payroll only. Sent again, it adds nobody twice. */
    addPayees: mapAnswer(rows(post<PayeeRecord, { pks: readonly string[] }>()(`/payees/:payPeriodId/add?${company}`, change)), payees),
    withholdings: mapAnswer(
      optionalRecord(
        post<WithholdingsAnswer, { pk: string; correlationId: string }>()(`/checks/:payPeriodId/withholdings?${company}`, usual),
      ),
      (found = {}) => taxesIn(found),
    ),
    saveChecks: mapAnswer(
      recordWithEnvelope(post<SaveChecksAnswer & Said, SaveChecksRequest>()(`/checks/:payPeriodId/save?${company}`, change)),
      ({ payPeriodChecks, ...found }) => ({ ...standingIn(found), payPeriodChecks: payPeriodChecks?.map(checkIn) }),
    ),
    deleteCheck: mapAnswer(
      optionalRecord(post<PayrollStanding, { pk: string; checkId: string }>()(`/checks/:payPeriodId/delete?${company}`, change)),
      standingIn,
    ),
    /** Empty checks, by payee. The service keeps a check only once it is saved. */
    addChecks: mapAnswer(rows(post<PayeeRecord, NewChecks>()(`/checks/:payPeriodId/addChecks?${company}`, usual)), payees),
    previewCheck: mapAnswer(
      recordWithEnvelope(post<PreviewAnswer, CheckPreviewRequest>()(`/precalccheck/previewcheck/:payPeriodId?${company}`, twoMoreTries)),
      ({ dtoCheck, displayPayEntry326, displayPayEntry327 }) => ({
        dtoCheck: dtoCheck && checkIn(dtoCheck),
        displayPayEntry326,
        displayPayEntry327,
      }),
    ),

    /** For everybody who has no salary or hours yet and whom the company's preferences include. */
    autoPay: mapAnswer(
      optionalRecord(post<PaidPayeesAnswer, { payPeriod: PayPeriod }>()(`/quickpayroll/autopay/:payPeriodId?${company}`, change)),
      paidPayees,
    ),
    /** Puts the salary or the usual hours on the first check, in place of what was entered there. */
    payStandard: mapAnswer(
      optionalRecord(post<PaidPayeesAnswer, PayStandardRequest>()(`/quickpayroll/paystandard/:payPeriodId?${company}`, change)),
      paidPayees,
    ),
    /** What a company prints itself of a payroll. */
    onsitePrintFlags: recordWithEnvelope(get<OnsitePrintFlags>()(`/onsiteprintflags/:payPeriodId?${company}`, usual)),
    taxChoices: recordWithEnvelope(get<TaxChoices>()(`/taxchoices?${company}&pk=:pk`, usual)),
    endJobs: done(post<unknown, { ids: readonly string[]; endDate: Day }>()(`/jobs/end?${company}`, change)),
    /** How a worker's pay is spread on one check. */
    distribution: mapAnswer(
      record(get<DistributionRecord>()(`/autodistribution?${company}&pk=:pk&correlationId=:correlationId`, usual)),
      (found) => ({ ...found, shares: found.shares ?? [] }),
    ),
    /** Whatever it has to say, it has not taken it in then. */
    saveDistribution: recordWithEnvelope(
      requiredAnswer(
        post<Said, { pk: string; correlationId: string; shares: readonly DistributionShare[] }>()(
          `/autodistribution/override?${company}`,
          change,
        ),
      ),
    ),
    changeAutoDistribution: mapAnswer(
      optionalRecord(post<{ payPeriod: PayPeriod }, AutoDistributionChange>()(`/payperiod/changeautodistribution?${company}`, change)),
      standingIn,
    ),
    groupTotals: record(post<TotalsRecord, TotalsRequest>()(`/reviewpayroll/grouptotals/:payPeriodId?${company}`, usual)),

    /** What pay can be charged to, in pages from 0 on. A search looks at all of them. */
    jobs: page(get<JobRecord>()(`/jobs?${company}&checkdate=:checkdate?&page=:page&search=:search?`, usual)),
    laborAssignments: page(get<Charge>()(`/laborassignments?${company}&page=:page&search=:search?`, usual)),
    /** Those below `above`; without it the topmost ones, or whatever a search finds at any depth. */
    organizations: mapAnswer(
      page(get<OrganizationRecord>()(`${organizations}&page=:page&above=:above?&search=:search?`, usual)),
      (found) => ({
        ...found,
        rows: organizationsIn(found.rows),
      }),
    ),
    shifts: page(get<ShiftRecord>()(`/shifts?${company}&page=:page&search=:search?`, usual)),
    /** Of the state in which a worker works. */
    classCodes: page(get<ClassCodeRecord>()(`/classcodes?${company}&pk=:pk&page=:page&search=:search?`, usual)),

    /** `checkdate`: "2026-12-31". */
    payrollTotals: mapAnswer(
      record(get<PayrollTotalsRecord>()(`/loadPayrollTotals?${company}&payperiodid=:payPeriodId&checkdate=:checkdate?`, usual)),
      requireMember<PayrollTotalsRecord>('checkTotals'),
    ),
    payrollOverrides: recordWithEnvelope(get<PayrollOverrides>()(`/payrolloverrides?${company}&payperiodid=:payPeriodId`, usual)),
    /** Only the drawer that compares the ways to pay sets `fastpaymentawareness`. */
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
    /** Up to which amount somebody can be paid in real time. */
    rtpRules: optionalRecord(get<{ maximumAmount?: Figure }>()(`/rtpRules?${company}`, usual)),
    workerEligibility: optionalRecord(
      get<{ rtpEligibleWorkerCount: number; totalWorkerCount: number }>()(
        `/fpaEligibility/validate?${companyAndUser}&payPeriodId=:payPeriodId&checkClientRtpEligibility=false&usePayPeriodChecks=:usePayPeriodChecks`,
        usual,
      ),
    ),
    nationalAccounts: rows(get<{ code: string }>()(`/nationalaccounts?${companyAndUser}`, usual)),
    holidays: rows(get<ClientHoliday>()(`/holidays?${company}`, usual)),
    approvalCounts: rows(post<ApprovalCount, ApprovalCountsRequest>()('/changeRequests/countByCaid', usual)),
    approvalCountsOfClient: rows(post<ApprovalCount, ApprovalCountsRequest>()(`/changeRequests/countByCaid?${company}`, usual)),
    workersWithoutChecks: mapAnswer(
      page(
        get<WorkerRecord>()(`/workerswithoutchecks?${company}&payperiodid=:payPeriodId&page=:page&size=50&checkdate=:checkdate?`, usual),
      ),
      (found) => ({ ...found, rows: found.rows.map((worker) => workerIn(worker)) }),
    ),
    /** Payrolls whose checks a company was to print itself, and has not. */
    unprintedPayPeriods: mapAnswer(
      rows(get<PayPeriod>()(`/processedPayroll/unprintedPayPeriods?${company}&createdbyuserguids=:createdbyuserguids`, usual)),
      (found) => found.map(payPeriodIn),
    ),
    /** Rules by which people see their checks only from a day on: the first page, by name. */
    checkStubBlocks: rows(
      get<CheckStubBlock>()(`/checkstubblocks?${companyAndUser}&page=1&sort=checkStubRuleName&order=0&payPeriodId=:payPeriodId`, usual),
    ),
    hiddenWorkerChecks: page(
      get<string>()(`/checkstubblocks/:ruleId/hiddenworkerchecks?${companyAndUser}&payPeriodId=:payPeriodId`, usual),
    ),

    deliveryInfo: recordWithEnvelope(
      get<DeliveryInfoAnswer>()(
        `/runreport/preprocessdelivery/:payPeriodId?${company}&shortfalls=:shortfalls&preview=:preview&jc=:jc&ld=:ld`,
        usual,
      ),
    ),
    generateReports: done(post<unknown, ReportsRequest>()('/runreport/generate?clientId=:clientId', usual)),
    previewStatus: rows(post<PreviewStatus, PreviewStatusRequest[]>()(`/runreport/multiplereportpreviewstatus?${company}`, usual)),
    /** `reports`: report keys with commas. */
    processingStatus: mapAnswer(
      recordWithEnvelope(
        get<ProcessingStatusAnswer>()(
          '/preprocreports/processingStatus?cltacctnbrs=CA::clientId&payperiodId=:payPeriodId&reports=:reports',
          twoMoreTries,
        ),
      ),
      ({ reports, ...found }): ProcessingStatusAnswer => ({ ...found, reports: reports?.map(progressIn) }),
    ),
    customReports: rows(get<CustomReport>()(`/preprocreports/customReports?${company}`, usual)),
    /** Staff have to name a company; everybody else gets the profiles of their own. */
    clientProfiles: rows(get<PayrollClientProfile>()('/clientprofiles', usual), 'payrollClientProfiles'),
    clientProfile: rows(get<PayrollClientProfile>()(`/clientprofiles?${company}`, usual), 'payrollClientProfiles'),

    /** A file with hours, as "file". The service reads it in its own time. */
    analyzeTime: record(post<TimeAnalysis, FormData>()(`/timeimports/:payPeriodId?${company}`, usual)),
    timeAnalysis: record(get<TimeAnalysis>()(`/timeimports/:payPeriodId/:id?${company}`, usual)),
    importedGross: record(post<ImportedGross, { checks: readonly ImportedPay[] }>()(`/timeimports/:payPeriodId/gross?${company}`, usual)),
    saveImportLayout: done(post<unknown, EarningsLayoutRecord>()('/earningslayouts?cltacctnbrs=CA::clientId', change)),

    /** Nothing where nobody has submitted the payroll, if the service says it so. */
    submission: mapAnswer(
      recordWithEnvelope(get<SubmissionStanding>()(`/payrollsubmissions/:payPeriodId?${company}`, twoMoreTries)),
      submissionIn,
    ),
    /** Sent again under the same id, it is the same submission. */
    submitPayroll: mapAnswer(
      recordWithEnvelope(post<SubmissionStanding & Said, SubmitPayrollRequest>()(`/payrollsubmissions/:payPeriodId?${company}`, change)),
      (found) => submissionIn(found) ?? nothingUnlessRefused(found),
    ),

    // They open in windows of their own, which the browser allows only right after a click.
    report: openFile(`/preprocreports?${companyAndUser}&payperiodId=:payPeriodId&report=:report&reportDownloadName=:reportDownloadName`, {
      name: ({ report, reportDownloadName }) => `${reportDownloadName}.${`${report}`.split('_').at(-1)!.toLowerCase()}`,
    }),
    /** All in one file. */
    allReports: openFile(
      `/preprocreports/downloadAll?${companyAndUser}&payperiodId=:payPeriodId&reports=:reports&reportDownloadNames=:reportDownloadNames`,
      { name: () => 'reports.zip' },
    ),
  },
  payrollServiceOptions,
);
/** The same, with null for what the user may not see: `seen.ts` tells what that is. */
export const payrollService = {
  ...guarded(calls, rightsTo, guards),
  /** They come without their check, whose kind says which right counts. */
  async withholdings(key: PayrollKey, whose: { pk: string; correlationId: string }, isPrecalculated: boolean) {
    const found = await calls.withholdings(key, whose);
    return asSeen(await rightsTo(key), taxGuards(isPrecalculated), found);
  },
};

/** What a service has to say beside its answer: see `answerMessagesOf`. */
interface Said {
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
  /** Of the additional ones; left out, they are regular. */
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

import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { file, get, post, restService } from '@vandrel/framework/rest-service';
import { keyBy, mapValues } from 'es-toolkit';
import type {
  Answer,
  AvatarRecord,
  Charge,
  CheckKind,
  CheckRecord,
  CheckStubBlock,
  ClassCodeRecord,
  ClientHoliday,
  ClientOrganization,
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
  JobRecord,
  OnsitePrintFlags,
  OrganizationRecord,
  PackageContents,
  PackageOverride,
  PaidPayeesAnswer,
  PayEntryPreferences,
  PayeeRecord,
  PayPeriod,
  PayPeriodChange,
  PayrollOverrides,
  PayrollStanding,
  PayrollTotalsRecord,
  PayStandardRequest,
  ProcessingStatusAnswer,
  SaveChecksAnswer,
  SaveChecksRequest,
  ShiftRecord,
  SubmissionStanding,
  SubmitPayrollRequest,
  TaxChoices,
  TimeAnalysis,
  TotalsRecord,
  WithholdingsAnswer,
  WorkerNote,
  WorkerRecord,
} from '../records/records';
import { answerIn, noAnswer, recordsIn, refusal } from './failures';

export { noneIfForbidden, refusal } from './failures';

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
const PREFERENCES = 'vandrel.payroll.preferences.changed';

export const place = ['tovlik.payroll.quon.rest.remote.url', '/payroll-rem'] as const;
export const headers = () => ({ 'Accept-Language': inject(LocaleService).getLocaleId() });

const answers = restService(
  place,
  {
    payPeriod: get<PayPeriod>()(`/payperiods/:payPeriodId?${company}`, usual),
    changePayPeriod: post<PayPeriod, PayPeriodChange>()(`/payperiods/:payPeriodId/change?${company}`, change),
    clientPayrollData: get<ClientPayrollData>()(`/clientpayrolldata?${company}`, usual),
    /** A new layout, as a new filter, has its id from the page: sent again, it is the same one. */
    saveEarningsLayout: post<EarningsLayoutRecord, EarningsLayoutRecord>()(`/earningslayouts?${company}`, change),
    deleteEarningsLayout: post<unknown, { id: string }>()(`/earningslayouts/delete?${company}`, change),
    saveFilterGroup: post<FilterGroupRecord, FilterGroupRecord>()(`/filtergroups?${company}`, change),
    deleteFilterGroup: post<unknown, { id: string }>()(`/filtergroups/delete?${company}`, change),
    clientPreferences: get<ClientPreferences | '' | null>()(`/clientpreferences?${company}`, usual),
    createClientPreferences: post<unknown, ClientPreferences>()(`/clientpreferences?${company}`, change),
    avatars: get<AvatarRecord[]>()(`/avatars?${company}`, usual),
    organization: get<{ organizations: ClientOrganization[] }>()(
      `/organizations?${company}&organizationids=CA::organizationId&sort=refnbr`,
      {
        ...usual,
        cache: true,
      },
    ),
    /** A further earning for hours in which somebody can't work, paid as another one is. */
    addDisabilityPayItem: post<ClientPayComponent, { name: string; like: string }>()(`/clientpaycomponents/disability?${company}`, change),
    /** Kept until somebody saves others; whoever edits them asks anew. */
    startPayroll: get<PayEntryPreferences>()(`/quickpayroll?${company}`, { ...usual, cache: true, follows: PREFERENCES }),
    payEntryPreferences: get<PayEntryPreferences>()(`/quickpayroll?${company}`, usual),
    workerNotes: post<Record<string, WorkerNote[]>, { partyIds: readonly string[] }>()(`/workernotes?${company}`, usual),
    savePayEntryPreferences: post<{ success: boolean }, object>()(`/payentrypreferences/save?${company}`, {
      ...change,
      tells: PREFERENCES,
    }),

    /** Everybody who is paid, without their checks: there may be thousands. */
    payees: get<PayeeRecord[]>()(`/payees/:payPeriodId?${company}`, usual),
    /** The keys of those who meet the criteria at this moment. */
    filteredPayees: post<string[], { criteria: readonly FilterCriterion[] }>()(`/payees/:payPeriodId/filter?${company}`, usual),
    /** With their checks; who has none yet comes with one that is ready to be filled in. */
    checks: post<PayeeRecord[], { pks: readonly string[] }>()(`/payees/:payPeriodId/checks?${company}`, usual),
    /** Whom the company pays only now and then, as far as they are not in this payroll. */
    payeesToAdd: get<PayeeRecord[]>()(`/payees/:payPeriodId/others?${company}`, usual),
    /** They are in this payroll only. Sent again, it adds nobody twice. */
    addPayees: post<PayeeRecord[], { pks: readonly string[] }>()(`/payees/:payPeriodId/add?${company}`, change),
    withholdings: post<WithholdingsAnswer, { pk: string; correlationId: string }>()(`/checks/:payPeriodId/withholdings?${company}`, usual),
    deleteCheck: post<PayrollStanding, { pk: string; checkId: string }>()(`/checks/:payPeriodId/delete?${company}`, change),
    /** Empty checks, by payee. The service keeps a check only once it is saved. */
    addChecks: post<PayeeRecord[], NewChecks>()(`/checks/:payPeriodId/addChecks?${company}`, usual),
    previewCheck: post<{ dtoCheck?: CheckRecord; displayPayEntry326?: boolean; displayPayEntry327?: boolean }, object>()(
      `/precalccheck/previewcheck/:payPeriodId?${company}`,
      twoMoreTries,
    ),

    /** For everybody who has no check yet and whom the company's preferences include. */
    autoPay: post<PaidPayeesAnswer, { payPeriod: PayPeriod }>()(`/quickpayroll/autopay/:payPeriodId?${company}`, change),
    /** Puts the salary or the usual hours on the first check, in place of what was entered there. */
    payStandard: post<PaidPayeesAnswer, PayStandardRequest>()(`/quickpayroll/paystandard/:payPeriodId?${company}`, change),
    /** What a company prints itself of a payroll. */
    onsitePrintFlags: get<OnsitePrintFlags>()(`/onsiteprintflags/:payPeriodId?${company}`, usual),
    taxChoices: get<TaxChoices>()(`/taxchoices?${company}&pk=:pk`, usual),
    endJobs: post<unknown, { ids: readonly string[]; endDate: Day }>()(`/jobs/end?${company}`, change),
    /** How a worker's pay is spread on one check. */
    distribution: get<DistributionRecord>()(`/autodistribution?${company}&pk=:pk&correlationId=:correlationId`, usual),
    saveDistribution: post<DistributionRecord, { pk: string; correlationId: string; shares: readonly DistributionShare[] }>()(
      `/autodistribution/override?${company}`,
      change,
    ),
    changeAutoDistribution: post<{ payPeriod: PayPeriod }, object>()(`/payperiod/changeautodistribution?${company}`, change),
    groupTotals: post<TotalsRecord, object>()(`/reviewpayroll/grouptotals/:payPeriodId?${company}`, usual),

    /** `checkdate`: "2026-12-31". */
    payrollTotals: get<PayrollTotalsRecord>()(`/loadPayrollTotals?${company}&payperiodid=:payPeriodId&checkdate=:checkdate?`, usual),
    payrollOverrides: get<PayrollOverrides>()(`/payrolloverrides?${company}&payperiodid=:payPeriodId`, usual),
    /** Only the drawer that compares the ways to pay sets `fastpaymentawareness`. */
    rtpEligibility: post<Eligibility>()(
      `/rtpEligibility/validate?${company}&payperiodid=:payPeriodId&fastpaymentawareness=:fastpaymentawareness?&total=:total?`,
      usual,
    ),
    sdachEligibility: post<Eligibility>()(
      `/sdachEligibility/validate?${company}&payperiodid=:payPeriodId&fastpaymentawareness=:fastpaymentawareness?`,
      usual,
    ),
    rtpRules: get<unknown>()(`/rtpRules?${company}`, usual),
    workerEligibility: get<{ rtpEligibleWorkerCount: number; totalWorkerCount: number } | undefined>()(
      `/fpaEligibility/validate?${companyAndUser}&payPeriodId=:payPeriodId&checkClientRtpEligibility=false&usePayPeriodChecks=:usePayPeriodChecks`,
      usual,
    ),
    nationalAccounts: get<{ code: string | number }[] | undefined>()(`/nationalaccounts?${companyAndUser}`, usual),
    holidays: get<ClientHoliday[]>()(`/holidays?${company}`, usual),
    approvalCounts: post<ApprovalCount[] | null, object>()('/changeRequests/countByCaid', usual),
    approvalCountsOfClient: post<ApprovalCount[] | null, object>()(`/changeRequests/countByCaid?${company}`, usual),
    /** Payrolls whose checks a company was to print itself, and has not. */
    unprintedPayPeriods: get<PayPeriod[]>()(
      `/processedPayroll/unprintedPayPeriods?${company}&createdbyuserguids=:createdbyuserguids`,
      usual,
    ),
    /** Rules by which people see their checks only from a day on: the first page, by name. */
    checkStubBlocks: get<CheckStubBlock[]>()(
      `/checkstubblocks?${companyAndUser}&page=1&sort=checkStubRuleName&order=0&payPeriodId=:payPeriodId`,
      usual,
    ),
    packageOverrides: get<{ content?: { packageOverrides?: PackageOverride[] | null }[] | null } | null>()(
      `/packageoverrides?${company}&payperiodid=:payPeriodId&asOf=:asOf?&projection=payperiod`,
      usual,
    ),
    /** One answer for each package, in their order. */
    packageContents: get<PackageContents[]>()(`/packagecontents?${company}&packageids=:packageids`, usual),

    deliveryInfo: get<DeliveryInfoAnswer>()(
      `/runreport/preprocessdelivery/:payPeriodId?${company}&shortfalls=:shortfalls&preview=:preview&jc=:jc&ld=:ld`,
      usual,
    ),
    generateReports: post<unknown, object>()('/runreport/generate?clientId=:clientId', usual),
    previewStatus: post<any, object>()(`/runreport/multiplereportpreviewstatus?${company}`, usual),
    /** `reports`: report keys with commas. */
    processingStatus: get<ProcessingStatusAnswer>()(
      '/preprocreports/processingStatus?cltacctnbrs=CA::clientId&payperiodId=:payPeriodId&reports=:reports',
      twoMoreTries,
    ),
    customReports: get<CustomReport[]>()(`/preprocreports/customReports?${company}`, usual),
    /** Staff have to name a company; everybody else gets the profiles of their own. */
    clientProfiles: get<PayrollClientProfiles>()('/clientprofiles', usual),
    clientProfile: get<PayrollClientProfiles>()(`/clientprofiles?${company}`, usual),

    /** A file with hours, as "file". The service reads it in its own time. */
    analyzeTime: post<TimeAnalysis, FormData>()(`/timeimports/:payPeriodId?${company}`, usual),
    timeAnalysis: get<TimeAnalysis>()(`/timeimports/:payPeriodId/:id?${company}`, usual),
    importedGross: post<ImportedGross, { checks: readonly ImportedPay[] }>()(`/timeimports/:payPeriodId/gross?${company}`, usual),
    saveImportLayout: post<EarningsLayoutRecord, EarningsLayoutRecord>()('/earningslayouts?cltacctnbrs=CA::clientId', change),

    submission: get<SubmissionStanding>()(`/payrollsubmissions/:payPeriodId?${company}`, twoMoreTries),
    /** Sent again under the same id, it is the same submission. */
    submitPayroll: post<SubmissionStanding, SubmitPayrollRequest>()(`/payrollsubmissions/:payPeriodId?${company}`, change),
  },
  { headers, refuse: refusal, read: (response) => recordsIn(answerIn(response).data) },
);

/** Here it matters what stands beside the data: messages, or how many there are in all. */
const wholeAnswers = restService(
  place,
  {
    payPeriods: get<Answer<PayPeriod[]>>()(`/payperiods?${company}&size=:size&status=:status?&page=:page`, usual),
    saveChecks: post<Answer<SaveChecksAnswer>, SaveChecksRequest>()(`/checks/:payPeriodId/save?${company}`, change),
    /** What pay can be charged to, in pages from 0 on. A search looks at all of them. */
    jobs: get<Answer<JobRecord[]>>()(`/jobs?${company}&checkdate=:checkdate?&page=:page&search=:search?`, usual),
    laborAssignments: get<Answer<Charge[]>>()(`/laborassignments?${company}&page=:page&search=:search?`, usual),
    /** Those below `above`; without it the topmost ones, or whatever a search finds at any depth. */
    organizations: get<Answer<OrganizationRecord[]>>()(`/organizations?${company}&page=:page&above=:above?&search=:search?`, usual),
    shifts: get<Answer<ShiftRecord[]>>()(`/shifts?${company}&page=:page&search=:search?`, usual),
    /** Of the state in which a worker works. */
    classCodes: get<Answer<ClassCodeRecord[]>>()(`/classcodes?${company}&pk=:pk&page=:page&search=:search?`, usual),
    workersWithoutChecks: get<Answer<WorkerRecord[]>>()(
      `/workerswithoutchecks?${company}&payperiodid=:payPeriodId&page=:page&size=50&checkdate=:checkdate?`,
      usual,
    ),
    hiddenWorkerChecks: get<Answer<string[]>>()(
      `/checkstubblocks/:ruleId/hiddenworkerchecks?${companyAndUser}&payPeriodId=:payPeriodId`,
      usual,
    ),
  },
  {
    headers,
    refuse: refusal,
    read(response) {
      const answer = answerIn(response);
      return { ...answer, data: recordsIn(answer.data) };
    },
  },
);

/** They open in windows of their own, which the browser allows only right after a click. */
const documents = restService(place, {
  report: file(`/preprocreports?${companyAndUser}&payperiodId=:payPeriodId&report=:report&reportDownloadName=:reportDownloadName`, {
    name: ({ report, reportDownloadName }) => `${reportDownloadName}.${`${report}`.split('_').at(-1)!.toLowerCase()}`,
  }),
  /** All in one file. */
  allReports: file(
    `/preprocreports/downloadAll?${companyAndUser}&payperiodId=:payPeriodId&reports=:reports&reportDownloadNames=:reportDownloadNames`,
    { name: () => 'reports.zip' },
  ),
});

const calls = { ...answers, ...wholeAnswers, ...documents };
type Calls = typeof calls;

/** What these answer with, always. Without it nothing counts as done: something else has answered in the service's place. */
const signs: { [Name in keyof Calls]?: (answer: Awaited<ReturnType<Calls[Name]>>) => unknown } = {
  payPeriod: ({ primaryId, payPeriodStatusType }) => primaryId && payPeriodStatusType?.id,
  changePayPeriod: ({ primaryId }) => primaryId,
  clientPayrollData: ({ clientPayComponents }) => clientPayComponents,
  startPayroll: Boolean,
  payEntryPreferences: Boolean,
  saveChecks: ({ data }) => data?.payPeriodChecks,
  withholdings: Boolean,
  deleteCheck: ({ payPeriod }) => payPeriod,
  autoPay: ({ payees }) => payees,
  payStandard: ({ payees }) => payees,
  addPayees: Array.isArray,
  saveEarningsLayout: ({ id }) => id,
  saveFilterGroup: ({ id }) => id,
  savePayEntryPreferences: ({ success }) => success !== false,
  addDisabilityPayItem: ({ clientPayComponentId }) => clientPayComponentId,
  payrollTotals: ({ checkTotals }) => checkTotals,
  submission: ({ payPeriod }) => payPeriod,
  submitPayroll: ({ payPeriod }) => payPeriod,
};

const sure = mapValues(signs as Record<string, (answer: any) => unknown>, (isThere, name) => async (...given: any[]) => {
  const answer = await (calls as Record<string, (...given: any[]) => Promise<unknown>>)[name]!(...given);
  if (answer && isThere(answer)) return answer;
  throw refusal(noAnswer());
});

/** These answer with null, too, where there is nothing. */
const lists = [
  ...(['avatars', 'payees', 'payeesToAdd', 'filteredPayees', 'checks', 'addChecks', 'holidays', 'unprintedPayPeriods'] as const),
  ...(['checkStubBlocks', 'packageContents', 'customReports'] as const),
];
const pages = ['payPeriods', 'jobs', 'laborAssignments', 'shifts', 'classCodes', 'workersWithoutChecks'] as const;

const orNone = mapValues(
  keyBy(lists, (name) => name),
  (name) =>
    async (...given: any[]) =>
      (await (calls[name] as (...given: any[]) => Promise<unknown>)(...given)) ?? [],
);
const pagesOrNone = mapValues(
  keyBy(pages, (name) => name),
  (name) =>
    async (...given: any[]) => {
      const answer = await (calls[name] as (...given: any[]) => Promise<Answer>)(...given);
      return { ...answer, data: answer.data ?? [] };
    },
);

/** The same address answers for single ones with names of its own: some services use them for all. */
async function organizations(...asked: Parameters<typeof calls.organizations>): Promise<Answer<OrganizationRecord[]>> {
  const answer = await calls.organizations(...asked);
  const found = answer.data as OrganizationRecord[] | { organizations?: NamedOrganization[] } | null;
  if (Array.isArray(found)) return answer;
  const rows = (found?.organizations ?? []).map(({ organizationId, shortName, fullOrganizationPath: path = '', hasChildren = false }) => {
    const fullName = path ? `${path}, ${shortName}` : shortName;
    return { id: organizationId, name: shortName, path, fullName, hasChildren };
  });
  return { ...answer, data: rows };
}
type NamedOrganization = ClientOrganization & { hasChildren?: boolean };

/** Every call of the payroll service. What it refuses is told in `failures.ts`. */
export const payrollService = { ...calls, ...sure, ...orNone, ...pagesOrNone, organizations } as Calls;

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
export interface PayrollClientProfiles {
  payrollClientProfiles: { caClientAccountNumber: string; activeWorkerCount?: number }[];
}

import { CalendarDate } from '@vandrel/framework/calendar-date';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { PayPeriod, PayrollTotalsRecord, ReportStatus, SubmissionStanding } from '@vandrel/payroll/records';
import { vi } from 'vitest';
import { manifest } from '../manifest';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';

const day = (date: number) => new CalendarDate(2099, 1, date);
export const payPeriodOf = (key: string, id: PayPeriod['payPeriodStatusType']['id'] = 'ENTRY') =>
  ({
    primaryId: { entityKey: key },
    payPeriodStatusType: { id },
    description: 'Weekly',
    startDate: day(5),
    endDate: day(11),
    checkDate: day(16),
    submitDateTime: day(15).getDate().toISOString(),
    checkCount: 2,
  }) as PayPeriod;

export const totals: PayrollTotalsRecord = {
  checkTotals: {
    totalChecks: 2,
    hours: [{ payComponentName: 'Regular', hours: 80, isMemoHours: false }],
    totalHours: 80,
    totalEarnings: 1960,
    miscellaneous: [],
    totalMiscellaneous: 0,
  },
  payrollTotal: { earningsDecimal: 1960 },
  hasVendors: false,
  vendorTotalDecimal: 0,
  payrollVersion: '7',
};

/** An answer, what makes one of the request's body, or the status with which the service fails. */
type Answer = object | ((body: any) => unknown) | number;

export const refuse = (messageText: string) => Response.json({ data: null, messages: [{ messageText }] }, { status: 409 });

/** The service behind the page, by the beginnings of its addresses. What it is told to say later, it says from then on. */
export async function openReview(given: Record<string, Answer> = {}, key = '1') {
  const jobs = new Map<string, ReportStatus>();
  const standing: SubmissionStanding = { payPeriod: payPeriodOf(key), holds: { payrollHolds: [] }, submission: null };
  const answers: Record<string, Answer> = {
    '/payperiods/': payPeriodOf(key),
    '/clientpayrolldata': { earningsLayouts: [], clientPayrollProducts: [{ id: '2001', configurationOptions: [] }] },
    '/payees/': [],
    '/loadPayrollTotals': totals,
    '/workerswithoutchecks': [{}],
    '/payrolloverrides': { payrollOverrides: [] },
    '/sdachEligibility': {},
    '/rtpEligibility': {},
    '/changeRequests': [{ caid: 'A1', count: 2 }],
    '/processedPayroll': [],
    '/checkstubblocks': [],
    '/nationalaccounts': [],
    '/holidays': [],
    '/packageoverrides': {
      content: [{ packageOverrides: [{ deliveryPackageId: 3, deliveryPackageName: 'Courier box', deliveryAddress: {} }] }],
    },
    '/packagecontents': [{ content: [{ packageId: '3', deliveryItems: [{ reportCode: 'CHECKS', deliveryMediumType: 'PAPER' }] }] }],
    '/clientprofiles': { payrollClientProfiles: [] },
    '/runreport/preprocessdelivery': {
      preprocessingReportsResponse: {
        preProcReportItems: [
          { id: 'PYRJRN', reportPreferences: { csvAvailable: true } },
          { id: 'CASHREQ' },
          { id: 'PFEPREPRO' },
          { id: 'NEW' },
        ],
      },
    },
    '/runreport/generate': ({ reportPref }) => {
      for (const { id, csvSelected } of reportPref)
        for (const format of ['PDF', ...(csvSelected ? ['CSV'] : [])]) jobs.set(`${id}_${format}`, 'STARTED');
    },
    /** Done when it is asked for the second time. */
    '/preprocreports/processingStatus': () => {
      const reports = Array.from(jobs, ([report, status]) => ({ report, status }));
      for (const report of jobs.keys()) jobs.set(report, 'COMPLETE');
      return { reports };
    },
    '/payrollsubmissions': (body) => {
      if (body) {
        standing.submission = { ...body, submittedBy: 'Nora', submittedAt: '2099-01-12', paymentMethod: 'ACH', submitPayrollResponse: {} };
        standing.payPeriod = payPeriodOf(key, 'SUBMITTED');
      }
      return standing;
    },
    ...given,
  };
  const fetch = vi.fn(async (url: string, init?: RequestInit) => {
    const path = url.replace('/payroll-rem', '');
    const name = Object.keys(answers).find((one) => path.startsWith(one));
    const answer = name === undefined ? {} : answers[name]!;
    if (typeof answer === 'number') return new Response('{}', { status: answer });
    const data = typeof answer === 'function' ? await answer(init?.body && JSON.parse(String(init.body))) : answer;
    return data instanceof Response ? data : Response.json({ data: data ?? null, messages: [], metaData: {} });
  });
  vi.stubGlobal('fetch', fetch);
  UserInfoHelper.helper = new UserInfoHelper({ guid: 'nora', clients: [] } as never);
  const full = { visible: true, enabled: true, enableFull: true };
  const codes = [
    'V1_PAYROLL',
    'V1_EARNING_DEDUCTIONS_CALC',
    'V1_PAYROLL_OVERRIDES',
    'V1_PAYRATE_SALARY_AMOUNTS',
    'PAYROLL_SUBMISSION',
    'PAYROLL_ADMINISTRATION',
    'PAYROLL_CUSTOM_PREPROCESSING_REPORTS',
  ];
  const others = ['V1_COMPANY_CALCULATED_AMOUNTS_TOTALS', 'V1_WORKER_BANK_ACCOUNT_NUMBERS', 'V1_COMPANY_BANK_ACCOUNT_NUMBERS'];
  const components = Object.fromEntries([...codes, ...others].map((code) => [code, full]));
  inject(ClientEntitlementsService).setComponentPermissions({ A1: { components, hasAccessGroups: false } });
  const locale = inject(LocaleService);
  for (const texts of manifest.texts!) locale.addTranslationPath(texts);
  await locale.ready();
  await inject(SinglePayrollInitializeManager).open({ caid: 'A1', displayId: '1', displayName: 'Bakery' }, key);
  const sent = (address: string) =>
    fetch.mock.calls
      .filter(([url, init]) => init?.method === 'POST' && url.includes(address))
      .map(([, init]) => JSON.parse(String(init!.body)));
  return { answers, sent, fetch };
}

import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { payrollService } from '@vandrel/payroll/service';
import { BehaviorSubject, isObservable, type Observable, of, switchMap } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { ClientHelper } from '../state/client-helper';
import { ApprovalsDataService } from './approvals-data-service';
import {
  defaultOptions,
  IsReportPreviewCompleteDataService,
  PayrollClientProfileCachedService,
  type ReportPreference,
  ReportPreferencesService,
  RunReportAsyncDataService,
} from './reports/report-services';

let isInternal = false;
let answer: unknown;
const fetch = vi.fn(async (_url: string, _init?: RequestInit) =>
  answer === 'fails'
    ? new Response('{}', { status: 503 })
    : Response.json({ data: answer, messages: [], metaData: {} }),
);
const requests = () =>
  fetch.mock.calls.map(([url, init]) => ({
    address: decodeURIComponent(url.replace('/payroll-rem', '')),
    body: init?.body && JSON.parse(String(init.body)),
  }));
beforeEach(() => {
  fetch.mockClear();
  vi.stubGlobal('fetch', fetch);
  answer = {};
  isInternal = false;
  provide(LocaleService, { getLocaleId: () => 'en' });
  provide(ClientHelper, { userInfoHelper: { isInternalUser: () => isInternal } } as ClientHelper);
});

test('Eligibility for faster payment is requested with the parameters of each screen', async () => {
  const key = { clientId: '1', payPeriodId: '5' };
  await payrollService.rtpEligibility({ clientId: '12 34', payPeriodId: '5' });
  await payrollService.rtpEligibility({ ...key, fastpaymentawareness: true, total: 0 });
  await payrollService.sdachEligibility({ ...key, fastpaymentawareness: true });
  await payrollService.workerEligibility({ ...key, userGuid: 'g', usePayPeriodChecks: false });
  expect(requests().map(({ address }) => address)).toEqual([
    '/rtpEligibility/validate?cltacctnbrs=ca:12 34&payperiodid=5',
    '/rtpEligibility/validate?cltacctnbrs=ca:1&payperiodid=5&fastpaymentawareness=true&total=0',
    '/sdachEligibility/validate?cltacctnbrs=ca:1&payperiodid=5&fastpaymentawareness=true',
    '/fpaEligibility/validate?cltacctnbrs=CA:1&userguid=QELSSO:g&payPeriodId=5&checkClientRtpEligibility=false&usePayPeriodChecks=false',
  ]);
});

test('Pending approvals are counted once per company, and known counts are kept', async () => {
  const service = inject(ApprovalsDataService);
  answer = [{ caid: 'A', count: 1 }];
  expect(await service.pendingDirectDepositApprovalsCount('A', '1')).toEqual([
    { caid: 'A', count: 1 },
  ]);
  answer = [{ caid: 'B', count: 2 }];
  expect(await service.pendingDirectDepositApprovalsCount('A')).toEqual([{ caid: 'A', count: 1 }]);
  expect(await service.pendingDirectDepositApprovalsCount(['A', 'B'])).toEqual([
    { caid: 'A', count: 1 },
    { caid: 'B', count: 2 },
  ]);
  answer = [];
  expect(await service.pendingDirectDepositApprovalsCount('A,C')).toEqual([
    { caid: 'A', count: 1 },
  ]);
  expect(await service.pendingDirectDepositApprovalsCount('C')).toBe(undefined);
  const [requestForA, requestForB] = requests();
  expect(requestForA).toEqual({
    address: '/changeRequests/countByCaid?cltacctnbrs=ca:1',
    body: { caids: 'A', changeTypeId: '7', finalApproverId: '4' },
  });
  expect(requestForB).toEqual({
    address: '/changeRequests/countByCaid',
    body: { caids: 'B', changeTypeId: '7', finalApproverId: '4' },
  });
  service.clearCache('A');
  answer = 'fails';
  expect(await service.pendingDirectDepositApprovalsCount('A,B')).toEqual([]);
});

test('Reports are requested only in formats that aren’t hidden', async () => {
  const reports = [
    { reportId: 'PYRJRN', availableFormats: [{ format: 'PDF', hidden: false }, { format: 'XLSX', hidden: true }] }, // biome-ignore format: one report a line
    { reportId: 'JOB', availableFormats: [{ format: 'CSV', hidden: false }] },
  ];
  await inject(RunReportAsyncDataService).runReportAsync(reports);
  const request: { payrunID: string; reportKeys: string[]; viewReports?: boolean } = {
    payrunID: '5',
    reportKeys: [],
  };
  await inject(IsReportPreviewCompleteDataService).isMultipleReportPreviewComplete(
    [request, { ...request, viewReports: false }],
    '1',
  );
  expect(request.viewReports).toBe(true);
  const [generateRequest, previewRequest] = requests();
  expect(generateRequest!.address).toBe('/runreport/generate?clientId=');
  expect(generateRequest!.body).toEqual({
    reportPref: [
      { id: 'PYRJRN', pdfSelected: true },
      { id: 'JOB', csvSelected: true },
    ],
    reportID: ['PYRJRN', 'JOB'],
    _caid: '',
    clientID: '',
    payrunID: '',
    viewReports: true,
    paymentOverride: null,
  });
  expect(previewRequest!.body).toMatchObject([{ viewReports: true }, { viewReports: false }]);
});

test('Client profiles are loaded once, and staff load those of one company', async () => {
  const service = inject(PayrollClientProfileCachedService);
  const profiles = service.getPayrollClientProfiles('PAYROLL');
  expect(service.hasCacheAvailable()).toBe(true);
  expect(service.getPayrollClientProfiles('PAYROLL')).toBe(profiles);
  isInternal = true;
  const refresh = true;
  await service.getPayrollClientProfiles('PAYROLL', refresh, ['1', '2']);
  expect(requests().map(({ address }) => address)).toEqual([
    '/clientprofiles',
    '/clientprofiles?cltacctnbrs=ca:1',
  ]);
  service.invalidateCache();
  expect(service.hasCacheAvailable()).toBe(false);
});

test('Report formats come from the company’s choice, then the user’s, then the defaults', async () => {
  const storedPreferences: Record<string, ReportPreference> = {};
  const get = (key: string, fallback: ReportPreference | Observable<ReportPreference>) => {
    const other = isObservable(fallback) ? fallback : of(fallback);
    return new BehaviorSubject(undefined).pipe(
      switchMap(() => (storedPreferences[key] ? of(storedPreferences[key]) : other)),
    );
  };
  const set = async (key: string, value: ReportPreference) =>
    void Object.assign(storedPreferences, { [key]: value });
  provide(UserPreferencesService, { get, set } as never);
  const service = inject(ReportPreferencesService);
  const defaults = await service.getClientReportPreferences('1234');
  expect(defaults).toEqual(defaultOptions());
  expect(Object.keys(defaults)).toHaveLength(7);
  // Changing the returned copy doesn't change the defaults.
  defaults['JOB']!.selected.isPdf = false;
  expect(await service.getClientReportPreferences('1234')).toEqual(defaultOptions());

  const userChoice = { JOB: { selected: {} } };
  const companyChoice = { LABOR: { selected: {} } };
  const payPeriodChoice = { PYRJRN: { selected: {} } };
  await service.setReportPreferences(userChoice);
  expect(await service.getClientReportPreferences('1234')).toEqual(userChoice);
  await service.setReportPreferences(companyChoice, '1234');
  expect(await service.getClientReportPreferences('1234')).toEqual(companyChoice);
  expect(Object.keys(storedPreferences)).toEqual([
    'apps.payroll.reportPreferences',
    'apps.payroll.1234.reportPreferences',
  ]);
  service.cachePayPeriodReportPreference('1234', '55', payPeriodChoice);
  expect(service.getPayPeriodReportPreference('1234', '55')).toBe(payPeriodChoice);
  service.invalidateCache('1234', '55');
  expect(await service.getPayPeriodReportPreference('1234', '55')).toEqual(companyChoice);
  expect(() =>
    service.cachePayPeriodReportPreference('1234', 55 as never, payPeriodChoice),
  ).toThrow('valid clientId and payPeriodId');
  expect(() => service.getClientReportPreferences('')).toThrow('must be called with an client ID');
});

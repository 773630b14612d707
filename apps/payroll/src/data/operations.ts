import type { PayrollOperation } from './payroll-rest-service';

const company = 'cltacctnbrs=ca::clientId';
const get = (path: string): PayrollOperation => ({ method: 'GET', callType: 'rest', path: `${path}?${company}` });
const post = (path: string, more?: Partial<PayrollOperation>): PayrollOperation => ({
  method: 'POST',
  callType: 'rest',
  path: `${path}?${company}`,
  ...more,
});

/** Also names the user who asks. */
const ofUser = (path: string, callType: PayrollOperation['callType'] = 'rest'): PayrollOperation => ({
  method: 'GET',
  callType,
  path: `${path}?cltacctnbrs=CA::clientId&userguid=QELSSO::userGuid`,
});

/** Every address of the payroll back end that a payroll uses, from its start to its submission. */
export const operations = {
  payPeriods: get('/payperiods'),
  payPeriod: get('/payperiods/:payPeriodId'),
  clientPayrollData: get('/clientpayrolldata'),
  saveEarningsLayout: post('/earningslayouts'),
  startPayroll: get('/quickpayroll'),
  workerNotes: post('/workernotes'),
  savePayEntryPreferences: post('/payentrypreferences/save'),

  payees: get('/payees/:payPeriodId'),
  checks: post('/payees/:payPeriodId/checks'),
  withholdings: post('/checks/:payPeriodId/withholdings'),
  saveChecks: post('/checks/:payPeriodId/save'),
  deleteCheck: post('/checks/:payPeriodId/delete'),
  addChecks: post('/checks/:payPeriodId/addChecks'),
  previewCheck: post('/precalccheck/previewcheck/:payPeriodId', { retryCount: 2 }),

  autoPay: post('/quickpayroll/autopay/:payPeriodId'),
  payStandard: post('/quickpayroll/paystandard/:payPeriodId'),
  onsitePrintFlags: get('/onsiteprintflags/:payPeriodId'),
  changeAutoDistribution: post('/payperiod/changeautodistribution'),
  groupTotals: post('/reviewpayroll/grouptotals/:payPeriodId'),

  payrollTotals: get('/loadPayrollTotals'),
  workersWithoutChecks: get('/workerswithoutchecks'),
  payrollOverrides: get('/payrolloverrides'),
  rtpEligibility: post('/rtpEligibility/validate'),
  sdachEligibility: post('/sdachEligibility/validate'),
  rtpRules: get('/rtpRules'),
  workerEligibility: ofUser('/fpaEligibility/validate'),
  nationalAccounts: ofUser('/nationalaccounts'),
  holidays: get('/holidays'),
  approvalCounts: post('/changeRequests/countByCaid', { path: '/changeRequests/countByCaid' }),
  approvalCountsOfClient: post('/changeRequests/countByCaid'),
  unprintedPayPeriods: get('/processedPayroll/unprintedPayPeriods'),
  checkStubBlocks: ofUser('/checkstubblocks'),
  hiddenWorkerChecks: ofUser('/checkstubblocks/:ruleId/hiddenworkerchecks'),
  packageOverrides: get('/packageoverrides'),
  packageContents: get('/packagecontents'),

  deliveryInfo: get('/runreport/preprocessdelivery/:payPeriodId'),
  generateReports: post('/runreport/generate', { path: '/runreport/generate?clientId=:clientId' }),
  previewStatus: post('/runreport/multiplereportpreviewstatus'),
  processingStatus: { ...get(''), path: '/preprocreports/processingStatus?cltacctnbrs=CA::clientId', retryCount: 2 },
  customReports: get('/preprocreports/customReports'),
  clientProfiles: { ...get(''), path: '/clientprofiles' },
  clientProfile: get('/clientprofiles'),
  report: ofUser('/preprocreports', 'fileOpen'),
  allReports: ofUser('/preprocreports/downloadAll', 'fileOpen'),

  submission: { ...get('/payrollsubmissions/:payPeriodId'), retryCount: 2 },
  submitPayroll: post('/payrollsubmissions/:payPeriodId'),
};

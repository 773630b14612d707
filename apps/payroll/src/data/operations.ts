import type { PayrollOperation } from './payroll-rest-service';

const get = (path: string, more?: Partial<PayrollOperation>): PayrollOperation => ({ method: 'GET', callType: 'rest', path, ...more });
const post = (path: string, more?: Partial<PayrollOperation>): PayrollOperation => ({ method: 'POST', callType: 'rest', path, ...more });

/** Saves, deletes or submits something. What only reads is a `post` where it has much to ask. */
const change = (path: string): PayrollOperation => post(path, { changesClient: true });

/** Most addresses name the company that they are about, some also the user who asks. */
const company = 'cltacctnbrs=ca::clientId';
const companyAndUser = 'cltacctnbrs=CA::clientId&userguid=QELSSO::userGuid';

/** Every address of the payroll back end that a payroll uses, from its start to its submission. */
export const operations = {
  payPeriods: get(`/payperiods?${company}`),
  payPeriod: get(`/payperiods/:payPeriodId?${company}`),
  clientPayrollData: get(`/clientpayrolldata?${company}`),
  saveEarningsLayout: change(`/earningslayouts?${company}`),
  startPayroll: get(`/quickpayroll?${company}`),
  workerNotes: post(`/workernotes?${company}`),
  savePayEntryPreferences: change(`/payentrypreferences/save?${company}`),

  payees: get(`/payees/:payPeriodId?${company}`),
  checks: post(`/payees/:payPeriodId/checks?${company}`),
  withholdings: post(`/checks/:payPeriodId/withholdings?${company}`),
  saveChecks: change(`/checks/:payPeriodId/save?${company}`),
  deleteCheck: change(`/checks/:payPeriodId/delete?${company}`),
  addChecks: post(`/checks/:payPeriodId/addChecks?${company}`),
  previewCheck: post(`/precalccheck/previewcheck/:payPeriodId?${company}`, { retryCount: 2 }),

  autoPay: change(`/quickpayroll/autopay/:payPeriodId?${company}`),
  payStandard: change(`/quickpayroll/paystandard/:payPeriodId?${company}`),
  onsitePrintFlags: get(`/onsiteprintflags/:payPeriodId?${company}`),
  changeAutoDistribution: change(`/payperiod/changeautodistribution?${company}`),
  groupTotals: post(`/reviewpayroll/grouptotals/:payPeriodId?${company}`),

  payrollTotals: get(`/loadPayrollTotals?${company}`),
  workersWithoutChecks: get(`/workerswithoutchecks?${company}`),
  payrollOverrides: get(`/payrolloverrides?${company}`),
  rtpEligibility: post(`/rtpEligibility/validate?${company}`),
  sdachEligibility: post(`/sdachEligibility/validate?${company}`),
  rtpRules: get(`/rtpRules?${company}`),
  workerEligibility: get(`/fpaEligibility/validate?${companyAndUser}`),
  nationalAccounts: get(`/nationalaccounts?${companyAndUser}`),
  holidays: get(`/holidays?${company}`),
  approvalCounts: post('/changeRequests/countByCaid'),
  approvalCountsOfClient: post(`/changeRequests/countByCaid?${company}`),
  unprintedPayPeriods: get(`/processedPayroll/unprintedPayPeriods?${company}`),
  checkStubBlocks: get(`/checkstubblocks?${companyAndUser}`),
  hiddenWorkerChecks: get(`/checkstubblocks/:ruleId/hiddenworkerchecks?${companyAndUser}`),
  packageOverrides: get(`/packageoverrides?${company}`),
  packageContents: get(`/packagecontents?${company}`),

  deliveryInfo: get(`/runreport/preprocessdelivery/:payPeriodId?${company}`),
  generateReports: post('/runreport/generate?clientId=:clientId'),
  previewStatus: post(`/runreport/multiplereportpreviewstatus?${company}`),
  processingStatus: get('/preprocreports/processingStatus?cltacctnbrs=CA::clientId', { retryCount: 2 }),
  customReports: get(`/preprocreports/customReports?${company}`),
  clientProfiles: get('/clientprofiles'),
  clientProfile: get(`/clientprofiles?${company}`),
  report: get(`/preprocreports?${companyAndUser}`, { callType: 'fileOpen' }),
  allReports: get(`/preprocreports/downloadAll?${companyAndUser}`, { callType: 'fileOpen' }),

  submission: get(`/payrollsubmissions/:payPeriodId?${company}`, { retryCount: 2 }),
  submitPayroll: change(`/payrollsubmissions/:payPeriodId?${company}`),
};

import type { PayrollOperation } from './payroll-rest-service';

const company = 'cltacctnbrs=ca::clientId';
const get = (path: string): PayrollOperation => ({ method: 'GET', callType: 'rest', path: `${path}?${company}` });
const post = (path: string, more?: Partial<PayrollOperation>): PayrollOperation => ({
  method: 'POST',
  callType: 'rest',
  path: `${path}?${company}`,
  ...more,
});

/** Every address of the payroll back end that entering pay uses. */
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
  changeAutoDistribution: post('/payperiod/changeautodistribution'),
  groupTotals: post('/reviewpayroll/grouptotals/:payPeriodId'),
};

import { area } from '@vandrel/sandbox/area';
import { Book } from './book';
import { payrollForms } from './other-forms';
import { mayRunPayroll, rights } from './rights';
import { arrange } from './routes/arrange';
import { assignments } from './routes/assignments';
import { automaticChecks } from './routes/automatic-checks';
import { checks } from './routes/checks';
import { health } from './routes/health';
import { payees } from './routes/payees';
import { printing } from './routes/printing';
import { processedChecks } from './routes/processed-checks';
import { reports } from './routes/reports';
import { companyOf } from './routes/requests';
import { review } from './routes/review';
import { setUp } from './routes/set-up';
import { submission } from './routes/submission';
import { tile } from './routes/tile';
import { timeImport } from './routes/time-import';

export { checkStubs } from './routes/check-stubs';
export { paySchedules } from './routes/pay-schedules';

const application = {
  id: 'PAYROLL_HTML',
  name: 'Payroll',
  es: 'Nómina',
  launchType: 'PAGE_TEMPLATE',
  modes: ['admin', 'applications', 'support'],
  displaySequence: 20,
  systemAppCode: 'PYR',
  multiSelect: 'USER_SEARCH',
  icon: 'payroll',
} as const;

/** Payrolls that are kept, calculated and, where something is wrong with them, refused. */
export const payroll = area('payroll', {
  companyOf,
  for: mayRunPayroll,
  book: (company, world) => new Book(company, world),
  gaps: ['submitDateTime', 'organizationUnit', 'totalHours', 'author'],
  ours: [
    'totalCashRequired',
    'grossAmount',
    'taxAmount',
    'deductionAmount',
    'defaultSplitPayRate',
    'isTimeCardChanged',
    'hasOnlyExtraPay',
    'classCodeCount',
    'isClassCodeWaived',
    'organizationRates',
    'hasOwnRates',
    'wireTransferAmount',
    'submittedAt',
    'submittedBy',
    'isPrinted',
    'payeeNames',
    'printedAt',
    'printedBy',
    'GET /payroll-rem/payrollsubmissions/:payPeriodId',
    'GET /payroll-rem/checkstubblocks',
    'GET /payroll-rem/checkstubblocks/:ruleId/hiddenworkerchecks',
    'GET /payroll-rem/clientpreferences',
    'GET /payroll-rem/holidays',
    'GET /payroll-rem/avatars',
    'GET /intelligentpayroll-rem/previouspayrolls/:caid',
  ],
  otherForms: payrollForms,
  routes: {
    ...setUp,
    ...arrange,
    ...assignments,
    ...checks,
    ...payees,
    ...automaticChecks,
    ...review,
    ...submission,
    ...reports,
    ...printing,
    ...processedChecks,
    ...health,
    ...tile,
    ...timeImport,
  },
  applications: [
    { ...application, filters: { products: ['PAYROLL'] }, for: ['admin', 'bookkeeper', 'advisor'] },
    // They open it before they have chosen a company.
    { ...application, for: ['staff'] },
  ],
  rights,
  // Hours come from a file where no clock has them.
  betaTypes: ({ caid }) => (caid === 'A10088' ? ['PAYROLL_ITT'] : []),
  switches: [
    'PAYROLL_ITT_TOGGLE',
    'PAYROLL_ITT_START_PAYROLL_UPDATES',
    'PAYROLL_ITT_MORE_OPTIONS_ENTRYPOINT',
    'PAYROLL_ITT_APPLY_CUSTOM_FILTER_AND_LAYOUT',
    'PAYROLL_ITT_REVIEW_SAVED_CHECKS',
    'PAYROLL_WIRE_TRANSFER_CHANGE',
    'PAYROLL_PREMIUM_PROCESSING_DEADLINES',
    'PAYROLL_MINUTES_ENTRY',
    'PAYROLL_MINIMUM_WAGE_ADJUSTMENT',
    'PAYROLL_NATIONAL_ACCOUNTS_CODE_CHECK',
    'PLATFORM_INTELLIGENT_OVERRIDE_DASHBOARD_TOGGLE',
    'PAYROLL_AUTO_DISTRIBUTION_OVERRIDES_TOGGLE',
  ],
});

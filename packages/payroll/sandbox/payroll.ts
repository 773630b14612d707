import { area } from '@vandrel/sandbox/area';
import { PayrollBook } from './book';
import { reshapePayrollAnswer } from './other-forms';
import { mayRunPayroll, rights } from './rights';
import { arrangeRoutes } from './routes/arrange';
import { assignmentRoutes } from './routes/assignments';
import { automaticCheckRoutes } from './routes/automatic-checks';
import { checkRoutes } from './routes/checks';
import { payrollHealthRoutes } from './routes/health';
import { payeeRoutes } from './routes/payees';
import { printingRoutes } from './routes/printing';
import { processedCheckRoutes } from './routes/processed-checks';
import { reportRoutes } from './routes/reports';
import { requestedCaid } from './routes/requests';
import { reviewRoutes } from './routes/review';
import { setUpRoutes } from './routes/set-up';
import { submissionRoutes } from './routes/submission';
import { tileRoutes } from './routes/tile';
import { timeImportRoutes } from './routes/time-import';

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

/** The sample service for payroll. It stores and calculates payrolls, and refuses invalid ones. */
export const payroll = area('payroll', {
  companyOf: requestedCaid,
  canAsk: mayRunPayroll,
  book: (company, world) => new PayrollBook(company, world),
  sometimesMissing: ['submitDateTime', 'organizationUnit', 'totalHours', 'author'],
  sandboxOnly: [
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
  reshapeAnswer: reshapePayrollAnswer,
  routes: {
    ...setUpRoutes,
    ...arrangeRoutes,
    ...assignmentRoutes,
    ...checkRoutes,
    ...payeeRoutes,
    ...automaticCheckRoutes,
    ...reviewRoutes,
    ...submissionRoutes,
    ...reportRoutes,
    ...printingRoutes,
    ...processedCheckRoutes,
    ...payrollHealthRoutes,
    ...tileRoutes,
    ...timeImportRoutes,
  },
  applications: [
    { ...application, filters: { products: ['PAYROLL'] }, for: ['admin', 'bookkeeper', 'advisor'] },
    // Staff open the application before they have chosen a company.
    { ...application, for: ['staff'] },
  ],
  rights,
  // The import is only for companies without time clocks.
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

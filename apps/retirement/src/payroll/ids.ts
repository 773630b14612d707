const app = 'payrollApp';
const details = 'payrollHistoryDetails';
const totals = 'annualPayrollTotalsApp';
const wizard = 'importPayroll';

/** Test ids. Those of a row are followed by its number. */
export const ids = {
  PAYROLL_APP: {
    PAYROLL_BANNER: {
      MAIN: `${app}.payrollBanner.main`,
      BUTTON: {
        ADD_NEW_PAYROLL: `${app}.payrollBanner.button.addNewPayroll`,
        VIEW_PLAN_YEAR_TOTALS: `${app}.payrollBanner.button.viewPlanYearTotals`,
      },
    },
    SUMMARY_OF_CHANGE: { MAIN: `${app}.summaryOfChange.main`, LINK: `${app}.summaryOfChange.link` },
    UNFINISHED: `${app}.unfinished`,
    HISTORY: {
      TABLE: `${app}.history.table`,
      MENU: `${app}.history.menu`,
      VIEW_DETAILS: `${app}.history.viewDetails`,
      EXPORT_INFO: `${app}.history.exportInfo`,
    },
  },
  PAYROLL_HISTORY_DETAILS: {
    TOTALS: `${details}.totals`,
    EMPLOYEES: `${details}.employees`,
    BACK: `${details}.back`,
  },
  ANNUAL_PAYROLL_TOTALS_APP: {
    BANNER: `${totals}.banner`,
    TABLE: `${totals}.table`,
    PLAN_YEAR: `${totals}.planYear`,
    MENU: `${totals}.menu`,
    EDIT_ENTRY: `${totals}.editEntry`,
  },
  NEW_PAYROLL_APP: {
    SUBMISSION_SELECTOR: {
      CHECK_DATE_INPUT: 'newPayrollApp.submissionSelector.checkDateInput',
      CHECK_DATE_ERROR: 'newPayrollApp.submissionSelector.checkDateError',
    },
    SUBMISSION_TYPE: 'newPayrollApp.submissionType',
  },
  IMPORT_PAYROLL: {
    BANNER: `${wizard}.banner`,
    BUTTON: { EDIT_CHECK_DATE: `${wizard}.button.editCheckDate` },
    FILE: `${wizard}.file`,
    PEOPLE: `${wizard}.people`,
    ENTRIES: `${wizard}.entries`,
    MENU: `${wizard}.menu`,
    EDIT_ENTRY: `${wizard}.editEntry`,
    /** Followed by the code of the finding. */
    VALIDATION: `${wizard}.validation`,
    TOTALS: `${wizard}.totals`,
    MISSING_BANK: `${wizard}.missingBank`,
    SUBMIT: `${wizard}.submit`,
    CONFIRMATION: `${wizard}.confirmation`,
  },
} as const;

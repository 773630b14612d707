const table = 'employeeData.table';

/** For tests and automation. */
export const ids = {
  EMPLOYEE_DATA: {
    ADD: 'employeeData.add',
    ADD_FROM_FILE: 'employeeData.addFromFile',
    RETURN: 'employeeData.return',
    RETURN_BUTTON: 'employeeData.returnButton',
    COMPLIANCE: { DIALOG: 'employeeData.compliance.dialog' },
    REVIEW_MISSING: { DIALOG: 'employeeData.reviewMissing.dialog' },
    /** Ends with what is filtered by, and the part of it. */
    FILTER: 'employeeData.filter',
    TABLE: {
      /** These end with a column; the button, with somebody’s number with the employer. */
      HEADER_PREFIX: `${table}.headerPrefix`,
      EXPAND_BUTTON_PREFIX: `${table}.expandButtonPrefix`,
      NO_RESULTS: `${table}.noResults`,
      EXCEEDED_THRESHOLD: `${table}.exceededThreshold`,
    },
  },
} as const;

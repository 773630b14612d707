const table = 'employeeData.table';

/** Test ids. */
export const ids = {
  EMPLOYEE_DATA: {
    ADD: 'employeeData.add',
    ADD_FROM_FILE: 'employeeData.addFromFile',
    RETURN: 'employeeData.return',
    RETURN_BUTTON: 'employeeData.returnButton',
    COMPLIANCE: { DIALOG: 'employeeData.compliance.dialog' },
    REVIEW_MISSING: { DIALOG: 'employeeData.reviewMissing.dialog' },
    /** Followed by the name of the filter, and by the part of it. */
    FILTER: 'employeeData.filter',
    TABLE: {
      /** Followed by the name of the column. For the button, it is the employee number. */
      HEADER_PREFIX: `${table}.headerPrefix`,
      EXPAND_BUTTON_PREFIX: `${table}.expandButtonPrefix`,
      NO_RESULTS: `${table}.noResults`,
      EXCEEDED_THRESHOLD: `${table}.exceededThreshold`,
    },
  },
} as const;

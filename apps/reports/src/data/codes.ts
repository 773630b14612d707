// What the reports service and the page call by the same names.

/** The one entry of a list that stands for all employees, also for those who are still to come. */
export const allEmployeesId = 'ALL';

export const fileTypes = ['XLSX', 'XLS', 'CSV'] as const;

/** Periods that move on with the calendar. The last one is for days that somebody has typed. */
export const periods = [
  'OV_TODAY',
  'OV_CUR_WK',
  'OV_CUR_MO',
  'OV_PREV_MO',
  'OV_CUR_QTR',
  'OV_PREV_QTR',
  'OV_CUR_YR',
  'OV_PREV_YR',
  'OV_CUSTOM',
] as const;
/** Those of the general ledger. */
export const ledgerPeriods = [
  'CURRENT_WEEK',
  'TODAY',
  'NEXT_MONTH',
  'PREVIOUS_MONTH',
  'CURRENT_MONTH',
  'CURRENT_YEAR',
  'PREVIOUS_YEAR',
  'OV_CUSTOM',
] as const;

/** How the general ledger’s transactions are organized. */
export const ledgerGroupings = { account: 'ACCOUNT', custom: 'CUSTOM', check: 'CHECK' } as const;

/**
 * The id that selects all entries of a list, including future ones. Services know it only for
 * employees.
 */
export const allEntriesId = 'ALL';

export const fileTypes = ['XLSX', 'XLS', 'CSV'] as const;

/** Periods relative to today. The last one stands for dates that the user has typed. */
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

export const ledgerGroupings = { account: 'ACCOUNT', custom: 'CUSTOM', check: 'CHECK' } as const;

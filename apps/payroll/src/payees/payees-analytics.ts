import type { Dimensions } from '@vandrel/framework/analytics';

/** What is reported of who is in a payroll. */
export const payeesReports = {
  addPayeeGridLoad: (count: number) => ({ action: 'Payees added', 93: count }),
  /** After standard pay for many: how much the screen has to show anew. */
  firePayallRefreshGAMeasure: (payroll: Dimensions) => ({ action: 'Standard pay for all', ...payroll }),
} as const;

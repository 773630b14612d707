import { analytics, type Dimensions } from '@vandrel/framework/analytics';
import { payrollDimensions } from '../services/payroll-analytics';

export const payEntryAnalytics = analytics(payrollDimensions, {
  open: { mark: 'Pay entry opened' },
  showChecks: (payroll: Dimensions) => ({
    measure: 'Pay entry ready',
    since: 'Pay entry opened',
    mark: 'Pay entry usable',
    ...payroll,
  }),
  showTaxNumbers: (kinds: string, payeeCount: number) => ({
    action: 'Show payees with tax numbers',
    label: kinds,
    payeeCount,
  }),
  openDetails: (isImplicitSave: boolean) => ({
    action: 'Open check details',
    shown: isImplicitSave,
  }),
  beginPerson: { start: 'Person opened from payroll' },
  endPerson: { stop: 'Person opened from payroll' },
  /**
   * Sent after many payees got their standard pay. It tells how much the page has to render again.
   */
  payAll: (payroll: Dimensions) => ({ action: 'Standard pay for all', ...payroll }),
});

import { analytics, type Dimensions } from '@vandrel/framework/analytics';
import { inPayroll } from '../services/payroll-analytics';

/** What is reported of pay entry, in whatever layout. */
export const entryReports = analytics(inPayroll, {
  payEntryOpened: { mark: 'Pay entry opened' },
  payEntryReady: (payroll: Dimensions) => ({
    measure: 'Pay entry ready',
    since: 'Pay entry opened',
    mark: 'Pay entry usable',
    ...payroll,
  }),
  showTaxNumbers: (kinds: string, payeeCount: number) => ({ action: 'Show payees with tax numbers', label: kinds, payeeCount }),
  navigateToCheckDrawer: (isImplicitSave: boolean) => ({ action: 'Open check details', 93: isImplicitSave }),
  launchPartyDrawerFromPayroll: { start: 'Person opened from payroll' },
  partyDrawerLaunched: { stop: 'Person opened from payroll' },
  /** After standard pay for many: how much the screen has to show anew. */
  firePayallRefreshGAMeasure: (payroll: Dimensions) => ({ action: 'Standard pay for all', ...payroll }),
});

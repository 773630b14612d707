import { analytics } from '@vandrel/framework/analytics';
import { inPayroll } from '../services/payroll-analytics';
export const checkDetailReports = analytics(inPayroll, {
  clearChangesStart: { start: 'Discard changes of a check' },
  clearChangesComplete: { stop: 'Discard changes of a check' },
  changeEmployeeStarted: { start: 'Next payee' },
  changeEmployeeComplete: (earnings: number) => ({ stop: 'Next payee', 93: earnings }),
  moveToPreviousPayee: { action: 'Check details: Previous payee' },
  moveToNextPayee: { action: 'Check details: Next payee' },
  navigateToPartyDrawer: { action: 'Check details: Open person', 32: 'Check details' },

  trackCheckDrawerPayComponentAction: (action: 'Add' | 'Remove', name: string) => ({
    action: `Check details: ${action} line`,
    label: name,
  }),
  checkTemplateApplySelected: (isNewCheck: boolean) => ({ action: 'Check details: Apply template', 170: isNewCheck }),
  payStandardStart: { start: 'Pay standard' },
  payStandardEndDrawer: { stop: 'Pay standard' },
  payStandardDetail: (checkCount: number | null | undefined) => ({ action: 'Check details: Pay standard', 93: checkCount }),

  withholdingsDownloadStart: { start: 'Taxes of a check' },
  withholdingsDownloadComplete: { stop: 'Taxes of a check' },
  trackFrequencyChange: (frequency: string) => ({ action: 'Check details: Tax frequency', 170: frequency }),
  trackWithholdingCard: (card: string, isOpen: boolean, recordCount: number) => ({
    action: `Check details: ${isOpen ? 'Open' : 'Close'} taxes`,
    label: card,
    93: recordCount,
  }),
  trackAdditionalTax: (name: string, isAdded: boolean, form: 'Amount' | 'Percentage') => ({
    action: `Check details: ${isAdded ? 'Add to' : 'Remove from'} tax`,
    label: name,
    170: form,
  }),
  trackStateLocalDrawerLaunch: (name: string) => ({ action: 'Check details: Share of tax', label: name }),

  setToaOnCheck: (isBlocked: boolean) => ({
    action: 'EDIT_CHECK_SELECTIONS',
    label: isBlocked ? 'BLOCK_TOA_ON_CHECK' : 'UNBLOCK_TOA_ON_CHECK',
    5: 'PYQ:4160:20200930',
  }),
  trackOpenEditPayPeriodDateDrawer: (isOpen: boolean) => ({
    action: isOpen ? 'PAY_PERIOD_DATES_DRAWER_EXPAND' : 'PAY_PERIOD_DATES_DRAWER_COLLAPSE',
    label: 'INDIVIDUAL_CHECK_PAY_PERIOD_OVERRIDES',
    5: 'PYQ:4146:20200915',
  }),

  saveCheckStart: { start: 'Save check' },
  saveCheckComplete: (checkCount: number) => ({ stop: 'Save check', 32: 'Check details', 93: checkCount }),
  deleteCheckComplete: (checkCount: number) => ({ action: 'Check details: Delete check', 93: checkCount }),
  startPreCalcCheckPrint: { start: 'Print check' },
  endServicePreCalcCheckPrint: { mark: 'Print check: document there' },
  endUIPreCalcCheckPrint: { stop: 'Print check' },
  onSiteCheckPrintClick: (kind: string) => ({
    action: 'Check details: Print',
    isPreProcessing: true,
    35: 1,
    94: 'SINGLE CHECK',
    122: 'NO',
    127: kind,
    199: kind,
  }),
});

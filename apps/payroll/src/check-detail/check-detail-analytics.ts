import { analytics } from '@vandrel/framework/analytics';
import { inPayroll } from '../services/payroll-analytics';
export const checkDetailReports = analytics(inPayroll, {
  beginDiscarding: { start: 'Discard changes of a check' },
  endDiscarding: { stop: 'Discard changes of a check' },
  beginTurning: { start: 'Next payee' },
  endTurning: (earnings: number) => ({ stop: 'Next payee', 93: earnings }),
  turnBack: { action: 'Check details: Previous payee' },
  turnOn: { action: 'Check details: Next payee' },
  openPerson: { action: 'Check details: Open person', 32: 'Check details' },

  changeLines: (action: 'Add' | 'Remove', name: string) => ({
    action: `Check details: ${action} line`,
    label: name,
  }),
  applyTemplate: (isNewCheck: boolean) => ({ action: 'Check details: Apply template', 170: isNewCheck }),
  beginStandardPay: { start: 'Pay standard' },
  endStandardPay: { stop: 'Pay standard' },
  payStandard: (checkCount: number | null | undefined) => ({ action: 'Check details: Pay standard', 93: checkCount }),

  beginTaxes: { start: 'Taxes of a check' },
  endTaxes: { stop: 'Taxes of a check' },
  chooseFrequency: (frequency: string) => ({ action: 'Check details: Tax frequency', 170: frequency }),
  toggleTaxes: (card: string, isOpen: boolean, recordCount: number) => ({
    action: `Check details: ${isOpen ? 'Open' : 'Close'} taxes`,
    label: card,
    93: recordCount,
  }),
  changeAddition: (name: string, isAdded: boolean, form: 'Amount' | 'Percentage') => ({
    action: `Check details: ${isAdded ? 'Add to' : 'Remove from'} tax`,
    label: name,
    170: form,
  }),
  openShares: (name: string) => ({ action: 'Check details: Share of tax', label: name }),

  blockTimeOff: (isBlocked: boolean) => ({
    action: 'EDIT_CHECK_SELECTIONS',
    label: isBlocked ? 'BLOCK_TOA_ON_CHECK' : 'UNBLOCK_TOA_ON_CHECK',
    5: 'PYQ:4160:20200930',
  }),
  toggleDates: (isOpen: boolean) => ({
    action: isOpen ? 'PAY_PERIOD_DATES_DRAWER_EXPAND' : 'PAY_PERIOD_DATES_DRAWER_COLLAPSE',
    label: 'INDIVIDUAL_CHECK_PAY_PERIOD_OVERRIDES',
    5: 'PYQ:4146:20200915',
  }),

  beginSaving: { start: 'Save check' },
  endSaving: (checkCount: number) => ({ stop: 'Save check', 32: 'Check details', 93: checkCount }),
  deleteCheck: (checkCount: number) => ({ action: 'Check details: Delete check', 93: checkCount }),
  beginPrinting: { start: 'Print check' },
  receivePrint: { mark: 'Print check: document there' },
  endPrinting: { stop: 'Print check' },
  print: (kind: string) => ({
    action: 'Check details: Print',
    isPreProcessing: true,
    35: 1,
    94: 'SINGLE CHECK',
    122: 'NO',
    127: kind,
    199: kind,
  }),
});

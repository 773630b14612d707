import { analytics } from '@vandrel/framework/analytics';
import { payrollDimensions } from '../services/payroll-analytics';

export const checkDetailAnalytics = analytics(payrollDimensions, {
  beginDiscarding: { start: 'Discard changes of a check' },
  endDiscarding: { stop: 'Discard changes of a check' },
  beginTurning: { start: 'Next payee' },
  endTurning: (earnings: number) => ({ stop: 'Next payee', shown: earnings }),
  turnBack: { action: 'Check details: Previous payee' },
  turnOn: { action: 'Check details: Next payee' },
  openPerson: { action: 'Check details: Open person', where: 'Check details' },

  changeLines: (action: 'Add' | 'Remove', name: string) => ({
    action: `Check details: ${action} line`,
    label: name,
  }),
  applyTemplate: (isNewCheck: boolean) => ({
    action: 'Check details: Apply template',
    controlText: isNewCheck,
  }),
  beginStandardPay: { start: 'Pay standard' },
  endStandardPay: { stop: 'Pay standard' },
  payStandard: (checkCount: number | null | undefined) => ({
    action: 'Check details: Pay standard',
    shown: checkCount,
  }),

  beginTaxes: { start: 'Taxes of a check' },
  endTaxes: { stop: 'Taxes of a check' },
  chooseFrequency: (frequency: string) => ({
    action: 'Check details: Tax frequency',
    controlText: frequency,
  }),
  toggleTaxes: (card: string, isOpen: boolean, recordCount: number) => ({
    action: `Check details: ${isOpen ? 'Open' : 'Close'} taxes`,
    label: card,
    shown: recordCount,
  }),
  changeAddition: (name: string, isAdded: boolean, form: 'Amount' | 'Percentage') => ({
    action: `Check details: ${isAdded ? 'Add to' : 'Remove from'} tax`,
    label: name,
    controlText: form,
  }),
  openShares: (name: string) => ({ action: 'Check details: Share of tax', label: name }),

  blockTimeOff: (isBlocked: boolean) => ({
    action: 'EDIT_CHECK_SELECTIONS',
    label: isBlocked ? 'BLOCK_TOA_ON_CHECK' : 'UNBLOCK_TOA_ON_CHECK',
    eventId: 'PYQ:4160:20200930',
  }),
  toggleDates: (isOpen: boolean) => ({
    action: isOpen ? 'PAY_PERIOD_DATES_DRAWER_EXPAND' : 'PAY_PERIOD_DATES_DRAWER_COLLAPSE',
    label: 'INDIVIDUAL_CHECK_PAY_PERIOD_OVERRIDES',
    eventId: 'PYQ:4146:20200915',
  }),

  beginSaving: { start: 'Save check' },
  endSaving: (checkCount: number) => ({
    stop: 'Save check',
    where: 'Check details',
    shown: checkCount,
  }),
  deleteCheck: (checkCount: number) => ({
    action: 'Check details: Delete check',
    shown: checkCount,
  }),
  beginPrinting: { start: 'Print check' },
  receivePrint: { mark: 'Print check: document there' },
  endPrinting: { stop: 'Print check' },
  print: (kind: string) => ({
    action: 'Check details: Print',
    isPreProcessing: true,
    chosen: 1,
    94: 'SINGLE CHECK',
    searchPresence: 'NO',
    detail: kind,
    selection: kind,
  }),
});

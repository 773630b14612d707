export const en = {
  'payroll.check.title': 'Checks',
  'payroll.check.checks': 'Checks of this payee',
  'payroll.check.failed': 'The checks didn’t load',
  'payroll.check.none': 'No checks yet',
  'payroll.check.payee': '{0} of {1}',
  'payroll.check.previous': 'Previous payee',
  'payroll.check.next': 'Next payee',

  'payroll.check.net': 'Net pay',
  'payroll.check.gross': 'Gross pay',
  'payroll.check.hours': 'Hours',

  'payroll.check.settings': 'Payment and dates',
  'payroll.check.deposit': 'Direct deposit',
  'payroll.check.depositBlocked': 'Direct deposit is turned off for this payroll.',
  'payroll.check.depositTo': 'to account',
  'payroll.check.depositAmount': 'dollars',
  'payroll.check.depositPercent': '%',
  'payroll.check.depositMissing': 'Enter how much to deposit.',
  'payroll.check.timeOffBlocked': 'Time off doesn’t accrue in this payroll.',
  'qel.payroll.app.drawer.directDepositPercent': 'Share in %',
  'qel.payroll.app.drawer.directDepositAmount': 'Amount in $',
  'payroll.check.timeOff': 'Accrue time off',
  'payroll.check.from': 'Pay period start',
  'payroll.check.to': 'Pay period end',
  'payroll.check.datesTurned': 'The first day can’t be after the last day.',

  'payroll.check.empty.header': 'Delete this check?',
  'payroll.check.empty.text': 'There’s no pay left on it for {0}.',
  'payroll.check.delete': 'Delete check',
  'payroll.check.saved': 'The check is saved.',
};
export type Key = keyof typeof en;

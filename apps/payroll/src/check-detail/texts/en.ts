export const en = {
  'payroll.check.title': 'Checks',
  'payroll.check.checks': 'Checks of this payee',
  'payroll.check.failed': 'The checks didn’t load',
  'payroll.check.none': 'There is no check.',
  'payroll.check.payee': '{0} of {1}',
  'payroll.check.previous': 'Previous payee',
  'payroll.check.next': 'Next payee',

  'payroll.check.kind.REGULAR': 'Check {0}',
  'payroll.check.kind.VENDOR': 'Check {0}',
  'payroll.check.kind.PRE_CALCD': 'Pre-calculated',
  'payroll.check.kind.NTOG': 'Net to gross',
  'payroll.check.kind.GTON': 'Gross to net',
  'payroll.check.kind.MANUAL': 'Manual',
  'payroll.check.kind.VOID': 'Voided',
  'payroll.check.kind.DISABILITY': 'Disability',
  'payroll.check.number': 'No. {0}',

  'payroll.check.net': 'Net pay',
  'payroll.check.gross': 'Total pay',
  'payroll.check.hours': 'Hours',

  'payroll.check.settings': 'Payment and dates',
  'payroll.check.deposit': 'Direct deposit',
  'payroll.check.depositBlocked': 'Nobody gets a direct deposit in this payroll.',
  'payroll.check.depositTo': 'to account {0}',
  'payroll.check.timeOff': 'Time off builds up',
  'payroll.check.from': 'Pays from',
  'payroll.check.to': 'Pays until',
  'payroll.check.datesTurned': 'The first day must not come after the last one.',

  'payroll.check.empty.header': 'Delete this check?',
  'payroll.check.empty.text': 'Nothing is left on it that {0} would be paid.',
  'payroll.check.delete': 'Delete check',
  'payroll.check.saved': 'The check is saved.',
};
export type Key = keyof typeof en;

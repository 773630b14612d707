export const en = {
  'payroll.center.title': 'Payroll',
  'payroll.center.failed': 'The payrolls didn’t load.',
  'payroll.center.retry': 'Try again',
  'payroll.center.empty': 'There is no payroll to run.',
  'payroll.center.noAccess': 'You can’t run payroll for this company.',
  'payroll.center.checkDate': 'Pays on {0}',
  'payroll.center.period': '{0} to {1}',
  'payroll.center.submitBy': 'Submit by {0}',
  'payroll.status.INITIAL': 'Not started',
  'payroll.status.ENTRY': 'In progress',
  'payroll.status.SUBMITTED': 'Submitted',
  'payroll.status.RELEASED': 'Done',
  'payroll.message.notReached': 'There is no connection. What you have entered is still here: save again when you are back online.',
  'payroll.message.notSaved': 'This check was not saved. Save again.',
  'payroll.message.faultyEntries': 'Some entries are no amounts. Correct them, then save again.',
};
export type Key = keyof typeof en;

export const en = {
  'vandrel.app.time.admin.timeOff.batch': 'Bulk edit time off',
  'vandrel.app.time.admin.timeOff.batch.hours': 'Hours',
  'vandrel.app.time.admin.timeOff.batch.type': 'Time off type',
  'vandrel.app.time.admin.timeOff.batch.date': 'Date',
  'vandrel.app.time.admin.timeOff.batch.totalHours': 'Total hours',
  'vandrel.app.time.admin.timeOff.batch.anchor': 'Anchor point',
  'vandrel.app.time.admin.timeOff.batch.note': 'Note',
  'vandrel.app.time.admin.timeOff.batch.people': 'Employees',
  'vandrel.app.time.admin.timeOff.batch.yes': 'Yes',
  'vandrel.app.time.admin.timeOff.batch.no': 'No',
  'vandrel.app.time.admin.timeOff.batch.only': 'Only employees with {0}',
  'vandrel.app.time.admin.timeOff.batch.only.text':
    'Employees who don’t have this type of time off on that day aren’t listed.',

  'vandrel.app.time.admin.timeOff.batch.available': 'Balance now',
  'vandrel.app.time.admin.timeOff.batch.added': 'Change',
  'vandrel.app.time.admin.timeOff.batch.balanceThen': 'New balance',
  'vandrel.app.time.admin.timeOff.batch.taken': 'Time off',
  'vandrel.app.time.admin.timeOff.batch.balancesFailed': 'We can’t load the balances right now',

  'vandrel.app.time.admin.timeOff.batch.adjust.text':
    'Add hours to balances, subtract some, or set a new balance.',
  'vandrel.app.time.admin.timeOff.batch.adjustFault.missing':
    'Enter the hours, such as 4 or -1.5. They can’t be 0.',
  'vandrel.app.time.admin.timeOff.batch.adjustFault.balance':
    'Enter the balance in hours, such as 40 or 0.',
  'vandrel.app.time.admin.timeOff.batch.adjustFault.format':
    'Enter a number with two decimals at most, such as -1.5, or hours and minutes, such as 7:30.',
  'vandrel.app.time.admin.timeOff.batch.adjustFault.range': 'Enter 999.99 hours at most.',

  'vandrel.app.time.admin.timeOff.batch.schedule.text':
    'Give everyone the same days off, such as a company holiday.',
  'vandrel.app.time.admin.timeOff.batch.usualStart': 'Start when each employee’s workday starts',

  'vandrel.app.time.admin.timeOff.batch.pause.text':
    'Stop time off from accruing for a while, such as during a closure.',

  'vandrel.app.time.admin.timeOff.batch.recalculate': 'Recalculate balances',
  'vandrel.app.time.admin.timeOff.batch.recalculate.text':
    'Update balances, such as after a policy change.',
  'vandrel.app.time.admin.timeOff.batch.recalculate.done': 'The balances are recalculated.',

  'vandrel.app.time.admin.timeOff.batch.import': 'Enter accrued hours',
  'vandrel.app.time.admin.timeOff.batch.import.text':
    'Enter the hours each employee has earned, all on one page.',
  'vandrel.app.time.admin.timeOff.batch.import.done': 'The hours are added.',
  'vandrel.app.time.admin.timeOff.batch.since': 'Earned on',
  'vandrel.app.time.admin.timeOff.batch.hoursOf': 'Hours for {0}',
  'vandrel.app.time.admin.timeOff.batch.hoursWrong':
    'Enter 0 to 999.99 hours, such as 7.5 or 7:30, with two decimals at most.',
  'vandrel.app.time.admin.timeOff.batch.import.nobody': 'No one has this type of time off',
  'vandrel.app.time.admin.timeOff.batch.import.total':
    'Employees with hours: {0}. Total hours: {1}.',
  'vandrel.app.time.admin.timeOff.batch.import.same': 'The same hours for many employees',
  'vandrel.app.time.admin.timeOff.batch.import.fill': 'Fill in empty fields ({0})',
  'vandrel.app.time.admin.timeOff.batch.import.fillFirst':
    'Fill these hours in, or clear this field.',
  'vandrel.app.time.admin.timeOff.batch.import.clear': 'Clear all listed ({0})',
  'vandrel.app.time.admin.timeOff.batch.import.none': 'Enter hours for at least one employee.',
  'vandrel.app.time.admin.timeOff.batch.import.wrong':
    'Some hours can’t be used ({1}). Check the hours for: {0}',
  'vandrel.app.time.admin.timeOff.batch.import.gone':
    'Employees who don’t have this type of time off: {0}. They won’t get the hours you entered.',
  'vandrel.app.time.admin.timeOff.batch.import.confirm': 'Add these hours?',
  'vandrel.app.time.admin.timeOff.batch.import.confirm.do': 'Add hours',
};
export type Key = keyof typeof en;

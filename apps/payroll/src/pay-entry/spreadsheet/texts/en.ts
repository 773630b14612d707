export const en = {
  'payroll.sheet.label': 'Pay by payee and earning',
  'payroll.sheet.keys':
    'Enter goes down, Tab to the right, F2 into a figure. Alt + ↓ opens a list. Shift + F10 opens what can be done with a row. Esc, then Tab leaves the table.',
  'payroll.sheet.menu': 'What to do with the row',
  'payroll.sheet.menuOf': 'Actions for {0}',
  'payroll.sheet.row': 'Row {0}',
  'payroll.sheet.date': 'Date',
  'payroll.sheet.leftOut': 'Left out',
  'payroll.sheet.noPath': 'The department can’t be shown right now.',

  'payroll.sheet.addRow': 'Add a row',
  'payroll.sheet.deleteRow': 'Delete this row',
  'payroll.sheet.printHere': 'Print at your company',
  'payroll.sheet.printElsewhere': 'Leave the printing to us',
  'payroll.sheet.emptyHeader': 'Delete this empty check?',
  'payroll.sheet.emptyText': 'Nothing is left on the check for {0}.',

  'payroll.sheet.wider': 'Wider: Shift + → · Narrower: Shift + ← · Move: Alt + → or ←',
  'payroll.sheet.fullScreen': 'Use the whole window',
  'payroll.sheet.normalScreen': 'Back to the page',
};
export type Key = keyof typeof en;

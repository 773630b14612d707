export const en = {
  'payroll.sheet.label': 'Pay by payee and earning',
  'payroll.sheet.keys':
    'Press Enter to move down, Tab to move right, and F2 to edit a cell. Alt + ↓ opens a list. Shift + F10 opens a row’s actions. Press Esc, then Tab to leave the table.',
  'payroll.sheet.menu': 'Row actions',
  'payroll.sheet.menuOf': 'Actions for {0}',
  'payroll.sheet.row': 'Row {0}',
  'payroll.sheet.date': 'Date',
  'payroll.sheet.leftOut': 'Left out',
  'payroll.sheet.memo': 'Memo',
  'payroll.sheet.noPath': 'The department can’t be shown right now.',

  'payroll.sheet.addRow': 'Add row',
  'payroll.sheet.deleteRow': 'Delete this row',
  'payroll.sheet.printHere': 'Print at your company',
  'payroll.sheet.printElsewhere': 'Have us print it',
  'payroll.sheet.emptyHeader': 'Delete this empty check?',
  'payroll.sheet.emptyText': 'There’s no pay left on the check for {0}.',

  'payroll.sheet.wider': 'Wider: Shift + → · Narrower: Shift + ← · Move: Alt + → or ←',
  'payroll.sheet.fullScreen': 'Full screen',
  'payroll.sheet.normalScreen': 'Exit full screen',
};
export type Key = keyof typeof en;

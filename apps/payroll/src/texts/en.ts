export const en = {
  'payroll.checkDate': 'Check date {0}',
  'payroll.deadline': 'submit {0}',
  'payroll.deadlinePassed': 'was due {0}',
  'payroll.status.INITIAL': 'Not started',
  'payroll.status.ENTRY': 'In progress',
  'payroll.status.SUBMITTED': 'Submitted',
  'payroll.status.HELD': 'On hold',
  'payroll.status.RELEASED': 'Processed',
  'payroll.status.PAID': 'Paid',
  'payroll.open.INITIAL': 'Start payroll',
  'payroll.open.ENTRY': 'Continue',
  'payroll.open.SUBMITTED': 'View',
  'payroll.open.RELEASED': 'View',
  'payroll.noAccess.title': 'You can’t run payroll for this company',
  'payroll.noAccess.text': 'Ask an administrator of the company for access.',
  'payroll.noAccess.toStaff': 'Your role doesn’t include it.',

  'payroll.center.title': 'Payroll',
  'payroll.center.toDo': 'To do',
  'payroll.center.done': 'Submitted',
  'payroll.center.checkStubs': 'Check stubs',
  'payroll.center.voidCheck': 'Void a check',
  'payroll.center.showAll': 'Show all {0}',
  'payroll.center.emptyTitle': 'No payrolls to run',
  'payroll.center.emptyText': 'The next one appears here as soon as its pay period is set up.',

  'payroll.stage.title': 'Payroll for {0}',
  'payroll.stage.toCenter': 'All payrolls',
  'payroll.stage.failedTitle': 'The payroll didn’t open',
  'payroll.stage.failedText': 'Nothing has been lost. Try again in a moment.',
  'payroll.step.start': 'Start',
  'payroll.step.enterPay': 'Enter pay',
  'payroll.step.review': 'Review',
  'payroll.step.submit': 'Submit',

  'payroll.start.title': 'How do you want to start?',
  'payroll.start.autoCreateChecks': 'Create checks for me',
  'payroll.start.enterChecksMyself': 'Enter everything myself',
  'payroll.start.enterChecksMyselfText': 'All payees are listed, and you fill in their pay.',
  'payroll.start.aiImport': 'Import time',
  'payroll.start.aiImportText':
    'We’ll read the hours from your file and create checks for you to review.',
  'payroll.start.continue': 'Enter pay',
  'payroll.start.using': 'Checks are created for',
  'payroll.start.employee': 'employees with',
  'payroll.start.contractor': 'contractors with',
  'payroll.start.employeeAndContractor': 'employees and contractors with',
  'payroll.start.salary': 'a salary',
  'payroll.start.standardHours': 'standard hours',
  'payroll.start.recurringHours': 'recurring earnings',
  'payroll.start.andText': 'and',
  'payroll.start.timeCards': 'They include hours from approved time cards.',
  'payroll.start.toTimeCards': 'Go to time cards',
  'payroll.start.noDefaultPayPreferences':
    'Your company’s preferences don’t include any automatic checks.',

  'payroll.why.onLeave': 'On leave',
  'payroll.why.hasLeft': 'No longer works here',
  'payroll.why.noRate': 'No pay rate',
  'payroll.why.openTimeCard': 'Time card not approved',
  'payroll.why.changedTimeCard': 'Time card has changed',
  'payroll.why.noWages': 'Salary or hours missing',

  'payroll.unsaved.header': 'Save before you continue?',
  'payroll.unsaved.one':
    'Pay for {0} payee isn’t saved. It will be lost if you continue without saving.',
  'payroll.unsaved.many':
    'Pay for {0} payees isn’t saved. It will be lost if you continue without saving.',
  'payroll.unsaved.save': 'Save and continue',
  'payroll.unsaved.leave': 'Continue without saving',

  'payroll.message.notSaved': 'This check wasn’t saved. Save it again.',
  'payroll.message.submitted':
    'This payroll has been submitted in the meantime, so your changes weren’t saved.',
  'payroll.message.printed':
    'This check has been printed in the meantime, so your changes weren’t saved.',
  'payroll.message.manyHours': 'That’s more hours than the pay period has.',
  'payroll.message.hiddenAmount':
    'Hours or units here aren’t paid: an amount that you can’t see takes their place. Ask someone who can see pay to check it.',
  'payroll.message.changedTimeCard':
    'The time card has changed since this check was filled in. To use it, fill in standard pay again.',
  'payroll.message.negativeHours': 'The total hours are below zero.',
  'payroll.message.overtaken': 'Someone else saved different pay here. Choose which to keep.',
  'payroll.message.faultyEntries':
    'Some entries are missing or incorrect. Correct them, then save again.',

  'payroll.section.NEWLY_ADDED_PAYEE': 'New payees',
  'payroll.section.HOURLY': 'Hourly',
  'payroll.section.SALARY': 'Salary',
  'payroll.section.OTHER': 'Contractors',
  'payroll.section.VENDOR': 'Vendors',
  'payroll.usualEarnings': 'Standard earnings',

  'payroll.check.kind.REGULAR': 'Check {0}',
  'payroll.check.kind.VENDOR': 'Check {0}',
  'payroll.check.kind.PRE_CALCD': 'Check {0}, pre-calculated',
  'payroll.check.kind.NTOG': 'Check {0}, net to gross',
  'payroll.check.kind.GTON': 'Check {0}, gross to net',
  'payroll.check.kind.MANUAL': 'Check {0}, manual',
  'payroll.check.kind.VOID': 'Voided',
  'payroll.check.kind.DISABILITY': 'Disability',
  'payroll.check.number': 'No. {0}',

  'payroll.delete.header': 'Delete this check?',
  'payroll.delete.voidText': 'The check it voids will count again, and {0} keeps that pay.',
  'payroll.delete.text': '{0}, {1}: the pay entered on it will be deleted too.',

  PAYEE_ROW_ADD_NOTE: 'Add note',
  PAYEE_ROW_NOTE_COUNT: 'Notes: {0}',

  'ASSIGNMENT SAVE ERROR': 'The check is saved, but its pay distribution isn’t. Try again.',
  'qel.payroll.app.assignmentSaveToastNotification': 'The pay distribution is saved.',
};
export type Key = keyof typeof en;

export const en = {
  'retirement.payroll.banner.hero.title': 'Contributions from your payrolls',
  'retirement.payroll.banner.hero.desc': 'After each payroll, send what was deducted for the plan.',
  'retirement.payroll.banner.hero.pi.client.desc':
    'Your payroll sends contributions to the plan automatically. You don’t need to do anything.',
  'retirement.payroll.banner.hero.button.addNewPayroll.label': 'Send contributions',
  'retirement.payroll.banner.hero.button.viewPlanYearTotals.label': 'View annual totals',
  'retirement.payroll.banner.summaryOfChange.title':
    'Employees who have changed their contributions since {1}: {0}',
  'retirement.payroll.banner.summaryOfChange.desc':
    'Look at what has changed before you run the next payroll.',
  'retirement.payroll.banner.summaryOfChange.link': 'Download changes',

  'retirement.payrolls': 'Payrolls sent to the plan',
  'retirement.payrolls.none': 'No payrolls yet',
  'retirement.payrolls.noneText': 'Payrolls appear here once the plan has their contributions.',
  'retirement.payrolls.checkDate': 'Check date',
  'retirement.payrolls.submitDate': 'Sent on',
  'retirement.payrolls.totalAmount': 'Amount',
  'retirement.payrolls.confirmationNumber': 'Confirmation number',
  'retirement.payrolls.actions': 'Actions',
  'retirement.payrolls.actionsFor': 'Actions for the {0} payroll, {1}',
  'retirement.payrolls.employee': 'Employee',
  'retirement.payrolls.contributions': 'Contributions',
  'retirement.payrolls.withdrawn': 'Total debit',
  'retirement.payrolls.loanNumber.A': 'Loan A',
  'retirement.payrolls.loanAmount.A': 'Loan A payment',
  'retirement.payrolls.loanNumber.B': 'Loan B',
  'retirement.payrolls.loanAmount.B': 'Loan B payment',
  'retirement.payrolls.amountWrong': 'Enter an amount, such as 1,250.50.',
  'retirement.historySummaryTable.cell.action.viewDetails': 'View details',
  'retirement.historySummaryTable.cell.action.exportInfo': 'Download as a spreadsheet',

  'retirement.payrollHistoryDetails.title': 'Payroll for {0}',
  'retirement.payrollHistoryDetails.none': 'No payroll has been chosen',
  'retirement.payrollHistoryDetails.backButton': 'Back to payroll contributions',
  'retirement.payrollHistoryDetails.correct': 'To correct a payroll that has been sent:',
  'retirement.payrollHistoryDetails.employees': 'Employees in this payroll',
  'retirement.payrollHistoryDetails.table.employeeId': 'ID: {0}',
  'retirement.payrollHistoryDetails.totals.title': 'Total debit: {0}',
  'retirement.payrollHistoryDetails.totals.salary': 'Salary',
  'retirement.payrollHistoryDetails.totals.hours': 'Hours',
  'retirement.payrollHistoryDetails.totals.pretax': 'Pre-tax contributions',
  'retirement.payrollHistoryDetails.totals.catchup': 'Catch-up contributions',
  'retirement.payrollHistoryDetails.totals.match': 'Employer match',
  'retirement.payrollHistoryDetails.totals.catchupMatch': 'Match of catch-up contributions',
  'retirement.payrollHistoryDetails.totals.loan': 'Loan payments',
  'retirement.payrollHistoryDetails.totals.roth': 'Roth contributions',
  'retirement.payrollHistoryDetails.totals.rothCatchup': 'Roth catch-up contributions',
  'retirement.payrollHistoryDetails.totals.profitSharing': 'Profit sharing',
  'retirement.payrollHistoryDetails.totals.safeHarborHEC': 'Safe harbor contributions',
  'retirement.payrollHistoryDetails.totals.socSecWages': 'Social Security wages',

  'retirement.annual.payroll.totals.banner.title': 'What each employee has earned in a plan year',
  'retirement.annual.payroll.totals.banner.desc.before':
    'The plan’s tests use these figures. You can correct this year’s and, until March 15, last year’s.',
  'retirement.annual.payroll.totals.banner.desc.after':
    'The plan’s tests use these figures. You can correct this year’s. Last year is closed.',
  'retirement.annualTotals.year': 'Plan year',
  'retirement.annualTotals.none': 'No payrolls in {0}',
  'retirement.annualTotals.actionsFor': 'Actions for {0}',
  'retirement.annualTotals.hoursWrong': 'Enter the hours of the year, such as 2,080.',
  'retirement.annualTotals.saved': 'Saved',
  'retirement.annualTotals.editEntry.button': 'Correct',
  'retirement.annualTotals.editEntry.title': 'Totals of {1}: {0}',
  'retirement.annualTotals.editEntry.modal.salary': 'Salary',
  'retirement.annualTotals.editEntry.modal.hours': 'Hours',
  'retirement.annualTotals.editEntry.modal.socSecWages': 'Social Security wages',

  'retirement.new.payroll.title': 'Which payroll do you want to send?',
  'retirement.new.payroll.desc': 'You send contributions to the plan one payroll at a time.',
  'retirement.new.payroll.checkDate.title': 'Check date',
  'retirement.new.payroll.checkDate.empty.error': 'Enter the check date.',
  'retirement.new.payroll.checkDate.invalid.error': 'Enter a day from {0} to {1}.',
  'retirement.new.payroll.repeated':
    'The plan already has a payroll with this check date. Continue only if this is a different one.',
  'retirement.new.payroll.late':
    'It’s more than seven business days since this check date. A pooled plan counts that as late, and its provider may get in touch with you.',
  'retirement.new.payroll.noBankAccount':
    'There’s no bank account to debit, so you can’t send contributions. Open Company settings, choose Bank accounts and add one.',
  'retirement.new.payroll.how': 'How do you want to enter it?',
  'retirement.new.payroll.file': 'From a file',
  'retirement.new.payroll.file.desc': 'A spreadsheet with everyone’s pay and contributions.',
  'retirement.new.payroll.people': 'Choose who was paid',
  'retirement.new.payroll.people.desc':
    'We calculate their contributions, and you can correct them.',

  'retirement.import.payroll.none': 'There is no payroll to send',
  'retirement.import.payroll.noneText': 'First choose which one it is.',
  'retirement.import.payroll.unfinished': 'Your draft for {0} hasn’t been sent yet',
  'retirement.import.payroll.unfinished.text':
    'Pick up where you left off. If you start another payroll, this one will be discarded.',
  'retirement.import.payroll.unfinished.repeated':
    'The plan already has a payroll with this check date. Continue only if yours is a different one, or discard your draft.',
  'retirement.import.payroll.unfinished.running':
    'We’re still reading it. This can take a few minutes.',
  'retirement.import.payroll.unfinished.continue': 'Continue draft',
  'retirement.import.payroll.unfinished.forget': 'Discard draft',
  'retirement.import.payroll.dismiss': 'Discard your changes?',
  'retirement.import.payroll.dismiss.text':
    'You’ve corrected figures in this payroll. Your corrections will be lost.',
  'retirement.import.payroll.dismiss.yes': 'Discard changes',
  'retirement.import.payroll.ready': '{1}: The payroll for {0} is ready to review.',
  'retirement.import.payroll.notReady':
    '{1}: We can’t use the payroll for {0}. Please check what’s wrong with it.',
  'retirement.import.payroll.wait':
    'This can take a few minutes. You can leave this page: we’ll let you know when it’s ready.',
  'retirement.import.payroll.busy': 'We’re reading the payroll',
  'retirement.import.payroll.done': 'The payroll has been read',
  'retirement.import.payroll.lost': 'We can’t check the progress right now',
  'retirement.import.payroll.preparing': 'We’re preparing the contributions',

  'retirement.import.payroll.step.upload': 'File',
  'retirement.import.payroll.step.select': 'Employees',
  'retirement.import.payroll.step.entries': 'Contributions',
  'retirement.import.payroll.step.review': 'Review',
  'retirement.import.payroll.select.stepper.stepOfSteps': 'Step {0} of {1}',
  'retirement.import.payroll.edit.check.date': 'Change check date',
  'retirement.import.payroll.edit.check.date.desc':
    'If you change the date, you’ll start this payroll over.',

  'retirement.import.payroll.upload.banner.title': 'Choose the payroll’s file',
  'retirement.import.payroll.upload.banner.desc': 'Contributions for the {0} payroll',
  'retirement.import.payroll.upload.file': 'Your spreadsheet',
  'retirement.import.payroll.upload.limits':
    'One XLSX, XLS or CSV file of up to {0} MB, without a password.',
  'retirement.import.payroll.upload.template': 'Download the template',
  'retirement.import.payroll.upload.remove': 'Remove {0}',
  'retirement.import.payroll.upload.finding': 'Please look at this',
  'retirement.import.payroll.upload.fine': 'We’ve read your file. Employees in it: {0}.',
  'retirement.import.payroll.upload.missing': 'Choose a file first.',
  'retirement.import.payroll.upload.running': 'Please wait until the file has been read.',
  'retirement.import.payroll.upload.rejected': 'We can’t use this. Correct it, and try again.',
  'retirement.import.payroll.upload.unsafe':
    'We can’t open this file safely. It has a password, or a virus. Remove the password, or start again from the template.',

  'retirement.import.payroll.select.banner.title': 'Choose who was paid',
  'retirement.import.payroll.select.banner.desc': 'Payroll for {0}',
  'retirement.import.payroll.select.banner.linkText': 'Add missing employees',
  'retirement.import.payroll.select.banner.desc2': 'in the plan’s employee data.',
  'retirement.import.payroll.select.count': 'Employees chosen:',
  'retirement.import.payroll.select.none': 'No employees',
  'retirement.import.payroll.select.table.rowHeader.desc.id': 'ID: {0}',
  'retirement.import.payroll.select.table.header.participation.tooltip':
    '“Participation” shows whether an employee contributes to the plan. Choose everyone who was paid, even if they don’t.',
  'retirement.import.payroll.select.table.mobile.participation': 'Participation',
  'retirement.import.payroll.select.table.mobile.ssn': 'Social Security number',
  'retirement.import.payroll.select.table.mobile.employeeStatus': 'Employment',
  'retirement.import.payroll.employeeStatus.A': 'Active',
  'retirement.import.payroll.employeeStatus.I': 'Inactive',
  'retirement.import.payroll.employeeStatus.T': 'Terminated',

  'retirement.import.payroll.addInfo.banner.title': 'Complete the contributions',
  'retirement.import.payroll.addInfo.banner.desc':
    'Check what was deducted in the payroll for {0}, and add what’s missing.',
  'retirement.import.payroll.edit.info.banner.title': 'Check what the file says',
  'retirement.import.payroll.edit.info.banner.desc':
    'Correct any errors in the payroll for {0}, and add what’s missing.',
  'retirement.import.payroll.selectAdd.title': 'Employees and their contributions',
  'retirement.import.payroll.selectAdd.table.rowHeaders.menu.editEntry': 'Edit',
  'retirement.import.payroll.addInfo.editModal.inputLabel.loanNumber': 'Loan {0} number',
  'retirement.import.payroll.addInfo.editModal.inputLabel.loanAmount': 'Loan {0} payment',
  'retirement.import.payroll.loanNumber.missing': 'Enter the loan’s number. It has digits only.',
  'retirement.import.payroll.missing': 'Employees with missing or incorrect entries: {0}',
  'retirement.import.payroll.contributionsWrong':
    'Check the contributions. Enter 0 where there are none. An employee can’t contribute more than the salary.',
  'retirement.import.payroll.loanAmountWrong':
    'Check the loan payment. It can’t be more than what’s left of the loan.',
  'retirement.import.payroll.missing.show': 'Show only them',
  'retirement.import.payroll.incomplete': 'Complete what is missing first.',
  'retirement.import.payroll.state': 'Status',
  'retirement.import.payroll.state.missing': 'Incomplete',
  'retirement.import.payroll.state.complete': 'Complete',
  'retirement.import.payroll.column.loanNumber': 'Loan number',
  'retirement.import.payroll.column.loanAmount': 'Loan payment',
  'retirement.import.payroll.column.other': 'Something is missing',

  'retirement.import.payroll.review.banner.title': 'Review and send',
  'retirement.import.payroll.review.banner.desc':
    'This is what the plan will receive for the {0} payroll.',
  'retirement.import.payroll.review.missingBank.title': 'There’s no bank account to debit',
  'retirement.import.payroll.review.missingBank.description':
    'Open Company settings and choose Bank accounts. Add an account, then come back: your payroll stays as it is.',
  'retirement.import.payroll.review.missingBank.close': 'Back to payroll contributions',
  'retirement.import.reviewAndSubmit.totalsCard.title': 'Totals of this payroll',
  'retirement.import.reviewAndSubmit.totalsCard.totalWithdrawal': 'Total debit',
  'retirement.import.payroll.withdrawal': 'Debit',
  'retirement.import.payroll.account': 'From the account',
  'retirement.import.payroll.submit': 'Send contributions',
  'retirement.import.payroll.repeat': 'Send another payroll for this date?',
  'retirement.import.payroll.repeat.text':
    'The plan already has a payroll with the check date {0}. Send this one only if it’s a different payroll.',
  'retirement.import.payroll.unknown': 'We’re not sure yet whether the payroll went through',
  'retirement.import.payroll.notArrived': 'The payroll didn’t go through',
  'retirement.import.payroll.sent': 'Contributions sent for the {0} payroll',
  'retirement.import.payroll.sent.number': 'Your confirmation number is {0}.',
};

export type Key = keyof typeof en;

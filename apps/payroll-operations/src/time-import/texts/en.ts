export const en = {
  'timeImport.upload.title': 'Import time',
  'timeImport.upload.text':
    'Choose a file from your time clock or spreadsheet. You’ll review everything before it goes into the payroll.',
  'timeImport.upload.needs':
    'It needs to be a CSV file with column names in the first row, then one row for each person.',
  'timeImport.upload.example': 'Example',
  'timeImport.upload.file': 'File with hours',
  'timeImport.upload.other': 'Choose another file',
  'timeImport.upload.back': 'Back to the review',

  'timeImport.analyzingModal.header': 'Reading your file',
  'timeImport.analyzingModal.busy': 'Reading your file…',
  'timeImport.analyzingModal.done': 'Your file has been read.',
  'timeImport.analyzingModal.caption':
    'We match names and columns with your payroll. This takes a moment.',
  'timeImport.analyzingModal.errorCaption': 'We couldn’t read this file.',
  'timeImport.analyzingModal.tryAgainLater': 'Try again later.',
  'timeImport.analyzingModal.cancelButton': 'Cancel',
  'timeImport.analyzingModal.retryButton': 'Try again',

  'timeImport.review.title': 'Review the hours',
  'timeImport.review.file': 'From {0}',
  'timeImport.review.checks': 'People',
  'timeImport.review.hours': 'Hours',
  'timeImport.review.amounts': 'Amounts',
  'timeImport.review.gross': 'Gross pay',
  'timeImport.review.issue': 'One entry needs attention',
  'timeImport.review.issues': '{0} entries need attention',
  'timeImport.review.issuesText':
    'Correct them or leave them out. Then the hours can go into the payroll.',
  'timeImport.review.otherDays': 'This file has other days than the payroll',
  'timeImport.review.otherDaysText': 'It’s for {0}. If that’s wrong, choose another file.',
  'timeImport.review.replaced': 'This file will replace pay that’s already in the payroll',
  'timeImport.review.replacedText': '{0}. To keep what’s there, leave these people out.',
  'timeImport.review.staying': 'The payroll has hours that aren’t in this file',
  'timeImport.review.stayingText':
    '{0}. These hours will be paid, too. If that’s wrong, change them in the payroll.',
  'timeImport.review.more': '{0} and {1} more',
  'timeImport.review.fixIssues': 'Fix issues',
  'timeImport.review.all': 'Review all entries',
  'timeImport.review.entries': 'Entries',
  'timeImport.review.empty': 'No one in this file has any hours',
  'timeImport.review.emptyText': 'Choose another file, or enter the hours yourself.',
  'timeImport.review.add': 'Add to payroll',
  'timeImport.review.busy': 'The hours are being saved…',

  'timeImport.column.name': 'Name',
  'timeImport.column.number': 'ID',
  'timeImport.column.status': 'Status',
  'timeImport.status.faulty': 'Needs attention',
  'timeImport.status.open': 'Ready',
  'timeImport.status.noted': 'Salaried: hours recorded, not paid',
  'timeImport.status.leftOut': 'Left out',
  'timeImport.status.sent': 'Sent, not confirmed',
  'timeImport.status.saved': 'In the payroll',

  'timeImport.unknown.title': 'Your company has no earning called “{0}”',
  'timeImport.unknown.label': 'Import “{0}” as',
  'timeImport.unknown.choose': 'Choose an earning',
  'timeImport.unknown.leaveOut': 'Don’t import it',

  'timeImport.progressHeader.caption': 'Entries that need attention',
  'timeImport.progressHeader.issuesCompleted': '{0} of {1} done',
  'timeImport.progressHeader.description': 'Choose a name to correct its entry.',
  'timeImport.progressHeader.percentCompleted': '{0}% completed',

  'timeImport.editEntry.title': 'Edit entry',
  'timeImport.editEntry.written': 'In the file: {0}',
  'timeImport.editEntry.worker': 'Whose hours are these?',
  'timeImport.editEntry.totalHours': 'Total hours',
  'timeImport.editEntry.totalAmount': 'Total amount',
  'timeImport.editEntry.salary': 'This person is salaried, so the hours are recorded but not paid.',
  'timeImport.editEntry.leaveOut': 'Leave out',
  'timeImport.editEntry.save': 'Done',

  'timeImport.workerSelector.noWorkersAvailable': 'Everyone in this payroll already has hours',
  'timeImport.workerSelector.id': 'ID',
  'timeImport.workerSelector.blankWorkerName': 'No name',
  'timeImport.workerSelector.selectorEmptyState': 'Choose a person',

  'timeImport.fault.worker':
    'It isn’t clear whose hours these are. Choose the person, or leave the hours out.',
  'timeImport.fault.twice':
    'The file has other hours for this person. Choose someone else, or leave these out.',
  'timeImport.fault.number': '“{0}” isn’t a number. Enter one, such as 38.5.',
  'timeImport.fault.tooMany': 'This pay period has only {0} hours. Enter fewer.',
  'timeImport.fault.tooLarge': 'This amount is too high. Enter less.',
  'timeImport.fault.negative': 'Hours can’t be negative. Enter the hours this person worked.',
  'timeImport.fault.notByHour':
    'This person isn’t paid by the hour. Clear this, and enter their pay in the payroll.',
  'timeImport.fault.noCheck':
    'There’s no check to add these hours to. Leave them out, and enter them in the payroll.',
  'timeImport.fault.hiddenAmount':
    'These hours wouldn’t be paid: the check has an amount in their place, which you can’t see. Leave them out, and ask someone who can see pay.',
  'timeImport.fault.noAmounts':
    'You don’t have access to pay, so you can’t import amounts. Clear this, or choose a file without amounts.',
  'timeImport.fault.notSaved': 'This wasn’t saved. Try again.',

  'timeImport.highlightedItemsDialog.caption': 'Some entries still need attention',
  'timeImport.highlightedItemsDialog.description':
    'Correct them or leave them out. Then everything can go into the payroll.',
  'timeImport.highlightedItemsDialog.okButton': 'OK',
  'timeImport.payEnteredDialog.caption': 'Pay was entered while you were reviewing',
  'timeImport.payEnteredDialog.description':
    'This file would replace it: {0}. Leave these people out to keep what’s in the payroll, or add the file again to replace it.',
  'timeImport.retrySaveChecksDialog.title': 'We couldn’t finish the import',
  'timeImport.retrySaveChecksDialog.text':
    'Everything saved so far is kept. Try again to continue from there.',
  'timeImport.retrySaveChecksDialog.retryButton': 'Try again',
  'timeImport.retrySaveChecksDialog.closeButton': 'Close',
  'timeImport.dirtyPrompt.title': 'Leave without adding these hours?',
  'timeImport.dirtyPrompt.body': 'Your corrections will be lost. The file itself won’t change.',
  'timeImport.dirtyPrompt.someTitle': 'Leave before all hours have been added?',
  'timeImport.dirtyPrompt.someBody':
    'Some may already be in the payroll. Check there, or import the file again: no one’s hours are added twice.',

  'timeImport.multipleMessageManager.goThere': 'Go there',
  'timeImport.message.imported': 'Hours imported',
  'timeImport.message.importedText': 'One person has hours from {0}.',
  'timeImport.message.importedTexts': '{1} people have hours from {0}.',
  'timeImport.filter.name': 'With a check',
};
export type Key = keyof typeof en;

export const en = {
  'app.time.areYouSure': 'Are you sure?',
  'app.time.timesheet.failed': 'We can’t open your timesheet right now',
  'app.time.timesheet.total': 'Total',
  'app.time.timesheet.hoursShort': 'h',
  'app.time.timesheet.type': 'Type',
  'app.time.timesheet.start': 'Start',
  'app.time.timesheet.end': 'End',
  'app.time.timesheet.hours': 'Hours',
  'app.time.timesheet.place': 'Department',
  'app.time.timesheet.note': 'Note',
  'app.time.timesheet.day': 'Day',
  'app.time.timesheet.noType': 'Choose',
  'app.time.timesheet.add': 'Add entry',
  'app.time.timesheet.delete': 'Delete entry',
  'app.time.timesheet.empty': 'No entries',
  'app.time.timesheet.locked': 'This day is locked. Ask your manager if something is wrong.',
  'app.time.timesheet.closed':
    'You can’t change this entry anymore. Ask your manager if something is wrong.',
  'app.time.timesheet.cancel': 'Cancel',
  'app.time.timesheet.submit': 'Submit',
  'app.time.timesheet.done': 'Done',
  'app.time.timesheet.entry': 'Entry',
  'app.time.timesheet.marked': 'Check this day',

  'app.time.timesheet.fault.payType': 'Choose a type.',
  'app.time.timesheet.fault.timeMissing': 'Enter a start and end time.',
  'app.time.timesheet.fault.time': 'Enter times such as 8:30 AM.',
  'app.time.timesheet.fault.overlap': 'This overlaps with another entry.',
  'app.time.timesheet.fault.length': 'The start and end times are the same.',
  'app.time.timesheet.fault.hours': 'Enter hours above 0 and up to 24, such as 7.5 or 7:30.',
  'app.time.timesheet.fault.org': 'Choose a department.',
  'app.time.timesheet.fault.noteMissing': 'Add a note that explains the change.',

  'app.time.employee.timesheet.autofill': 'Autofill',
  'app.time.employee.timesheet.autofill.text': 'What do you want to start from?',
  'app.time.employee.timesheet.autofill.schedule': 'My schedule',
  'app.time.employee.timesheet.autofill.previousWeek': 'Last week’s entries',
  'app.time.employee.timesheet.autofill.previousPeriod': 'Last pay period’s entries',
  'app.time.employee.timesheet.autofill.apply': 'Fill in',
  'app.time.employee.timesheet.autofill.none': 'There was nothing to fill in.',
  'app.time.employee.timesheet.autofill.done': 'Check the entries, then submit them.',
  'app.time.employee.timesheet.autofill.kept':
    'Days with time off, approved entries or locked entries stay as they are.',
  'app.time.employee.timesheet.autofill.nonWork': 'Time off isn’t copied.',
  'app.time.employee.timesheet.autofill.payType':
    'Some entries were left out because their type can’t be used on that day.',
  'app.time.employee.timesheet.autofill.levels': 'Some entries are now in a different department.',
  'app.time.employee.timesheet.autofillDeleteWork.header': 'Replace your entries?',
  'app.time.employee.timesheet.autofillDeleteWork.confirmation':
    'Autofill replaces the entries on the days it fills in.',
  'app.time.employee.timesheet.delete.confirmation': 'Do you want to delete this entry?',

  'app.time.employee.timesheet.refused':
    'Your timesheet wasn’t accepted. Check your entries and try again.',
  'app.time.employee.timesheet.meanwhile.header': 'Are these hours already entered?',
  'app.time.employee.timesheet.meanwhile':
    'Hours were added for these days after you opened this timesheet: {0}. If you submit yours too, both will count.',
  'app.time.employee.timesheet.meanwhile.submit': 'Submit mine too',
  'app.time.employee.timesheet.changed.header': 'Replace the changed hours?',
  'app.time.employee.timesheet.changed':
    'Hours were changed on these days after you opened this timesheet: {0}. If you submit yours, they replace them.',
  'app.time.employee.timesheet.changed.submit': 'Submit mine',
  'app.time.employee.timesheet.maxNegative':
    'You don’t have that much time off left. Your entries weren’t saved.',
  'app.time.employee.timesheet.disabledTitle': 'You can’t submit timesheets right now',
  'app.time.employee.timesheet.disabled':
    'Your company has turned them off. Your entries weren’t saved.',
  'app.time.employee.timesheet.requiredOrgsTitle': 'A department is missing',
  'app.time.employee.timesheet.requiredOrgs':
    'One of your entries needs a department. Your entries weren’t saved: enter them again.',
};
export type Key = keyof typeof en;

export const en = {
  'vandrel.app.time.admin.shift.copiedBefore':
    'Your first copy went through after all. Copy again only if you want both.',
  'vandrel.app.time.admin.shift.add': 'Add shift',
  'vandrel.app.time.admin.shift.edit': 'Edit shift',
  'vandrel.app.time.admin.shift.saved': 'The shift is saved.',
  'vandrel.app.time.admin.shift.startDay': 'Starts on',
  'vandrel.app.time.admin.shift.start': 'Start time',
  'vandrel.app.time.admin.shift.endDay': 'Ends on',
  'vandrel.app.time.admin.shift.end': 'End time',
  'vandrel.app.time.admin.shift.reversed': 'Enter a time after the shift has begun.',
  'vandrel.app.time.admin.shift.unitEnded':
    'This department ends on {0}. Choose another one, or an earlier day.',
  'vandrel.app.time.admin.shift.note': 'Note for the employee',
  'vandrel.app.time.admin.shift.paid': 'Paid hours',
  'vandrel.app.time.admin.shift.unpaid': 'Unpaid hours',
  'vandrel.app.time.admin.shift.options': 'Options',
  'vandrel.app.time.admin.shift.copyDays': 'Copy to other days',
  'vandrel.app.time.admin.shift.copyPeople': 'Copy to other employees',
  'vandrel.app.time.admin.shift.delete': 'Delete shift',
  'vandrel.app.time.admin.shift.availability.none': 'No availability',
  'vandrel.app.time.admin.shift.availability.noneText': '{0} prefers not to work this day.',
  'vandrel.app.time.admin.shift.availability.open': 'Open availability',
  'vandrel.app.time.admin.shift.availability.openText': '{0} can work anytime.',
  'vandrel.app.time.admin.shift.availability.some': 'Some availability',
  'vandrel.app.time.admin.shift.availability.someText': '{0} can work from {1}.',
  'vandrel.app.time.admin.shift.conflict.several': '{0} has conflicts.',
  'vandrel.app.time.admin.shift.conflict.timeOff': '{0} is scheduled to work during {1}.',
  'vandrel.app.time.admin.shift.conflict.break': '{0} has a break conflict.',
  'vandrel.app.time.admin.shift.conflict.meal': '{0} has a meal conflict.',
  'vandrel.app.time.admin.schedule.notify.toast.success':
    'Employees have been notified of their shifts.',

  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.DuplicateShiftDrawer.toast.success':
    'The shift is copied.',
  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftDrawer.datePicker.shiftDate.label':
    'Days to copy it to',
  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftDrawer.datePicker.shiftDate.daysSelected.label':
    'Days chosen: {0}',
  'vandrel.app.time.admin.shift.copy': 'Copy',
  'vandrel.app.time.admin.shift.copy.hint': 'Choose days within the next two weeks.',
  'vandrel.app.time.admin.shift.copy.reset': 'Clear days',
  'vandrel.app.time.admin.shift.copy.people': 'Employees to copy it to',
  'vandrel.app.time.admin.shift.copy.own': 'Already has this shift',
  'vandrel.app.time.admin.shift.copy.nobody': 'There’s no one else to copy it to.',
  'vandrel.app.time.admin.shift.copy.unitEnded':
    'The department of this shift ends on {0}. Choose earlier days.',

  'vandrel.app.time.admin.shift.deleteWhich': 'Delete this: {0}?',

  'vandrel.app.time.admin.shift.template.dayNumber': '{0} (day {1})',
  'vandrel.app.time.admin.shift.template.hours': 'Total hours',
  'vandrel.app.time.admin.shift.template.allDays': 'Add it to all days of the template',
  'vandrel.app.time.admin.shift.template.noWeekends': 'Leave out weekends',
  'vandrel.app.time.admin.shift.template.sameTime': 'Enter an end that differs from the start.',
  'vandrel.app.time.admin.shift.template.deleteText':
    'The shift will be removed from the template. Shifts you’ve already published won’t change.',

  'vandrel.app.time.admin.shift.availability.title': 'Availability of {0}',
  'vandrel.app.time.admin.shift.availability.saved': 'The availability is saved.',
  'vandrel.app.time.admin.shift.levels': 'Where they work',
  'vandrel.app.time.admin.shift.levels.title': 'Where {0} works',
  'vandrel.app.time.admin.shift.levels.none': 'No department is assigned.',
  'vandrel.app.time.admin.shift.list.none': 'There are no shifts.',
  'vandrel.app.time.admin.shift.availability.unknown': 'Not in Time & attendance yet',
  'vandrel.app.time.admin.shift.availability.unknownText':
    'You can schedule this employee from their first day.',
  'vandrel.app.time.admin.shift.availability.denied':
    'You don’t have permission to see this employee’s availability.',
};
export type Key = keyof typeof en;

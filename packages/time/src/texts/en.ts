export const en = {
  'app.time.shared.unassigned': 'Unassigned',
  'app.time.shared.requiredField': 'This field is required.',
  'app.time.shared.useValidFormat': 'Enter a time, such as 8:30 AM.',
  'app.time.shared.thatTimeOverlapsPickAnother': 'This time overlaps with another. Pick a different one.',

  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.title': 'Somebody else was quicker',
  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.content':
    'This was changed while you had it open. Load it again to see what’s new, and decide then.',
  'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt.action.button.label': 'Load again',

  'vandrel.app.time.shared.employee.availability.title': 'When you can work',
  'vandrel.app.time.shared.employee.availability.allDay': 'All day',
  'vandrel.app.time.shared.employee.availability.card.starttime.label': 'From',
  'vandrel.app.time.shared.employee.availability.card.endtime.label': 'Until',
  'vandrel.app.time.shared.employee.availability.reversed': 'Enter a time after the first one.',
  'vandrel.app.time.shared.employee.availability.add': 'Add hours',
  'vandrel.app.time.shared.employee.availability.remove': 'Remove these hours on {0}',
  'vandrel.app.time.shared.employee.availability.saved': 'Your availability is saved.',

  'vandrel.app.time.shared.period.previous': 'Previous period',
  'vandrel.app.time.shared.period.next': 'Next period',
  'vandrel.app.time.shared.period.current': 'Today',
  'vandrel.app.time.shared.period.selection': 'Show by',
  'vandrel.app.time.shared.period.PayPeriod': 'Pay period',
  'vandrel.app.time.shared.period.Week': 'Week',
  'vandrel.app.time.shared.period.CustomDates': 'Choose dates…',
  'vandrel.app.time.shared.period.change': 'Change dates',
  'vandrel.app.time.shared.period.choose': 'Which days do you want to see?',
  'vandrel.app.time.shared.period.from': 'First day',
  'vandrel.app.time.shared.period.to': 'Last day',
  'vandrel.app.time.shared.period.show': 'Show',
  'vandrel.app.time.shared.period.reversed': 'Choose a day after the first one.',
  'vandrel.app.time.shared.period.tooLong': 'Choose {0} days at most.',
  'vandrel.app.time.shared.period.failed': 'We can’t open that period right now. Try again.',
};
export type Key = keyof typeof en;

export const en = {
  'vandrel.app.time.admin.reminders.title': 'Send reminders',
  'vandrel.app.time.admin.reminders.send': 'Send',
  'vandrel.app.time.admin.reminders.PunchesNeedFix': 'Punches that need fixing',
  'vandrel.app.time.admin.reminders.EntriesNeedApproval': 'Time cards that need approval',
  'vandrel.app.time.admin.reminders.sendTo': 'Send to',
  'vandrel.app.time.admin.reminders.all': 'All ({0})',
  'vandrel.app.time.admin.reminders.select': 'select {0} {1}',
  'vandrel.app.time.admin.reminders.manager': 'Manager',
  'vandrel.app.time.admin.reminders.nobody': 'No one needs a reminder for these days',
  'vandrel.app.time.admin.reminders.sent': 'Reminders sent: {0}',
  'vandrel.app.time.admin.reminders.someSent':
    'Reminders sent: {2}. Not sent: {0}. They’re still selected: {1}',
  'vandrel.app.time.admin.reminders.noneSent': 'No reminder was sent. {1}',
};
export type Key = keyof typeof en;

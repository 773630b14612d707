export const en = {
  'vandrel.app.time.admin.preferences.saved': 'Your preferences are saved.',

  'vandrel.app.time.admin.preferences.display': 'Display preferences',
  'vandrel.app.time.admin.preferences.time': 'Time of day',
  'vandrel.app.time.admin.preferences.duration': 'Hours',
  'vandrel.app.time.admin.preferences.unit': 'Organization level to show',
  'vandrel.app.time.admin.preferences.unit.chosen': 'As assigned',

  'vandrel.app.time.admin.preferences.alerts': 'Alert preferences',
  'vandrel.app.time.admin.preferences.alert.SCHEDULE_CHANGED': 'My schedule has changed',
  'vandrel.app.time.admin.preferences.alert.SHIFT_BEGINS': 'My shift is about to begin',
  'vandrel.app.time.admin.preferences.alert.MISSING_PUNCH': 'A punch is missing',
  'vandrel.app.time.admin.preferences.alert.HOURS_REACHED': 'I’ve worked a set number of hours',
  'vandrel.app.time.admin.preferences.alert.TIME_OFF_DECIDED':
    'My time-off request was approved or denied',
  'vandrel.app.time.admin.preferences.alert.TIME_CARD_TO_APPROVE':
    'My time card is due for approval soon',
  'vandrel.app.time.admin.preferences.channels': 'Notify me by',
  'vandrel.app.time.admin.preferences.channel.browser': 'Message in the portal',
  'vandrel.app.time.admin.preferences.channel.push': 'Notification on my phone',
  'vandrel.app.time.admin.preferences.channel.text': 'Text message',
  'vandrel.app.time.admin.preferences.channel.email': 'Email',
  'vandrel.app.time.admin.preferences.noChannel': '{0}: choose at least one way to be notified.',
  'vandrel.app.time.admin.preferences.hours.SHIFT_BEGINS': 'Hours before',
  'vandrel.app.time.admin.preferences.hours.HOURS_REACHED': 'Hours',
  'vandrel.app.time.admin.preferences.hours.TIME_CARD_TO_APPROVE': 'Hours before',
  'vandrel.app.time.admin.preferences.hoursWrong': 'Enter a number of hours above 0, such as 1.5.',
  'vandrel.app.time.admin.preferences.range': 'Within',
  'vandrel.app.time.admin.preferences.range.DAY': 'A day',
  'vandrel.app.time.admin.preferences.range.WEEK': 'A week',
  'vandrel.app.time.admin.preferences.range.PAY_PERIOD': 'A pay period',
};
export type Key = keyof typeof en;

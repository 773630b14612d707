export const en = {
  'app.time.agenda.title': 'Your agenda',
  'app.time.agenda.calendar': 'Show calendar',
  'app.time.agenda.none': 'No shifts or time off in the next week.',
  'app.time.agenda.until': 'Until {0}',
  'app.time.agenda.failed': 'We can’t show your agenda right now',
  'app.time.agenda.current': 'Shift now',
  'app.time.agenda.next': 'Next shift',
  'app.time.agenda.today': 'Today',
  'app.time.agenda.tomorrow': 'Tomorrow',
  'app.time.agenda.yesterday': 'Yesterday',
  'app.time.agenda.requested': '{0}, pending',
};
export type Key = keyof typeof en;

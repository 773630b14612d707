export const en = {
  'qel.landing.help': 'Help',
  'qel.core.loading': 'Loading',
  'qel.core.label.close': 'Close',
  'qel.core.a11y.applications': 'Applications',
  'qel.landing.navigation.menu': 'Menu',
  'qel.landing.downtimeMessaging.working': 'We’re working on ',
  'qel.landing.downtimeMessaging.back': 'It will be back here as soon as the work is done.',
  'qel.landing.company': 'Company',
  'qel.landing.signOut': 'Sign out',
  'qel.landing.stage.failedTitle': '{0} didn’t open',
  'qel.landing.stage.failedText': 'The connection may have been interrupted. You can try again; nothing was lost.',
  'qel.landing.stage.retry': 'Try again',
  'qel.landing.stage.dismiss': 'Stay here',
  'qel.landing.stage.opening': 'Opening {0}',
  'qel.landing.critical.title': 'Something went wrong',
  'qel.landing.critical.text': 'The page can’t go on. Load it again; if that doesn’t help, sign out and come back.',
  'qel.landing.critical.supportId': 'If you call us, give us this number: {0}',
  'qel.landing.critical.reload': 'Load again',
};

export type Key = keyof typeof en;

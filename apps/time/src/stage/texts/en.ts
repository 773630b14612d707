export const en = {
  'app.time.title': 'Time',
  'app.time.tabs': 'Your time',
  'app.time.tab.overview': 'Overview',
  'app.time.tab.calendar': 'Calendar',
  'app.time.tab.board': 'Who’s at work',
  'app.time.none.title': 'This company doesn’t keep time here',
  'app.time.none.text': 'Choose another company to see hours and punches.',

  'app.time.support.title': 'Employee time',
  'app.time.support.whom': 'Whom do you want to help?',
  'app.time.support.people': 'Employees',
  'app.time.support.change': 'Change employee',
  'app.time.support.keep': 'Stay with {0}',
  'app.time.support.helping': 'You’re helping {0}. What you punch here counts as theirs.',

  'app.time.classic.offerNew': 'You’re using the new time screens. Do you want to open them each time?',
  'app.time.classic.makeNew': 'Make this my default',
  'app.time.classic.offerClassic': 'The new time screens open each time. Do you want the classic ones back?',
  'app.time.classic.makeClassic': 'Make Classic my default',
};
export type Key = keyof typeof en;

export const en = {
  'app.time.title': 'Time',
  'app.time.tabs': 'Your time',
  'app.time.tab.overview': 'Overview',
  'app.time.tab.calendar': 'Calendar',
  'app.time.tab.board': 'Who’s at work',
  'app.time.none.title': 'This company doesn’t track time here',
  'app.time.none.text': 'Choose another company to see hours and punches.',

  'app.time.support.title': 'Employee time',
  'app.time.support.whom': 'Who do you want to help?',
  'app.time.support.people': 'Employees',
  'app.time.support.change': 'Change employee',
  'app.time.support.keep': 'Stay with {0}',
  'app.time.support.helping': 'You’re helping {0}. Punches you make here are recorded for them.',

  'app.time.classic.offerNew':
    'You’re using the new time screens. Do you want to open them each time?',
  'app.time.classic.makeNew': 'Make this my default',
  'app.time.classic.offerClassic':
    'The new time screens are your default. Do you want to switch back to the classic ones?',
  'app.time.classic.makeClassic': 'Make Classic my default',
};
export type Key = keyof typeof en;

export const en = {
  'app.time.in': 'At work',
  'app.time.absent': 'Late or absent',
  'app.time.Meal': 'Meal',
  'app.time.Break': 'Break',
  'app.time.out': 'Clocked out',
  'app.time.board.title': 'Who’s at work',
  'app.time.board.all': 'Show everyone',
  'app.time.board.failed': 'We can’t show who’s at work right now',
  'app.time.board.department': 'Department',
  'app.time.board.since': 'Since',
  'app.time.board.status': 'Status',
  'app.time.board.working': 'At work',
  'app.time.board.absent': 'Late or absent',
  'app.time.board.atMeal': 'On a meal break',
  'app.time.board.onBreak': 'On a break',
  'app.time.board.out': 'Clocked out',
};
export type Key = keyof typeof en;

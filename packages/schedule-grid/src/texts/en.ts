export const en = {
  'schedule.grid.today': 'Today',
  'schedule.grid.previousMonth': 'Previous month',
  'schedule.grid.nextMonth': 'Next month',
  'schedule.grid.earlier': 'Show earlier days',
  'schedule.grid.add': 'Add',
  'schedule.grid.keys': 'The arrow keys lead from one to the next. Space takes what can be moved.',
  'schedule.grid.held': 'Move it with the arrow keys, its end with Shift. Space puts it down, Escape puts it back.',
  'schedule.grid.back': 'Back where it was',
  'schedule.grid.draft': 'Draft',
  'schedule.grid.need.none': 'Nobody needed',
  'schedule.grid.need.below': 'Too few people',
  'schedule.grid.need.above': 'More people than needed',
  'schedule.grid.need.met': 'Enough people',
};
export type Key = keyof typeof en;

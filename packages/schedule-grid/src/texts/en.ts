export const en = {
  'schedule.grid.today': 'Today',
  'schedule.grid.previousMonth': 'Previous month',
  'schedule.grid.nextMonth': 'Next month',
  'schedule.grid.earlier': 'Show earlier days',
  'schedule.grid.add': 'Add',
  'schedule.grid.keys':
    'Use the arrow keys to move around. Press Space to pick up an item you can move.',
  'schedule.grid.held':
    'Move it with the arrow keys, or press Shift with them to change when it ends. Press Space to drop it or Escape to cancel.',
  'schedule.grid.back': 'Move canceled',
  'schedule.grid.draft': 'Draft',
  'schedule.grid.need.none': 'No one needed',
  'schedule.grid.need.below': 'Understaffed',
  'schedule.grid.need.above': 'Overstaffed',
  'schedule.grid.need.met': 'Fully staffed',
};
export type Key = keyof typeof en;

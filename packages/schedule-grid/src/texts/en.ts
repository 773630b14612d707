export const en = {
  'schedule.grid.today': 'Today',
  'schedule.grid.previousMonth': 'Previous month',
  'schedule.grid.nextMonth': 'Next month',
  'schedule.grid.earlier': 'Show earlier days',
};
export type Key = keyof typeof en;

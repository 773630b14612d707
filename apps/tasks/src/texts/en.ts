export const en = {
  'tasks.title': 'Tasks',
  'tasks.due': 'Due {0}',
  'tasks.empty': 'Nothing to do. New tasks appear here.',
  'tasks.failed': 'The tasks didn’t load.',
  'tasks.retry': 'Try again',
};
export type Key = keyof typeof en;

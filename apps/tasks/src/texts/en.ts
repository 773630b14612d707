export const en = {
  'tasks.title': 'Tasks',
  'tasks.none': 'You’re all caught up',
  'tasks.noneText': 'To-dos, requests, and approvals that need your attention will show up here.',
};
export type Key = keyof typeof en;

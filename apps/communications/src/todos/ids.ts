const menu = 'vandrel.app.todos.list.item.three.dot.menu';

/** For tests and automation: what an administrator can do with a to-do, in its row and in its dialog. */
export const todoIds = {
  markDone: `${menu}.markasdone.button`,
  edit: `${menu}.edit.button`,
  remove: `${menu}.delete.button`,
} as const;

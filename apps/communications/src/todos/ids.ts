const menu = 'vandrel.app.todos.list.item.three.dot.menu';

/**
 * The test ids of the actions that an administrator has for a to-do, in its row and in its dialog.
 */
export const todoIds = {
  markDone: `${menu}.markasdone.button`,
  edit: `${menu}.edit.button`,
  remove: `${menu}.delete.button`,
} as const;

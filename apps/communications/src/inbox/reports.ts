import { measured } from '@vandrel/framework/measured';

const steps = {
  loadMessages: 'Load Messages Stage',
  deleteMessages: 'Bulk Delete Messages',
  loadNotifications: 'Load Notifications Stage',
  dismissUpdates: 'Bulk Action Updates',
  dismissUpdate: 'Single Action Updates',
  finishTodo: 'Single Action Todos',
  loadTodosTile: 'Landing Todos Tile',
};

/** Reports how long it takes. */
export const measuredAs = <T>(step: keyof typeof steps, work: () => Promise<T>): Promise<T> =>
  measured(steps[step], { category: 'Custom Tasks', tags: ['inappcommunication', step] }, work);

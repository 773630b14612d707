import { area } from '@vandrel/sandbox/area';

/** The page itself keeps nothing: each of its cards asks the service of its own area. */
export const tasks = area('tasks', {
  applications: [
    {
      id: 'TASKS',
      name: 'Tasks',
      es: 'Tareas',
      modes: ['admin', 'applications', 'support'],
      displaySequence: 40,
      systemAppCode: 'TSK',
      multiSelect: 'CLIENT_SEARCH',
      icon: 'tasks',
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
    },
  ],
});

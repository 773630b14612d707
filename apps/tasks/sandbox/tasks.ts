import { area } from '@vandrel/sandbox/area';

/** The page stores no data itself. Each tile loads its data from the service of its area. */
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

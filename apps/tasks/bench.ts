import type { Action } from '../../scripts/action';

export const actions: Action[] = [
  {
    name: 'From the dashboard to the tasks',
    prepare: ({ open }) => open('Dashboard', /Nora/),
    act: ({ open }) => open('Tasks'),
    atMost: 0.7,
  },
];

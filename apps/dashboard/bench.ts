import type { Action } from '../../scripts/action';

export const actions: Action[] = [
  {
    name: 'Back to dashboard',
    prepare: ({ open }) => open('Tasks'),
    act: ({ open }) => open('Dashboard', /Nora/),
    atMost: 1.2,
  },
];

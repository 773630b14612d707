import type { BenchAction } from '../../scripts/bench-action';

export const actions: BenchAction[] = [
  {
    name: 'From the dashboard to the tasks',
    prepare: ({ open }) => open('Dashboard', /Nora/),
    act: ({ open }) => open('Tasks'),
    maxRelativeCost: 0.7,
  },
];

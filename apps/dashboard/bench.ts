import type { BenchAction } from '../../scripts/bench-action';

export const actions: BenchAction[] = [
  {
    name: 'Back to dashboard',
    prepare: ({ open }) => open('Tasks'),
    act: ({ open }) => open('Dashboard', /Nora/),
    maxRelativeCost: 1.2,
  },
];

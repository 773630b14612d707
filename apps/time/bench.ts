import type { Action } from '../../scripts/action';

export const actions: Action[] = [
  {
    name: 'From the dashboard to a clock that can be tapped',
    username: 'employee',
    prepare: ({ open }) => open('Dashboard', /Marisol/),
    async act({ page, open }) {
      await open('Time');
      // Looked for by its role, it would cost as much as it takes to draw.
      await page.locator('[data-vndlautoid="punchClock.clockIn"]').waitFor();
    },
    atMost: 0.7,
  },
];

import { benchActionFactory } from '../../scripts/bench-action';

const action = benchActionFactory('group', ({ open }) => open('Dashboard', /Ruth/));

export const actions = [
  action('From the dashboard to sixty connected apps', 2, async ({ page, open }) => {
    await open('Connected apps');
    await page.getByRole('button', { name: /^Bread Orders/ }).waitFor();
  }),
];

import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { pageVariables } from '@vandrel/framework/page';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const { LmsEmployeeTrainingTile: trainings } = manifest.tiles!;
const dashboard = {
  ...manifest,
  tiles: { TRAININGS: { ...trainings!, pages: ['TILES'], requires: {} } },
  applications: { TILES: screen(async () => DashboardTiles) },
};

test('If trainings can’t be loaded, the link to the learning system still works and the user can retry', async () => {
  pageVariables.publish({ vandrelLmsBridgeUrl: '/learning' });
  const { conditions } = await openApplication(dashboard, 'TILES', 'employee');
  conditions.add({ address: 'my-trainings', status: 500 });
  await expect.element(page.getByText('This couldn’t be loaded')).toBeVisible();
  await expect.element(button('Go to Vandrel Learning')).toBeEnabled();
  conditions.clear();
  await button('Try again').click();
  await expect.element(page.getByText('Food safety')).toBeVisible();
});

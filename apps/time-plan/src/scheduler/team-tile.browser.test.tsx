import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { lazyScreen as screen, tile } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { TeamTile } from './team-tile';

const team = tile(
  screen(async () => TeamTile),
  { title: '', pages: ['DASHBOARD'] },
);
const dashboard = {
  ...manifest,
  tiles: { TEAM: team },
  applications: { DASHBOARD: screen(async () => DashboardTiles) },
};

test('A supervisor sees on the dashboard who on the team works next and who will be off', async () => {
  const { alter } = await openApplication(dashboard, 'DASHBOARD', 'supervisor');
  alter('GETUPCOMINGTIMEOFFREQUESTS', ({ TimeOffRequests }) => {
    const [day] = TimeOffRequests[0].PayTypeRequests[0].Requests;
    const StartDateTime = day.StartDateTime.replace(/T.*/, 'T08:00:00');
    Object.assign(day, {
      StatusType: 'Requested',
      PayTypeName: 'Vacation',
      StartDateTime,
      DurationSeconds: 4 * 3600,
    });
  });
  await expect.element(page.getByRole('heading', { name: 'My team' })).toBeVisible();
  await expect.element(button(/Bakery.* – /).first()).toBeVisible();
  await expect.element(button(/Vacation, pending.*8:00 AM – 12:00 PM/)).toBeVisible();
});

import { tellChange } from '@vandrel/framework/eventing';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { SIGNING_CHANGED } from '../signing/signing-service';

const { CLIENT_SETUP_TILE } = manifest.tiles!;
const dashboard = {
  ...manifest,
  tiles: { CLIENT_SETUP_TILE: { ...CLIENT_SETUP_TILE!, pages: ['TILES'], requires: {} } },
  applications: {
    ...manifest.applications,
    TILES: screen(async () => () => <DashboardTiles empty="Nothing here" />),
  },
};

test('The signatory of a new client sees on the dashboard that a signature is needed', async () => {
  const { world, user } = await openApplication(dashboard, 'TILES', 'partner', { caid: 'A10172' });
  await expect.element(page.getByText('Copperleaf Studio isn’t set up yet.')).toBeVisible();
  const { signing } = world.book('onboarding', 'A10172');
  signing.signatories.current = {
    ueid: user.guid,
    firstName: 'Sam',
    lastName: 'Rye',
    emailAddress: 'sam@example.com',
  };
  signing.makeEnvelopes();
  tellChange(SIGNING_CHANGED);
  await expect.element(page.getByText('Copperleaf Studio needs your signature.')).toBeVisible();
  await expect.element(button('Sign documents')).toBeVisible();
});

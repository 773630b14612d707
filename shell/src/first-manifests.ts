import { manifest as dashboard } from '@vandrel/app-dashboard/manifest';
import { addManifests, addManifestsLater } from '@vandrel/framework/manifests';

/**
 * The dashboard, where most users start. Other applications are registered when it is visible, or
 * when one of them is needed.
 */
addManifests(dashboard);
addManifestsLater(async () => {
  await import('./manifests');
  // An example application for developers. It isn't part of the portal.
  if (import.meta.env.DEV) {
    const { manifest } = await import('@vandrel/gallery/errands');
    addManifests(manifest);
  }
});

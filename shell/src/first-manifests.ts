import { manifest as dashboard } from '@vandrel/app-dashboard/manifest';
import { addManifests, addManifestsLater } from '@vandrel/framework/manifests';

/** What most people begin on. All other applications become known when that can be seen, or when somebody needs one. */
addManifests(dashboard);
addManifestsLater(async () => {
  await import('./manifests');
  // The example runs beside them while somebody develops, and is no part of the portal.
  if (import.meta.env.DEV) addManifests((await import('@vandrel/gallery/errands')).manifest);
});

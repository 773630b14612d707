import { type AppManifest, lazyScreen } from '@vandrel/framework/manifests';
import { manifest } from './manifest';
import { Schedules } from './stage/schedules';

/**
 * Two manifests of time administration for tests: one only has the schedules, the other only the
 * drawers over them.
 */
export const schedulesOnlyManifest: AppManifest = {
  ...manifest,
  applications: { TAA_ADMIN: lazyScreen(async () => Schedules) },
};
export const drawersOnlyManifest: AppManifest = {
  ...manifest,
  applications: { TAA_ADMIN: lazyScreen(async () => () => null) },
};

import { type AppManifest, lazyScreen } from '@vandrel/framework/manifests';
import { manifest } from './manifest';
import { Schedules } from './stage/schedules';

/** Time administration with nothing but its schedules, and with nothing but the drawers over them. */
export const schedulesOnlyManifest: AppManifest = { ...manifest, applications: { TAA_ADMIN: lazyScreen(async () => Schedules) } };
export const drawersOnlyManifest: AppManifest = { ...manifest, applications: { TAA_ADMIN: lazyScreen(async () => () => null) } };

import { type AppManifest, page } from '@vandrel/framework/manifests';
import { manifest } from './manifest';
import { Schedules } from './stage/schedules';

/** Time administration with nothing but its schedules, and with nothing but the drawers over them. */
export const schedulesAlone: AppManifest = { ...manifest, applications: { TAA_ADMIN: page(async () => Schedules) } };
export const drawersAlone: AppManifest = { ...manifest, applications: { TAA_ADMIN: page(async () => () => null) } };

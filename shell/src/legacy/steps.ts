import { DeviceProfile } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import type { StartUpStep } from '../frame/start-up-steps';
import { LegacyLandingService } from './legacy-landing';

/** Publishes the functions that applications of the older portal call on this page. */
export const publishLegacyBridge: StartUpStep = {
  name: 'publishLegacyBridge',
  dependsOn: ['login'],
  execute() {
    if (!DeviceProfile.isPhone)
      pageVariables.publish({ legacyLanding: inject(LegacyLandingService) });
  },
};

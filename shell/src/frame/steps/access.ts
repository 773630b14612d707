import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { logAndSwallow, namedError, withTimeout } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { AppAvailabilityService } from '../../data/app-availability';
import { getEntitlements } from '../../data/entitlements';
import { StageApplicationManagerService } from '../../stage/stage-application-manager';
import type { StartUpStep } from '../start-up-steps';

export const setFeatureSwitches: StartUpStep = {
  name: 'setFeatureSwitches',
  dependsOn: ['login'],
  async execute(frame) {
    const switches = await inject(FeatureSwitchService).getFeatureSwitches();
    frame.set('featureSwitches', switches);
    return switches;
  },
};

const rightsPeriod = 300_000;

/**
 * Loads the user's permissions. The start-up doesn't wait for them: an application that needs them
 * handles the error itself. They are loaded again when they change.
 */
export const loadEntitlements: StartUpStep = {
  name: 'loadEntitlements',
  dependsOn: ['login'],
  execute() {
    const service = inject(ClientEntitlementsService);
    const load = () =>
      quon.userAccess.load(async () => {
        const { data } = await getEntitlements();
        service.setComponentPermissions(data);
        return quon.userAccess.from.v2(data);
      });
    service.source = () =>
      load().catch((cause: unknown) => {
        const error = namedError(
          'EntitlementsException',
          'Failed to pre-load client entitlements',
          { cause, severity: 'NONE' },
        );
        Tracker.errors.log(error);
        service.setEntitlementsFailed(error);
      });
    service.source();
    setInterval(() => {
      if (!document.hidden) load().catch(logAndSwallow('What the user may see stays as it was.'));
    }, rightsPeriod);
  },
};

const availabilityPeriod = 300_000;
const firstAnswerLimit = 5000;

/**
 * Loads the list of unavailable applications now and every five minutes. The start-up waits for the
 * first response, but continues if it fails.
 */
export const setUnavailableApps: StartUpStep = {
  name: 'setUnavailableApps',
  dependsOn: ['login'],
  async execute() {
    const update = async () => {
      try {
        const apps = await inject(AppAvailabilityService).getUnavailableApps();
        UserInfoHelper.setUnavailableApps(apps);
        await inject(StageApplicationManagerService).endDowntime();
      } catch {
        // Keeps the previous list.
      }
    };
    setInterval(update, availabilityPeriod);
    await withTimeout(update(), firstAnswerLimit).catch(() => undefined);
  },
};

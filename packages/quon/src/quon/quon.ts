import { type Bus, bus } from '@vandrel/core/events';
import { sessionStore } from '@vandrel/core/stores';
import { create as createTracker } from '@vandrel/core/trackers';
import { AuthService } from '@vandrel/framework/auth';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { alsoTracked, collect, Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper, UserInfoService } from '@vandrel/framework/user';
import { data } from '../data/data';
import { dialogs } from '../dialogs/dialogs';
import { formats } from '../formats/formats';
import { createOpeners } from '../openers/openers';

/** The session store. Some callers use it as an object, others call it as a function first. */
const session = Object.assign(() => session, {
  get: <T = any>(key: string): Promise<T | undefined> => sessionStore().get(key),
  set: (key: string, value: unknown) => sessionStore().set(key, value),
  delete: (key: string) => sessionStore().delete(key),
});

const { fire, ...others } = bus();
const pageBus: Bus = {
  ...others,
  fire(event, ...args) {
    const outcome = fire(event, ...args);
    return outcome && alsoTracked(outcome);
  },
};

/**
 * The functions of the framework that micro-applications can use. It is also the global variable
 * `quon`.
 */
export const quon = {
  api: {
    /** Resolves when the application has loaded. `context` is the second argument of its `load`. */
    loadApplication: (id: string, context?: unknown): Promise<unknown> =>
      inject(GlobalStateService).setState({ app: id }, context),
    ...createOpeners(pageBus),
    /**
     * Returns the name of an application for analytics, by its id. An unknown id is returned
     * unchanged.
     */
    makeFriendly: (key: string): string =>
      UserInfoHelper.helper?.getApplicationInfoForApplicationId(key)?.name ?? key,
    dialogs,
  },
  bus: pageBus,
  data,
  tracker: Object.assign(createTracker(collect), { collectors: Tracker.collectors }),
  formats,
  stores: { sessionStore: session },
  userAccess: {
    async permissions(caid: string, componentId: string) {
      const { visible, enabled, enableFull } = await inject(ClientEntitlementsService)
        .getFormSecurity(caid)
        .getComponentPermissions(componentId);
      return { visible, enabled, enabledFull: enableFull };
    },
    async load(loader: () => Promise<unknown>): Promise<void> {
      await loader();
    },
    /** Returns the entitlements unchanged. There is only one format. */
    from: { v2: (entitlements: unknown) => entitlements },
  },
  auth: { getUserAccessToken: () => inject(AuthService).getUserAccessToken() },
  getUserInfoService: () => inject(UserInfoService),
  getBetaEligibilitySwitchService: () => inject(BetaEligibilitySwitchService),
  get state() {
    return inject(GlobalStateService).getState();
  },
};

export type Quon = typeof quon;

export async function loadPermissions(
  caid: string,
  componentId: string,
): Promise<{ READ: boolean; EDIT: boolean; FULL: boolean }> {
  const { visible, enabled, enabledFull } = await quon.userAccess.permissions(caid, componentId);
  return { READ: visible, EDIT: enabled, FULL: enabledFull };
}

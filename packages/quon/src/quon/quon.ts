import { bus } from '@vandrel/core/events';
import { create as createTracker } from '@vandrel/core/trackers';
import { AuthService } from '@vandrel/framework/auth';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { collect, Tracker } from '@vandrel/framework/tracking';
import { UserInfoService } from '@vandrel/framework/user';
import { dialogs } from '../dialogs/dialogs';

/** What component micro-applications reach of the framework; also the page global `quon`. */
export const quon = {
  api: {
    /** Resolves once the application has loaded; the context is the second argument of its `load`. */
    loadApplication: (id: string, context?: unknown): Promise<unknown> => inject(GlobalStateService).setState({ app: id }, context),
    dialogs,
  },
  bus: bus(),
  tracker: Object.assign(createTracker(collect), { collectors: Tracker.collectors }),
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
    /** Entitlements are kept once, in the form they come in. */
    from: { v2: (entitlements: unknown) => entitlements },
  },
  auth: { getUserAccessToken: () => inject(AuthService).getUserAccessToken() },
  getUserInfoService: () => inject(UserInfoService),
  get state() {
    return inject(GlobalStateService).getState();
  },
};
